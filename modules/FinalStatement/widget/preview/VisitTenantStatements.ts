/*
 * Writes one row for each line of the tenant's account, with no details between label and amount,
 * and a single total in the first footer row. The lines are iterated twice, so a one-shot iterator
 * will not do.
 */
import { sumOf } from 'statement/balance';
import type VisitTenantStatement from 'statement/db/entity/VisitTenantStatement';
import AbstractStatementTable from './AbstractStatementTable';
import template from './template/VisitTenantStatements.html?raw';

/** The tenant's account: the office's lines, repairs, missing keys and the discount. */
export default class VisitTenantStatements extends AbstractStatementTable {
  override templateString = template;

  set visitTenantStatements(lines: Iterable<VisitTenantStatement>) {
    for (const line of lines) this.addVisitTenantStatement(line);
    this.showTotals(sumOf([...lines]));
  }

  addVisitTenantStatement(line: VisitTenantStatement): void {
    // With showsZero, an amount of 0 or null is written as zero instead of left blank.
    this.addRow(line.get('label'), [], line.get('tenantAmount'), true);
  }
}
