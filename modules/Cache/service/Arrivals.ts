import type AbstractEntity from 'orvane/db/AbstractEntity';
import ObservableEntity from 'observer/AbstractEntity';
import List from 'observer/List';

/** What a parent may hold its children in. */
type Children = Pick<AbstractEntity[], 'push' | 'indexOf' | 'splice'>;

/**
 * Elements on the way to their parents. Each list receives its own when all of them are known: it is sorted once, by
 * elements that are complete.
 */
export default class Arrivals {
  readonly #lists = new Map<Children, AbstractEntity[]>();

  /** A parent that holds a single element receives it at once, and tells so. */
  add(parent: AbstractEntity, attribute: string, element: AbstractEntity): void {
    const children = childrenIn(parent, attribute);
    if (children) {
      const arriving = this.#lists.get(children) ?? [];
      arriving.push(element);
      this.#lists.set(children, arriving);
    } else if (parent.get(attribute) !== element) {
      parent.set(attribute, element);
      if (parent instanceof ObservableEntity) parent.refresh();
    }
  }

  /** A list holds an element once. */
  settle(): void {
    for (const [children, arriving] of this.#lists) {
      const newcomers = arriving.filter((element) => children.indexOf(element) < 0);
      if (newcomers.length > 0) children.push(...newcomers);
    }
    this.#lists.clear();
  }
}

/** Takes an element out of its parent's attribute. */
export function takeBack(parent: AbstractEntity, attribute: string, element: AbstractEntity): void {
  const children = childrenIn(parent, attribute);
  const position = children?.indexOf(element) ?? -1;
  if (position >= 0) children?.splice(position, 1);
  else if (parent.get(attribute) === element) parent.set(attribute, null);
}

/** The list that an attribute holds; nothing when it holds a single element or is empty. */
function childrenIn(parent: AbstractEntity, attribute: string): Children | undefined {
  const held: unknown = parent.get(attribute);
  return Array.isArray(held) || held instanceof List ? (held as unknown as Children) : undefined;
}
