/*
 * Lists meter readings with their price, one row each, and then the totals. The setter walks the
 * lines twice, once for the rows and once for totalsOf, so it needs a collection that can be
 * iterated again, not a generator.
 */
import { totalsOf } from 'statement/balance';
import type VisitMeterStatement from 'statement/db/entity/VisitMeterStatement';
import AbstractStatementTable from './AbstractStatementTable';
import template from './template/VisitMeterStatements.html?raw';

/** What the meters have counted, priced. */
export default class VisitMeterStatements extends AbstractStatementTable {
  override templateString = template;

  set visitMeterStatements(lines: Iterable<VisitMeterStatement>) {
    for (const line of lines) this.addVisitMeterStatement(line);
    const { spendingTotal, provisionTotal, total } = totalsOf([...lines]);
    this.showTotals(spendingTotal, provisionTotal, total);
  }

  addVisitMeterStatement(line: VisitMeterStatement): void {
    const { label, startDate, endDate, startIndex, endIndex, consumption, unitPrice, tenantAmount } =
      line.toArray();
    const period = [{ day: startDate }, { day: endDate }];
    // Details are written without showsZero: a start index of 0 leaves its cell blank, where 12 is
    // shown.
    this.addRow(label, [...period, startIndex, endIndex, consumption, unitPrice], tenantAmount);
  }
}
