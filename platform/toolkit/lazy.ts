/** Makes a thing when it is first asked for. Making all of a screen's popups beforehand would keep the screen waiting. */
export default function lazy<T extends object>(make: () => T): () => T {
  let made: T | undefined;
  return () => (made ??= make());
}
