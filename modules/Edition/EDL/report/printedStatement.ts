import { chargesOf, totalsOf, type Line, type Statement, type Totals } from 'statement/balance';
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

/** Each group of charges stands under a separator. */
export function printedStatement(statement: Statement): PrintedStatement {
  const { visitMeterStatements, visitTenantStatements } = statement;
  const { groups, totals } = chargesOf(statement.visitFinalStatements);
  return {
    total: statement.balance,
    visitFinalStatements: groups.flatMap(({ label, lines }) => [
      { label, type: SEPARATOR },
      ...lines.map(printedLine),
    ]),
    visitMeterStatements: visitMeterStatements.map(printedLine),
    visitTenantStatements: visitTenantStatements.map(printedLine),
    totalvisitFinalStatements: totals,
    totalvisitMeterStatements: totalsOf(visitMeterStatements),
    totalvisitTenantStatements: totalsOf(visitTenantStatements),
  };
}

/** Rounded as the screen rounds: a stylesheet takes half a cent the other way, and prints a sign before nothing. */
function printedLine(line: Line & { toArray(): PrintedLine }): PrintedLine {
  return { ...line.toArray(), tenantAmount: toCents(Number(line.get('tenantAmount'))) };
}
