import type AbstractEntity from 'orvane/db/AbstractEntity';
import ObservableEntity from 'observer/AbstractEntity';
import List from 'observer/List';
import type { Observable } from 'observer/Observable';
import { findIn, type NestedMap } from './nestedMap';

/** What a parent may hold its children in. */
interface Children {
  push(...elements: AbstractEntity[]): unknown;
  indexOf(element: AbstractEntity): number;
  splice(position: number, count: number): unknown;
}

export interface SiblingLink {
  /** The attribute that receives the parent. */
  readonly name?: string;
  /** The parent's attribute that receives the element. */
  readonly reverse?: string;
  readonly keys: readonly string[];
}

/** The list that an attribute holds; nothing when it holds a single element or is empty. */
export function childrenIn(parent: AbstractEntity, attribute: string): Children | undefined {
  const held: unknown = parent.get(attribute);
  if (Array.isArray(held)) return held as AbstractEntity[];
  return held instanceof List ? (held as List<Observable> as unknown as Children) : undefined;
}

/** Puts an element into its parent's list, once, or in the place of a single element, which the parent announces. */
export function give(parent: AbstractEntity, attribute: string, element: AbstractEntity): void {
  const children = childrenIn(parent, attribute);
  if (children) {
    if (children.indexOf(element) < 0) children.push(element);
  } else if (parent.get(attribute) !== element) {
    parent.set(attribute, element);
    if (parent instanceof ObservableEntity) parent.refresh();
  }
}

export function takeBack(parent: AbstractEntity, attribute: string, element: AbstractEntity): void {
  const children = childrenIn(parent, attribute);
  const position = children?.indexOf(element) ?? -1;
  if (children) {
    if (position >= 0) children.splice(position, 1);
  } else if (parent.get(attribute) === element) parent.set(attribute, null);
}

/** Ties the elements of one type to each other. Each list receives its elements at once, and so is sorted once. */
export function linkSiblings(
  elements: readonly AbstractEntity[],
  map: NestedMap,
  { name, reverse, keys }: SiblingLink,
): void {
  const newcomers = new Map<Children, AbstractEntity[]>();
  for (const element of elements) {
    const parent = findIn(map, keys, element) as AbstractEntity | undefined;
    if (!parent) continue;
    if (name) element.set(name, parent);
    if (!reverse) continue;
    const children = childrenIn(parent, reverse);
    if (children) newcomers.set(children, [...(newcomers.get(children) ?? []), element]);
    else parent.set(reverse, element);
  }
  for (const [children, added] of newcomers) children.push(...added);
}
