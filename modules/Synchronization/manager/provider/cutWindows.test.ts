/*
 * Checks where `cutWindows` splits a journal that is written as a string.
 */
import { expect, test } from 'vitest';
import cutWindows from './cutWindows';

test.each([
  ['ABCDfEG', 3, [], ['ABC', 'D', 'f', 'EG']],
  ['AfB', 1000, [], ['A', 'f', 'B']],
  ['ff', 3, [], ['f', 'f']],
  ['', 3, [], []],
  ['ABCDEfG', 3, [3, 5], ['ABC', 'D', 'E', 'f', 'G']],
])('sends %s in windows of %d, each file alone, that end at %j', (journal, size, ends, expected) => {
  // Each letter becomes a line numbered by its place, so that windows can be read back as letters;
  // `f` is a file.
  const lines = Array.from(journal, (name, index) => ({
    JOURNALSYNCID: index,
    NOMTABLE: name === 'f' ? 'QNR_FICHIERS' : name,
    PID: null,
  }));
  const windows = cutWindows(lines, size, ends);
  expect(windows.map((window) => window.map((line) => journal[line.JOURNALSYNCID]).join(''))).toEqual(
    expected,
  );
});
