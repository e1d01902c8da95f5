import AbstractIterator from './AbstractIterator';

type Step<T, S, R> = (element: T, index: number, data: S) => R | Promise<R>;

/**
 * Runs a step over a list strictly one element after another, and gives the last step's result. The input is read
 * when the call is made: what happens to it later changes nothing. A failure leaves out the steps that remain.
 */
export default async function repeat<T, R>(
  data: readonly T[],
  step: Step<T, readonly T[], R>,
): Promise<R | undefined>;
export default async function repeat<T, R>(
  data: AbstractIterator<T>,
  step: Step<T, AbstractIterator<T>, R>,
): Promise<R | undefined>;
export default async function repeat<T, R>(
  data: readonly T[] | AbstractIterator<T>,
  step: Step<T, never, R>,
): Promise<R | undefined> {
  const elements = data instanceof AbstractIterator ? walk(data) : [...data];
  let result: R | undefined;
  for (const [index, element] of elements.entries()) result = await step(element, index, data as never);
  return result;
}

function walk<T>(iterator: AbstractIterator<T>): T[] {
  const elements: T[] = [];
  for (iterator.first(); !iterator.isDone(); iterator.next()) elements.push(iterator.current() as T);
  return elements;
}
