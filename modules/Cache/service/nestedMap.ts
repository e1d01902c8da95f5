import type AbstractEntity from 'orvane/db/AbstractEntity';

/** Elements by the text of a key's value, or, with several keys, maps of such maps. */
export type NestedMap = Record<string, unknown>;

type Keys = readonly string[];

/** Any text may be a key, also the name of something that every object has. */
export function emptyMap(): NestedMap {
  return Object.create(null) as NestedMap;
}

/** The element under another element's values of the keys. */
export function findIn(
  map: NestedMap | undefined,
  keys: Keys,
  element: AbstractEntity,
): AbstractEntity | undefined {
  let found: unknown = map;
  for (const key of keys) {
    const value = textOf(element, key);
    if (!found || !Object.hasOwn(found, value)) return undefined;
    found = (found as NestedMap)[value];
  }
  return found as AbstractEntity | undefined;
}

/** Files an element under its values of the keys; it takes the place of an earlier one. */
export function fileIn(map: NestedMap, keys: Keys, element: AbstractEntity): void {
  let level = map;
  for (const key of keys.slice(0, -1)) level = (level[textOf(element, key)] ??= emptyMap()) as NestedMap;
  level[textOf(element, keys.at(-1))] = element;
}

export function removeFrom(map: NestedMap | undefined, keys: Keys, element: AbstractEntity): void {
  let level = map;
  for (const key of keys.slice(0, -1)) level = level?.[textOf(element, key)] as NestedMap | undefined;
  if (level) delete level[textOf(element, keys.at(-1))];
}

function textOf(element: AbstractEntity, key = ''): string {
  return String(element.get(key));
}
