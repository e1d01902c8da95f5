// Runs every check of the project, and first installs what a fresh clone lacks: `npm test`.
import { spawn } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { installBrowser, installPackages, ROOT } from './setup.mjs';

const MOST_MINUTES = 40; // a test that hangs must not hold up the others for ever

/** The demonstration's day must not end while a test looks at it: late in the evening, tests live further west. */
if (new Date().getHours() >= 23) process.env.TZ = 'Etc/GMT+6';

const reports = mkdtempSync(join(tmpdir(), 'test-reports-'));
const total = { passed: 0, failed: 0, skipped: 0 };
let isGreen = true;

try {
  installPackages();
  installBrowser();

  const [, , , isBuilt] = await Promise.all([
    check('format', 'prettier/bin/prettier.cjs', '--check', '--log-level=warn', '.'),
    check('lint', 'oxlint/bin/oxlint', '--type-aware', '--quiet'),
    check('types', 'typescript/bin/tsc'),
    check('build', 'vite/bin/vite.js', 'build', '--logLevel=warn'),
  ]);
  await test('tests', 'page', 'node');
  if (isBuilt) await test('walks', 'walks');
  else report(false, 'walks', 'not taken: there is no build to walk through');
} catch (error) {
  isGreen = false;
  console.error(error.message);
} finally {
  rmSync(reports, { recursive: true });
}

const skipped = total.skipped ? `, ${total.skipped} skipped` : '';
console.log(`\nTests: ${total.passed} passed, ${total.failed} failed${skipped}`);
process.exitCode = isGreen ? 0 : 1;

async function check(name, script, ...args) {
  const start = Date.now();
  const { isDone, output } = await run(script, args);
  report(isDone, name, `${((Date.now() - start) / 1000).toFixed(1)} s`, isDone ? '' : output);
  return isDone;
}

async function test(name, ...projects) {
  const file = join(reports, `${name}.json`);
  const chosen = projects.flatMap((project) => ['--project', project]);
  await check(
    name,
    'vitest/vitest.mjs',
    'run',
    ...chosen,
    '--reporter=default',
    '--reporter=json',
    `--outputFile=${file}`,
  );
  if (existsSync(file)) count(file);
  else total.failed++;
}

function count(file) {
  const { numPassedTests, numFailedTests, numPendingTests, numTodoTests, testResults } = JSON.parse(
    readFileSync(file, 'utf8'),
  );
  const unreadable = testResults.filter(
    (one) => one.status === 'failed' && one.assertionResults.length === 0,
  );
  total.passed += numPassedTests;
  total.failed += numFailedTests + unreadable.length;
  total.skipped += numPendingTests + numTodoTests;
}

/** Node.js runs the packages' own scripts on every system; the commands made of them need a shell on some. */
function run(script, args) {
  return new Promise((resolve) => {
    const child = spawn(process.execPath, [join(ROOT, 'node_modules', script), ...args], {
      cwd: ROOT,
      stdio: ['ignore', 'pipe', 'pipe'],
      timeout: MOST_MINUTES * 60_000,
    });
    let output = '';
    for (const stream of [child.stdout, child.stderr]) stream.on('data', (text) => (output += text));
    child.on('error', (error) => resolve({ isDone: false, output: error.message }));
    child.on('close', (code) => {
      if (child.killed) output += `\nStopped after ${MOST_MINUTES} minutes.`;
      resolve({ isDone: code === 0, output });
    });
  });
}

function report(isDone, name, remark, output = '') {
  isGreen &&= isDone;
  console.log(`${isDone ? '✓' : '✗'} ${name.padEnd(8)} ${remark}`);
  if (output) console.log(output.trimEnd());
}
