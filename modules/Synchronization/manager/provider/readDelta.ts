import readLongLists from 'platform/http/longLists';
import readJson from 'platform/http/readJson';
import type { Answer } from 'orvane/request/FlexXHRProvider';
import type { Delta } from 'synchro/manager/exchange';

/** Bytes up to which an answer is read at once. */
const SHORT = 500_000;

/** The lists of rows stand in records of the outermost record's list. */
const DEPTH_OF_ROWS = 4;

/**
 * Reads what a table lacks. That may be hundreds of photos: the rows of a long answer stay out of memory. Whoever
 * integrates the delta checks its form.
 */
export default async function readDelta(answer: Blob): Promise<Answer & Delta> {
  const delta = answer.size <= SHORT ? readJson(answer) : readLongLists(answer, DEPTH_OF_ROWS);
  return (await delta) as Answer & Delta;
}
