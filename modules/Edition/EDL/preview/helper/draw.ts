import { makePrototype } from 'orvane/mvc/prototype';
import { Connected } from 'platform/toolkit/Connected';
import NumberHelper from 'core/view/helper/NumberHelper';

/** A text, a number as it is stored, items to hold, or whether the node is shown at all. */
type Filling = string | number | null | undefined | boolean | readonly Node[];

const numbers = new NumberHelper();

/** Makes an item from its template, and fills the nodes by their `data-ov-node` names. Text stays text. */
export function draw(template: string, fillings: Readonly<Record<string, Filling>>): HTMLElement {
  const { node: item, attachPoint } = makePrototype(template, new Connected());
  for (const [name, filling] of Object.entries(fillings)) {
    const node: unknown = Reflect.get(attachPoint, name);
    if (!(node instanceof HTMLElement)) throw new TypeError(`The template has no node "${name}"`);
    if (typeof filling === 'boolean') node.classList.toggle('ov-hidden', !filling);
    else if (typeof filling === 'object' && filling) node.append(...filling);
    else node.textContent = String(filling ?? '');
  }
  return item;
}

/** What is absent or can't be worked out reads as nothing. */
export function amount(value: number | null): string {
  return numbers.process(Number(value) || 0);
}

/** The colour is the office's text: one that is none leaves the house's own. */
export function paintCategory(category: HTMLElement, color: string | null): HTMLElement {
  if (color && CSS.supports('color', color)) category.style.setProperty('--category-color', color);
  return category;
}
