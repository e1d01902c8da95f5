import repeat from 'orvane/base/repeat';
import type AbstractEntity from 'orvane/db/AbstractEntity';

/** Whether a row of the source and one of the destination stand for the same thing. */
export type Match<E> = (source: E, destination: E) => boolean;

/** The same, but each row of the source stands for one row only. */
export function once<E>(matches: Match<E>): Match<E> {
  const taken = new Set<E>();
  return (source, destination) => {
    const isFree = !taken.has(source) && matches(source, destination);
    if (isFree) taken.add(source);
    return isFree;
  };
}

/** A list that was never loaded, or that of a new element, is empty. */
type Rows<E> = Iterable<E> | null;

/** Removes, one after another, what the destination has and the source lacks. */
export async function removeUnmatched<E>(
  sources: Rows<E>,
  destinations: Rows<E>,
  matches: Match<E>,
  remove: (destination: E) => Promise<unknown>,
  keep?: (source: E, destination: E) => Promise<unknown>,
): Promise<void> {
  const candidates = [...(sources ?? [])];
  await repeat([...(destinations ?? [])], (destination) => {
    const source = candidates.find((each) => matches(each, destination));
    return source ? keep?.(source, destination) : remove(destination);
  });
}

/** Hands each row of the source in turn to `write`, with a counterpart of its own. What that creates is never matched. */
export async function writeEach<E>(
  sources: Rows<E>,
  destinations: Rows<E>,
  matches: Match<E>,
  write: (source: E, counterpart: E | undefined) => Promise<unknown>,
): Promise<void> {
  const candidates = [...(destinations ?? [])];
  await repeat([...(sources ?? [])], (source) => {
    const rank = candidates.findIndex((each) => matches(source, each));
    return write(source, rank < 0 ? undefined : candidates.splice(rank, 1)[0]);
  });
}

/** Gives the destination every column of the source but those that say which row it is. */
export function changeEntity<E extends AbstractEntity>(source: E, destination: E): E {
  const { id: _id, reference: _reference, ...values } = source.toArray();
  return destination.fromArray(values);
}
