/** Walks elements one by one; this one has none. */
export default class AbstractIterator<T = unknown> {
  first(): void {}

  next(): void {}

  current(): T | undefined {
    return undefined;
  }

  isDone(): boolean {
    return true;
  }
}
