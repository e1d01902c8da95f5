import { Connected } from 'platform/toolkit/Connected';
import type { Events } from 'platform/toolkit/Evented';
import { publish } from 'platform/toolkit/hub';
import Widget from 'platform/toolkit/Widget';
import type { HelperName, ViewHelpers } from './AbstractHelper';
import { makePrototype, readPrototype, type Prototype } from './prototype';

export interface Uninitializable {
  uninitialize(): void;
}

type Helpers<L extends readonly HelperName[]> = { [I in keyof L]: ViewHelpers[L[I]] };

/** The base of everything that the application draws: a widget with a style sheet and named view helpers. */
export default abstract class AbstractViewObject<E extends Events = object> extends Widget<E> {
  /** The text of the style sheet; a class that draws on its base's sheet lists both. */
  css: string | readonly string[] = [];
  /** Ended together with this object. */
  readonly #uninitializers: Uninitializable[] = [];

  addUninitializer<U extends Uninitializable>(object: U): U {
    // Brought by work that went on after the end.
    if (this.destroyed) object.uninitialize();
    else this.#uninitializers.push(object);
    return object;
  }

  removeUninitializer(object: Uninitializable): void {
    const position = this.#uninitializers.indexOf(object);
    if (position >= 0) this.#uninitializers.splice(position, 1);
  }

  /**
   * Obtains view helpers as functions. The callback runs at once when they are loaded; the promise settles as the
   * callback's result does.
   */
  helper<N extends HelperName, R>(name: N, callback: (helper: ViewHelpers[N]) => R): Promise<Awaited<R>>;
  helper<const L extends readonly HelperName[], R>(
    names: L,
    callback: (...helpers: Helpers<L>) => R,
  ): Promise<Awaited<R>>;
  helper(
    names: HelperName | readonly HelperName[],
    callback: (...helpers: never[]) => unknown,
  ): Promise<unknown> {
    return new Promise((resolve, reject) => {
      publish('view-manager/request-helper', {
        helper: names,
        callback: (...helpers) => {
          // Nobody looks at an object that has been destroyed meanwhile.
          if (this.destroyed) return resolve(undefined);
          try {
            resolve(callback.apply(this, helpers as never[]));
          } catch (error) {
            reject(error as Error);
          }
        },
        failed: reject,
      });
    });
  }

  /** Makes an item from the text of its template. Its widgets and its connections end with this object. */
  clonePrototype<A extends object = object>(
    template: string,
    attachPoint: Connected = new Connected(),
  ): Prototype<Connected & A> {
    const prototype = makePrototype(template, attachPoint.endWith(this) as Connected & A, this.widgets);
    for (const widget of prototype.declared) this.adopt(widget);
    return prototype;
  }

  /** The same for an item that stands on the page already. */
  getPrototype<A extends object = object>(
    node: HTMLElement,
    attachPoint: Connected = new Connected(),
  ): Prototype<Connected & A> {
    return readPrototype(node, attachPoint.endWith(this) as Connected & A);
  }

  protected registerCss(): void {
    for (const sheet of [this.css].flat()) publish('view-manager/register-css', sheet);
  }

  protected override postCreate(_settings: Readonly<Record<string, unknown>>): void {
    this.registerCss();
  }

  override uninitialize(): void {
    for (const each of this.#uninitializers.splice(0)) each.uninitialize();
  }
}
