/*
 * Fills a statement table with charges in groups. Assigning visitFinalStatements has chargesOf
 * split them into groups and totals, writes a separator and then the lines of each group through
 * addRow, and ends with the footer. Rows are appended to the body and none is removed here, so a
 * second assignment adds to the first.
 */
import { chargesOf } from 'statement/balance';
import type VisitFinalStatement from 'statement/db/entity/VisitFinalStatement';
import AbstractStatementTable from './AbstractStatementTable';
import template from './template/VisitFinalStatements.html?raw';

/**
 * One blank for each of the five details of a charge, so that separator rows have as many cells as
 * the lines.
 */
const NO_DETAILS = [null, null, null, null, null];

/** The charges that the office has apportioned: what was spent, then what the tenant has paid ahead. */
export default class VisitFinalStatements extends AbstractStatementTable {
  override templateString = template;

  /** The first heading always stands, and any other with its lines. */
  set visitFinalStatements(charges: Iterable<VisitFinalStatement>) {
    const { groups, totals } = chargesOf(charges);
    for (const [rank, { label, lines }] of groups.entries()) {
      if (rank > 0 && !lines.length) continue;
      this.addSeparator(label, rank > 0);
      for (const line of lines) this.addVisitFinalStatement(line);
    }
    // showTotals goes by position: these three must follow the order of the footer's rows.
    this.showTotals(totals.spendingTotal, totals.provisionTotal, totals.total);
  }

  addSeparator(label: string, spacer = false): void {
    // The gap is a row of empty cells, hidden from screen readers, which would otherwise announce
    // a blank line.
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
}
