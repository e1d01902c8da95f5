import type { Connected } from 'platform/toolkit/Connected';
import type { Prototype } from 'orvane/mvc/prototype';
import ReadOnlyState, { type ReadOnlyHook } from './ReadOnlyAware';

/** An item made from a template, with a read-only state of its own; the list that made it sets the hook. */
export default class ReadOnlyPrototype<A extends Connected = Connected>
  extends ReadOnlyState
  implements Prototype<A>
{
  readonly node: HTMLElement;
  readonly attachPoint: A;
  readonly declared: Prototype<A>['declared'];
  readOnly: ReadOnlyHook | undefined;

  constructor({ node, attachPoint, declared }: Prototype<A>) {
    super((state, ...more) => this.readOnly?.(state, ...more));
    this.node = node;
    this.attachPoint = attachPoint;
    this.declared = declared;
  }
}
