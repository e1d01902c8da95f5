import { sumOf } from 'statement/balance';
import STATEMENT_TYPE from 'statement/const/STATEMENT_TYPE';
import type VisitFinalStatement from 'statement/db/entity/VisitFinalStatement';
import AbstractStatementTable from './AbstractStatementTable';
import template from './template/VisitFinalStatements.html?raw';

const { EXPENSE, PROVISION } = STATEMENT_TYPE;
const NO_DETAILS = [null, null, null, null, null];

/** The charges that the office has apportioned: what was spent, then what the tenant has paid ahead. */
export default class VisitFinalStatements extends AbstractStatementTable {
  override templateString = template;

  /** A line of another type is listed last, apart, and counts in neither total. */
  set visitFinalStatements(lines: Iterable<VisitFinalStatement>) {
    const ordered = [...lines].sort((a, b) => Number(a.get('order')) - Number(b.get('order')));
    const expenses = ordered.filter((line) => line.get('type') === EXPENSE);
    const provisions = ordered.filter((line) => line.get('type') === PROVISION);
    const others = ordered.filter((line) => !expenses.includes(line) && !provisions.includes(line));
    this.#addGroup('DEPENSES', expenses, false);
    if (provisions.length) this.#addGroup('PROVISIONS', provisions, true);
    if (others.length) this.#addGroup('AUTRES', others, true);
    this.showTotals(sumOf(expenses), sumOf(provisions), sumOf([...expenses, ...provisions]));
  }

  addSeparator(label: string, spacer = false): void {
    if (spacer) Object.assign(this.addRow('', NO_DETAILS, null), { className: 'spacer', ariaHidden: 'true' });
    this.addRow(label, NO_DETAILS, null).className = 'subtitle';
  }

  addVisitFinalStatement(line: VisitFinalStatement): void {
    const { label, startDate, endDate, totalAmount, totalKey, estateKey, tenantAmount } = line.toArray();
    this.addRow(
      label,
      [{ day: startDate }, { day: endDate }, totalAmount, totalKey, estateKey],
      tenantAmount,
    );
  }

  #addGroup(label: string, lines: readonly VisitFinalStatement[], spacer: boolean): void {
    this.addSeparator(label, spacer);
    for (const line of lines) this.addVisitFinalStatement(line);
  }
}
