import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { Keys } from './config/TreeRuleConfig';

/** Elements by the text of a key's value, or, with several keys, maps of such maps. */
export type NestedMap = Record<string, unknown>;

/** The entry under the element's own values of the keys. */
export function findIn(map: NestedMap | undefined, keys: Keys, element: AbstractEntity): unknown {
  return values(keys, element).reduce<unknown>(
    (level, value) => (isLevel(level) && Object.hasOwn(level, value) ? level[value] : undefined),
    map,
  );
}

/** Files an element under its values of the keys; it takes the place of an earlier one. */
export function fileIn(map: NestedMap, keys: Keys, element: AbstractEntity): void {
  const path = values(keys, element);
  const last = path.pop() ?? '';
  const level = path.reduce((above, value) => (above[value] ??= {}) as NestedMap, map);
  level[last] = element;
}

export function removeFrom(map: NestedMap | undefined, keys: Keys, element: AbstractEntity): void {
  const path = values(keys, element);
  const last = path.pop() ?? '';
  const level = path.reduce((above, value) => above?.[value] as NestedMap | undefined, map);
  if (level) delete level[last];
}

function values(keys: Keys, element: AbstractEntity): string[] {
  return [keys].flat().map((key) => String(element.get(key)));
}

function isLevel(value: unknown): value is NestedMap {
  return typeof value === 'object' && value !== null;
}
