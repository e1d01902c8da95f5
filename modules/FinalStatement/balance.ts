import ACCOUNT_LABEL from 'statement/const/ACCOUNT_LABEL';
import STATEMENT_TYPE from 'statement/const/STATEMENT_TYPE';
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
  /** Of the amounts above nothing; of charges, those under "DEPENSES". */
  readonly spendingTotal: number;
  /** Of all others; of charges, those under "PROVISIONS". */
  readonly provisionTotal: number;
  readonly total: number;
}

export interface Charges {
  readonly groups: readonly { readonly label: string; readonly lines: readonly VisitFinalStatement[] }[];
  readonly totals: Totals;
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

/** The charges under the headings of screen and paper. One that is of no known type stands apart, where there is any. */
export function chargesOf(charges: Iterable<VisitFinalStatement>): Charges {
  const lines = [...charges].sort((a, b) => Number(a.get('order')) - Number(b.get('order')));
  const [expenses, provisions] = [STATEMENT_TYPE.EXPENSE, STATEMENT_TYPE.PROVISION].map((type) =>
    lines.filter((line) => line.get('type') === type),
  ) as [VisitFinalStatement[], VisitFinalStatement[]];
  const others = lines.filter((line) => !expenses.includes(line) && !provisions.includes(line));
  return {
    groups: [
      { label: 'DEPENSES', lines: expenses },
      { label: 'PROVISIONS', lines: provisions },
      ...(others.length ? [{ label: 'AUTRES', lines: others }] : []),
    ],
    totals: { spendingTotal: sumOf(expenses), provisionTotal: sumOf(provisions), total: sumOf(lines) },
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
