import type Drawing from 'core/widget/list/Drawing';
import type List from 'observer/List';
import type { Observable } from 'observer/Observable';
import { Connected } from 'platform/toolkit/Connected';

interface Item {
  readonly node: HTMLElement;
  drawLocks(): void;
  destroy(): void;
}

/** One item for each element of a list of the graph, for as long as the element is in it. */
export default class Items<T extends Observable> {
  /** In the order of the list, whose positions name them. */
  readonly #items: Item[] = [];
  readonly #following = new Connected();

  /** `show` makes an element's item and puts it on the page; it is told which node follows it in the list. */
  constructor(elements: List<T> | null, drawing: Drawing, show: (element: T, next: Node | null) => Item) {
    if (!elements) return;
    const add = (element: T, position: number) =>
      this.#items.splice(position, 0, show(element, this.#items[position]?.node ?? null));
    elements.valueOf().forEach((element, position) => drawing.draw(() => add(element, position)));
    this.#following.connect(elements, 'insert', (element, position) => {
      drawing.finish();
      add(element, position);
    });
    this.#following.connect(elements, 'delete', (position) => {
      drawing.finish();
      this.#items.splice(position, 1)[0]?.destroy();
    });
  }

  drawLocks(): void {
    for (const item of this.#items) item.drawLocks();
  }

  destroy(): void {
    this.#following.release();
    for (const item of this.#items.splice(0)) item.destroy();
  }
}
