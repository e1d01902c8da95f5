import ACCOUNT_LABEL from 'statement/const/ACCOUNT_LABEL';
import type VisitFinalStatement from 'statement/db/entity/VisitFinalStatement';
import type VisitMeterStatement from 'statement/db/entity/VisitMeterStatement';
import type VisitTenantStatement from 'statement/db/entity/VisitTenantStatement';
import type Visit from 'visit/base/entity/Visit';
import { toCents } from 'work/amounts';

/** A line of any of the three tables. */
export interface Line {
  get(name: 'tenantAmount'): number | null;
}

/** What the screen and the paper both show. The lists are the caller's own, in the graph's order. */
export interface Statement {
  readonly visitFinalStatements: VisitFinalStatement[];
  readonly visitMeterStatements: VisitMeterStatement[];
  readonly visitTenantStatements: VisitTenantStatement[];
  /** In whole cents. Owed by the tenant; owed to the tenant when it is negative. */
  readonly balance: number;
}

export interface Totals {
  /** Of the amounts above nothing. */
  readonly spendingTotal: number;
  /** Of all others. */
  readonly provisionTotal: number;
  readonly total: number;
}

/**
 * Of a visit of the graph; lines that are not loaded are none. A company that charges missing keys among the repairs
 * (`KEY_TENANT_WORKS`) does not charge them again by their own line.
 */
export function statementOf(visit: Visit, isKeyTenantWorkManagement: boolean): Statement {
  const charges = [...(visit.get('visitIF.visitFinalStatements') ?? [])];
  const consumptions = [...(visit.get('visitIF.visitMeterStatements') ?? [])];
  const account = [...(visit.get('visitIF.visitTenantStatements') ?? [])].filter(
    (line) => !isKeyTenantWorkManagement || line.get('label') !== ACCOUNT_LABEL.KEYS,
  );
  return {
    visitFinalStatements: charges,
    visitMeterStatements: consumptions,
    visitTenantStatements: account,
    balance: sumOf([...charges, ...consumptions, ...account]),
  };
}

/** Lines are stored as they were worked out; their sum is rounded to cents, once. */
export function sumOf(lines: readonly Line[]): number {
  return toCents(lines.reduce((sum, line) => sum + amountOf(line), 0));
}

export function totalsOf(lines: readonly Line[]): Totals {
  const isSpending = (line: Line) => amountOf(line) > 0;
  return {
    spendingTotal: sumOf(lines.filter(isSpending)),
    provisionTotal: sumOf(lines.filter((line) => !isSpending(line))),
    total: sumOf(lines),
  };
}

function amountOf(line: Line): number {
  return Number(line.get('tenantAmount'));
}
