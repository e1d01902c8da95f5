/*
 * Shows a date and a count, and can be marked as selected. The date and the count are kept as
 * given for their getters and written to the page as text, while the selection lives only in the
 * node's class.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/MeetingItem.css?inline';
import template from './template/MeetingItem.html?raw';

/** A day of the calendar, with the number of its visits. */
export default class MeetingItem extends AbstractWidget {
  override templateString = template;
  override css = css;
  i_date!: HTMLElement;
  i_invFixQty!: HTMLElement;
  #date = '';
  #invFixQty = 0;

  /** As visits store it: "yyyy-MM-dd". */
  get date(): string {
    return this.#date;
  }

  set date(date: string) {
    this.#date = date;
    // Reads the field and not the argument, so an answer that comes after a second assignment
    // writes the newer date.
    void this.helper('date', (write) => (this.i_date.textContent = write(this.#date)));
  }

  get invFixQty(): number {
    return this.#invFixQty;
  }

  set invFixQty(count: number) {
    this.#invFixQty = count;
    this.i_invFixQty.textContent = `${count} edl`;
  }

  get selected(): boolean {
    return this.domNode.classList.contains('selected');
  }

  set selected(selected: unknown) {
    this.domNode.classList.toggle('selected', Boolean(selected));
  }
}
