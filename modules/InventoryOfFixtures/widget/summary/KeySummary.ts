/*
 * Sums up a list of visit keys as counts given, returned and missing, plus a total price.
 * Assigning visitKeys connects to the list, and each update, insert or delete it announces runs
 * calculate, which goes through the whole list again and writes the results through the setters.
 * The display setters and ingoingMode affect which columns are seen, not the figures.
 */
import { removeAll, type Handle } from 'platform/toolkit/Handle';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type List from 'observer/List';
import NumberHelper from 'core/view/helper/NumberHelper';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import css from './design/KeySummary.css?inline';
import template from './template/KeySummary.html?raw';

/** How many keys were given, came back and are missing, and what the missing ones cost. */
export default class KeySummary extends AbstractWidget {
  override templateString = template;
  override css = css;
  i_givenContainer!: HTMLElement;
  i_returnedContainer!: HTMLElement;
  i_missingContainer!: HTMLElement;
  i_totalCol!: HTMLElement;
  i_given!: HTMLElement;
  i_returned!: HTMLElement;
  i_missing!: HTMLElement;
  i_total!: HTMLElement;
  #keys: List<VisitKey> | undefined;
  #handles: Handle[] = [];
  #total = 0;

  protected override _initDefault(): void {
    // With no list yet, this fills the columns with zeros.
    this.calculate();
  }

  /** The totals follow whatever the list announces. */
  set visitKeys(keys: List<VisitKey>) {
    // Releases the former list first; otherwise its changes would go on triggering calculations
    // here.
    this.clear();
    this.#keys = keys;
    this.calculate();
    this.#handles = this.connect(keys, ['update', 'insert', 'delete'], () => this.calculate());
  }

  set given(count: number) {
    this.i_given.textContent = String(count);
  }

  set returned(count: number) {
    this.i_returned.textContent = String(count);
  }

  set missing(count: number) {
    this.i_missing.textContent = String(count);
    this.domNode.classList.toggle('withMissing', count > 0);
  }

  get total(): number {
    return this.#total;
  }

  set total(total: number) {
    // The number is kept apart from the formatted text, so the getter returns it unformatted.
    this.#total = total;
    this.i_total.textContent = new NumberHelper().process(total);
  }

  set displayTotal(shown: boolean) {
    // Any value other than true or false leaves the column as it is.
    if (typeof shown === 'boolean') this.i_totalCol.classList.toggle('hide', !shown);
  }

  set displayReturned(shown: boolean) {
    this.i_returnedContainer.classList.toggle('ov-hidden', !shown);
  }

  set displayMissing(shown: boolean) {
    this.i_missingContainer.classList.toggle('ov-hidden', !shown);
  }

  /** At a move-in keys are only given. The total does not come back by itself. */
  set ingoingMode(ingoing: boolean) {
    this.displayReturned = this.displayMissing = !ingoing;
    if (ingoing) this.displayTotal = false;
    this.i_givenContainer.classList.toggle('ingoingMode', ingoing);
  }

  /** Keys of one kind returned beyond those given make up for no other kind. */
  calculate(): void {
    const keys = this.#keys?.valueOf() ?? [];
    const sum = (of: (key: VisitKey) => number) => keys.reduce((total, key) => total + of(key), 0);
    this.given = sum(given);
    this.returned = sum(returned);
    // The shortfall is cut off at zero per key before adding. With 3 given and 1 returned of one
    // kind, and 1 given and 2 returned of another, 2 are missing, although the totals of 4 and 3
    // differ by 1.
    this.missing = sum((key) => Math.max(0, given(key) - returned(key)));
    this.total = sum((key) => key.get('totalPrice') ?? 0);
  }

  clear(): void {
    removeAll(this.#handles);
    this.#keys = undefined;
    // Runs after the list is dropped, so the figures fall back to zero.
    this.calculate();
  }
}

function given(key: VisitKey): number {
  // A null quantity counts as 0.
  return Number(key.get('givenQuantity'));
}

function returned(key: VisitKey): number {
  return Number(key.get('returnedQuantity'));
}
