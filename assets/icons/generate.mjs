/**
 * Makes the icon sheet and the list of icon names from the drawings beside this file.
 * Run it after adding, changing or removing a drawing: node assets/icons/generate.mjs
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';

const folder = new URL('./', import.meta.url);

/**
 * The file name without its ending becomes the icon's name. Sorting keeps both outputs the same
 * whatever order the folder is read in.
 */
function readIcons() {
  return readdirSync(folder)
    .filter((file) => file.endsWith('.svg'))
    .sort()
    .map((file) => ({
      name: file.slice(0, -'.svg'.length),
      drawing: readFileSync(new URL(file, folder), 'utf8'),
    }));
}

function makeNames(icons) {
  const names = icons.map(({ name }) => `  '${name}',\n`).join('');
  return `// Made by generate.mjs from the drawings of this folder.

export const ICON_NAMES = [
${names}] as const;

export type IconName = (typeof ICON_NAMES)[number];
`;
}

/**
 * Each drawing is written once, as a property of the root; the rule for its data-icon value only
 * points to it.
 */
function makeSheet(icons) {
  const images = icons
    .map(({ name, drawing }) => `  --ov-icon-${name}: url('${asDataUri(drawing)}');\n`)
    .join('');
  const choices = icons
    .map(({ name }) => `.ov-icon[data-icon='${name}'] {\n  --ov-icon: var(--ov-icon-${name});\n}\n`)
    .join('\n');
  return `/* Made by assets/icons/generate.mjs from the drawings of that folder. */

:root {
${images}}

${choices}`;
}

/**
 * An image in a data address can't take over the page's text colour, hence the fixed black.
 * Percent signs are encoded in the same pass as the rest, so nothing is encoded twice: "#000"
 * becomes "%23000".
 */
function asDataUri(drawing) {
  const compact = drawing.replace(/\n\s*/g, '').replaceAll('currentColor', '#000');
  return `data:image/svg+xml,${compact.replace(/[%#<>]/g, encodeURIComponent)}`;
}

const icons = readIcons();
writeFileSync(new URL('names.ts', folder), makeNames(icons));
writeFileSync(new URL('../style/icons.css', folder), makeSheet(icons));
