import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { toCents } from 'work/amounts';
import css from './design/statementTable.css?inline';

/** What stands between a line's label and its amount: a stored day, or a number. Upright, there is no room for them. */
export type Detail = { readonly day: string | null } | number | null;

/** A table of the statement. It shows the lines that it is given, and changes nothing. */
export default abstract class AbstractStatementTable extends AbstractWidget {
  override css = css;
  i_body!: HTMLTableSectionElement;
  i_foot!: HTMLTableSectionElement;

  /** A figure that is 0 says nothing, unless it is asked for. */
  protected addRow(
    label: string | null,
    details: readonly Detail[],
    amount: number | null,
    showsZero = false,
  ) {
    const row = this.i_body.insertRow();
    const head = row.appendChild(document.createElement('th'));
    head.scope = 'row';
    head.textContent = label;
    for (const detail of details) this.#write(row.insertCell(), detail).classList.add('detail');
    this.#write(row.insertCell(), amount, showsZero);
    return row;
  }

  /** From the top down. */
  protected showTotals(...totals: number[]): void {
    totals.forEach((total, rank) => {
      const cell = this.i_foot.rows[rank]?.lastElementChild;
      if (cell) this.#write(cell, total, true);
    });
  }

  #write(cell: Element, value: Detail, showsZero = false): Element {
    void this.helper(['date', 'number'], (date, number) => {
      if (value && typeof value === 'object') cell.textContent = value.day && date(value.day, 'dd/MM/yyyy');
      else if (value || showsZero) cell.textContent = number(toCents(Number(value)));
    });
    return cell;
  }
}
