import type { JournalLine } from 'synchro/manager/exchange';

/** Lines of this table hold whole files: each travels alone. */
const FILES = 'QNR_FICHIERS';

/** Cuts the journal, in its order, into the windows in which it is sent. One of them ends at each line of `ends`. */
export default function cutWindows(
  lines: readonly JournalLine[],
  size: number,
  ends: readonly number[] = [],
): JournalLine[][] {
  const windows: JournalLine[][] = [];
  let current: JournalLine[] | undefined;
  for (const line of lines) {
    const isFile = line.NOMTABLE === FILES;
    if (!current || isFile || current.length >= size) windows.push((current = []));
    current.push(line);
    if (isFile || ends.includes(line.JOURNALSYNCID)) current = undefined;
  }
  return windows;
}
