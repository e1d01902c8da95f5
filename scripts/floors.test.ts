/*
 * Checks which package may import from which, and that the tools refuse what the project forbids.
 * The path table of tsconfig.json gives the order, and a package's index in it is its height. Two
 * tests lint small made-up files in a temporary checkout, one scans the real sources, and one
 * compiles pairs of right and misspelt files. The tools run as child processes, and their printed
 * output is what the tests compare.
 */
import { spawnSync } from 'node:child_process';
import {
  copyFileSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';

const ROOT = resolve(import.meta.dirname, '..');
/**
 * Parsed as plain JSON, so a comment or a trailing comma in tsconfig.json makes this whole file
 * fail.
 */
const { compilerOptions } = JSON.parse(readFileSync(join(ROOT, 'tsconfig.json'), 'utf8')) as {
  compilerOptions: { paths: Record<string, string[]> };
};
/** The path table lists them from low to high. */
const packages = Object.keys(compilerOptions.paths).map((alias) => alias.replace('/*', ''));
/**
 * Lint lets these import from one another in both directions; the order among them is checked for
 * values alone, by the test that reads the sources.
 */
const modules = packages.filter((name) => !['platform', 'assets', 'orvane', 'app'].includes(name));

/** Each floor with the packages that it may import from. */
const floors: [folder: string, open: string[]][] = [
  ['platform/toolkit', ['platform', 'assets']],
  ['framework/manager', ['platform', 'assets', 'orvane']],
  ['modules/Estate', ['platform', 'assets', 'orvane', ...modules]],
  ['app/src', packages],
  ['back-office', []],
];

/** A file with the rule that refuses it, or none. */
const habits: [what: string, file: string, source: string, rule?: string][] = [
  ['a circle through the path table', 'modules/Visit/Ring.ts', `import 'work/Ring';`, 'no-cycle'],
  ['the other half of the circle', 'modules/Work/Ring.ts', `import 'visit/Ring';`, 'no-cycle'],
  ['a circle of types', 'modules/Visit/Type.ts', `import type T from 'work/Type'; export type U = T;`],
  [
    'the other half of these types',
    'modules/Work/Type.ts',
    `import type { U } from 'visit/Type'; export default U;`,
  ],
  ['a relative way up', 'framework/Up.ts', `import '../modules/Visit/Type';`, 'no-restricted-imports'],
  [
    'a way into the back office',
    'app/src/Way.ts',
    `import '../../back-office/main';`,
    'no-restricted-imports',
  ],
  ['text set as markup', 'modules/Core/A.ts', `document.body.innerHTML = '';`, 'no-restricted-properties'],
  ['markup written out', 'modules/Core/B.ts', `document.write('');`, 'no-restricted-properties'],
  ['evaluated code', 'modules/Core/C.ts', `new Function('');`, 'no-new-func'],
  [
    'a text that a dying browser forgets',
    'modules/Core/D.ts',
    `localStorage.setItem('a', '');`,
    'no-restricted-properties',
  ],
  ['the one maker of markup', 'platform/toolkit/markup.ts', `document.body.innerHTML = '';`],
];

/** Types may point up, since nothing of them runs: entities link both ways. */
const VALUE_IMPORT =
  /^(?:(?:import|export)(?! type)(?:[^;']* from)? |(?!\s*\/?\*).*\bimport\()'([\w-]+)\/[^']*'/gm;

/** Names that are looked up at run time, each with a misspelling. */
const lookUps: [name: string, misspelt: string, source: string][] = [
  ['orvane/Config', 'orvane/Confg', `import 'orvane/Config';`],
  [
    'system/config',
    'system/confg',
    `import type ServiceManager from 'orvane/manager/ServiceManager';
     export const get = (services: ServiceManager) => services.get('system/config');`,
  ],
  [
    'select',
    'selct',
    `import { Evented } from 'platform/toolkit/Evented';
     export const listen = (list: Evented<{ select: [] }>) => list.on('select', () => {});`,
  ],
];

// One file per floor imports `x` from every package, and the packages named in the refusals must
// be exactly those that are not open to it. For `platform/toolkit` that is everything but
// `platform` and `assets`, so a rule that is too strict fails as well as one that is too lax.
test('lint lets each floor import only from the floors below', () => {
  const importAll = packages.map((name) => `import '${name}/x';`).join('\n');
  const refusals = lint(floors.map(([folder]) => [`${folder}/All.ts`, importAll]));
  for (const [folder, open] of floors) {
    const refused = refusals.filter(({ filename }) => filename === `${folder}/All.ts`);
    // A message that quotes 'orvane/x' gives `orvane`. One that quotes no such path gives
    // undefined, which no expected set contains, so an unrelated complaint fails the test too.
    const names = refused.map(({ message }) => /'(.+)\/x'/.exec(message)?.[1]);
    expect(new Set(names), folder).toEqual(new Set(packages.filter((name) => !open.includes(name))));
  }
});

test('each package imports values only from the packages below', () => {
  const upward: string[] = [];
  // The index here equals the index in `packages`, as both follow the key order of the same
  // object.
  for (const [height, [path = '']] of Object.values(compilerOptions.paths).entries()) {
    const folder = join(ROOT, path.replace('/*', ''));
    for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
      if (!file.endsWith('.ts') || /\.test\.ts$|\b(sample|testing)/.test(file)) continue;
      // A package at height 2 may import from those at 0, 1 and 2. Names outside the table, such
      // as npm packages, get -1 from `indexOf` and so never count as upward.
      for (const [statement, name = ''] of readFileSync(join(folder, file), 'utf8').matchAll(VALUE_IMPORT))
        if (packages.indexOf(name) > height) upward.push(`${path} ${file}: ${statement}`);
    }
  }
  expect(upward).toEqual([]);
});

test('lint refuses circles, markup, evaluated code and bare local storage', () => {
  // All files go into one run, because a circle shows only when both of its halves are there.
  const refusals = lint(habits.map(([, file, source]) => [file, source]));
  for (const [what, file, , rule] of habits) {
    const rules = refusals
      .filter(({ filename }) => filename === file)
      .map(({ code }) => /\((.+)\)/.exec(code)?.[1]);
    // Exactly one report is expected, or none where the habit is allowed: a second report for the
    // same file fails as well.
    expect(rules, what).toEqual(rule ? [rule] : []);
  }
});

test('the compiler refuses misspelt modules, services and events', () => {
  mkdirSync(join(ROOT, '.local'), { recursive: true });
  // Two levels below the root, so that '../../tsconfig.json' reaches the project's own settings
  // and packages are found in its node_modules.
  const folder = temporaryFolder(join(ROOT, '.local'));
  write(folder, 'tsconfig.json', JSON.stringify({ extends: '../../tsconfig.json', include: ['*.ts'] }));
  for (const [index, [name, misspelt, source]] of lookUps.entries()) {
    write(folder, `right${index}.ts`, source);
    // The quotes are part of the search, so only the whole literal changes: in the last source
    // 'select' becomes 'selct', while the key `select:` of the type stays and no longer fits.
    write(folder, `wrong${index}.ts`, source.replaceAll(`'${name}'`, `'${misspelt}'`));
  }
  // Without pretty printing, each error begins its line with the file name. Every wrong file must
  // give one error and the right ones none, which shows that the misspelling alone is refused. The
  // single digit has room for ten entries.
  const refusals = run('typescript/bin/tsc', ['--pretty', 'false'], folder).match(/^(right|wrong)\d/gm);
  expect(refusals?.toSorted((a, b) => a.localeCompare(b))).toEqual(
    lookUps.map((_, index) => `wrong${index}`),
  );
});

/** Judges the files in a checkout of their own, with the rules and the path table of this one. */
function lint(
  files: [file: string, source: string][],
): { filename: string; code: string; message: string }[] {
  const checkout = temporaryFolder(tmpdir());
  for (const file of ['.oxlintrc.json', 'tsconfig.json'])
    copyFileSync(join(ROOT, file), join(checkout, file));
  // Written at the same relative paths as in the project, since the rules depend on the folder of
  // a file.
  for (const [file, source] of files) write(checkout, file, source);
  const report = JSON.parse(run('oxlint/bin/oxlint', ['--format=json'], checkout)) as {
    diagnostics: ReturnType<typeof lint>;
  };
  return report.diagnostics;
}

/**
 * The exit status is ignored on purpose: a tool that refuses something exits with a failure, and
 * its output is still wanted. The script comes from the project's node_modules, whereas `folder`
 * decides which files and settings it sees.
 */
function run(script: string, options: string[], folder: string): string {
  const args = [join(ROOT, 'node_modules', script), ...options];
  return spawnSync(process.execPath, args, { cwd: folder, encoding: 'utf8' }).stdout;
}

/**
 * Call it only while a test runs, as the removal is tied to the end of that test.
 */
function temporaryFolder(parent: string): string {
  const folder = mkdtempSync(join(parent, 'floors-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return folder;
}

function write(folder: string, file: string, source: string): void {
  mkdirSync(dirname(join(folder, file)), { recursive: true });
  writeFileSync(join(folder, file), source);
}
