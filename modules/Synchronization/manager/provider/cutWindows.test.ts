import { expect, test } from 'vitest';
import cutWindows from './cutWindows';

test.each([
  ['ABCDfEG', 3, ['ABC', 'D', 'f', 'EG']],
  ['AfB', 1000, ['A', 'f', 'B']],
  ['ff', 3, ['f', 'f']],
  ['', 3, []],
])('sends %s in windows of %d, each file alone', (journal, size, expected) => {
  const lines = Array.from(journal, (name, index) => ({
    JOURNALSYNCID: index,
    NOMTABLE: name === 'f' ? 'QNR_FICHIERS' : name,
    PID: null,
  }));
  const windows = cutWindows(lines, size);
  expect(windows.map((window) => window.map((line) => journal[line.JOURNALSYNCID]).join(''))).toEqual(
    expected,
  );
});
