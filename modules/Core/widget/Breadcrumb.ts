import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/Breadcrumb.css?inline';
import template from './template/Breadcrumb.html?raw';

/** Receives the place of the touched crumb, counted from 1. */
type Callback = (place: number) => unknown;

/**
 * A trail that grows forward. A touch on a crumb removes those after it, then calls back with the crumb's place.
 *
 *     this.m_breadcrumb.forward('Accueil', () => this.#restart());
 */
export default class Breadcrumb extends AbstractWidget {
  override templateString = template;
  override css = css;
  separatorType = '>';
  readonly #callbacks = new Map<Element, Callback>();

  protected override init(): void {
    this.connect(this.domNode, 'click', ({ target }) => this.#touched((target as Element).closest('button')));
  }

  forward(label: string, callback: Callback): void {
    const crumb = document.createElement('button');
    crumb.type = 'button';
    crumb.className = 'element';
    crumb.textContent = label;
    const separator = document.createElement('span');
    separator.className = 'separator';
    separator.textContent = this.separatorType;
    this.#callbacks.set(crumb, callback);
    this.domNode.append(crumb, separator);
  }

  /** Removes the last node, be it a crumb or the separator behind it. */
  backward(): void {
    const last = this.domNode.lastElementChild;
    if (!last) return;
    this.#callbacks.delete(last);
    last.remove();
  }

  clear(): void {
    while (this.domNode.lastElementChild) this.backward();
  }

  #touched(crumb: Element | null): void {
    const callback = crumb && this.#callbacks.get(crumb);
    if (!callback) return;
    const place = [...this.#callbacks.keys()].indexOf(crumb) + 1;
    while (this.#callbacks.size > place) this.backward();
    callback(place);
  }
}
