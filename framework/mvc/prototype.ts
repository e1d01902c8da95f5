import { Connected } from 'platform/toolkit/Connected';
import { cloneTemplate } from 'platform/toolkit/markup';
import { fillNodes, widgetOf, type default as Widget, type WidgetClass } from 'platform/toolkit/Widget';

/** An item made from a template: its root node, and an object with one member per `data-ov-node` name. */
export interface Prototype<A extends Connected = Connected> {
  readonly node: HTMLElement;
  readonly attachPoint: A;
  /** The widgets declared in the item; whoever made the item adopts them. */
  readonly declared: readonly Widget[];
}

/** Makes one item from the text of its template, which has one root element. */
export function makePrototype<A extends Connected>(
  template: string,
  attachPoint: A,
  widgets: Readonly<Record<string, WidgetClass>> = {},
): Prototype<A> {
  const node = cloneTemplate(template).firstElementChild;
  if (!(node instanceof HTMLElement)) throw new TypeError('An item template needs one root element');
  const declared = fillNodes(node, 'data-ov-node', widgets, (name, value) =>
    Reflect.set(attachPoint, name, value),
  );
  return { node, attachPoint, declared };
}

/** Reads the names of an item that stands already: each leads to its node, or to the widget whose root that is. */
export function readPrototype<A extends Connected>(node: HTMLElement, attachPoint: A): Prototype<A> {
  for (const named of [node, ...node.querySelectorAll('[data-ov-node]')]) {
    for (const name of named.getAttribute('data-ov-node')?.split(/[\s,]+/) ?? [])
      Reflect.set(attachPoint, name, widgetOf(named) ?? named);
  }
  return { node, attachPoint, declared: [] };
}
