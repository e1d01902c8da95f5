import { totalsOf, type Line, type Statement, type Totals } from 'statement/balance';
import STATEMENT_TYPE from 'statement/const/STATEMENT_TYPE';
import { toCents } from 'work/amounts';

/** The attributes of a line, or a separator's `label` and `type`. */
export interface PrintedLine {
  readonly label: string | null;
  readonly type: string | null;
  readonly tenantAmount?: number | null;
  readonly unitPrice?: number | null;
}

export interface PrintedStatement {
  readonly total: number;
  readonly visitFinalStatements: readonly PrintedLine[];
  readonly visitMeterStatements: readonly PrintedLine[];
  readonly visitTenantStatements: readonly PrintedLine[];
  readonly totalvisitFinalStatements: Totals;
  readonly totalvisitMeterStatements: Totals;
  readonly totalvisitTenantStatements: Totals;
}

const SEPARATOR = 'S';

/** The charges stand under two separators; one of any other type is counted, but not listed. */
export function printedStatement(statement: Statement): PrintedStatement {
  const { visitFinalStatements: charges, visitMeterStatements, visitTenantStatements } = statement;
  const under = (label: string, type: string) => [
    { label, type: SEPARATOR },
    ...charges.filter((line) => line.get('type') === type).map(printedLine),
  ];
  return {
    total: statement.balance,
    visitFinalStatements: [
      ...under('DEPENSES', STATEMENT_TYPE.EXPENSE),
      ...under('PROVISIONS', STATEMENT_TYPE.PROVISION),
    ],
    visitMeterStatements: visitMeterStatements.map(printedLine),
    visitTenantStatements: visitTenantStatements.map(printedLine),
    totalvisitFinalStatements: totalsOf(charges),
    totalvisitMeterStatements: totalsOf(visitMeterStatements),
    totalvisitTenantStatements: totalsOf(visitTenantStatements),
  };
}

/** Rounded as the screen rounds: a stylesheet takes half a cent the other way, and prints a sign before nothing. */
function printedLine(line: Line & { toArray(): PrintedLine }): PrintedLine {
  return { ...line.toArray(), tenantAmount: toCents(Number(line.get('tenantAmount'))) };
}
