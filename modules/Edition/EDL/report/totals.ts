import type PriceNumberToLetterConverter from 'core/tool/PriceNumberToLetterConverter';
import Key from 'invOfFix/model/entity/Key';
import ACCOUNT_LABEL from 'statement/const/ACCOUNT_LABEL';
import type Visit from 'visit/base/entity/Visit';
import { discountOn, toCents } from 'work/amounts';
import type VisitWork from 'visit/work/entity/VisitWork';
import type { PrintedStatement } from './printedStatement';

/** In whole cents, for the paper and for its preview. */
export interface Totals {
  /** The tenant's part of the repairs. */
  readonly tenantAmount: number;
  /** What the repairs cost in all. */
  readonly totalAmount: number;
  readonly keysAmount: number;
  /** Less the discount. */
  readonly totalTenantPart_works: number;
  readonly totalTenantPart_worksAndKey: number;
}

export interface AllAmount extends Totals {
  readonly totalTenantPartString_works: string | null;
  readonly totalTenantPartString_worksAndKey: string | null;
}

/** The report's own copy of the record says what the discount takes off the repairs that are listed. */
export function limitDiscount(visit: Visit, repairs: readonly VisitWork[]): void {
  const record = visit.get('visitIF');
  if (!record?.get('commercialDiscount')) return;
  const due = sum(repairs.map((work) => work.get('tenantAmount')));
  record.set('commercialDiscount', discountOn(due, record.get('commercialDiscount')));
}

export function totalsOf(visit: Visit, repairs: readonly VisitWork[], withKeys: boolean): Totals {
  const tenantAmount = sum(repairs.map((work) => work.get('tenantAmount')));
  const keysAmount = withKeys ? keysAmountOf(visit) : 0;
  const discount = Number(visit.get('visitIF.commercialDiscount'));
  return {
    tenantAmount,
    totalAmount: sum(repairs.map((work) => work.get('totalAmount'))),
    keysAmount,
    totalTenantPart_works: sum([tenantAmount, -discount]),
    totalTenantPart_worksAndKey: sum([tenantAmount, keysAmount, -discount]),
  };
}

/**
 * The report's own copy of a closed visit has the price of missing keys that its statement was drawn up with: the
 * catalogue knows today's alone. Of several kinds of key, the statement tells only what they cost together.
 */
export function keepAgreedKeys(visit: Visit, { visitTenantStatements }: PrintedStatement): void {
  const agreed = visitTenantStatements.find((line) => line.label === ACCOUNT_LABEL.KEYS)?.tenantAmount;
  if (!visit.isClosed || typeof agreed !== 'number' || agreed === keysAmountOf(visit)) return;
  visit.get('visitIF')?.set('agreedForKeys', agreed);
  const missing = [...(visit.get('visitEstate.visitKeys') ?? [])].filter((key) => key.missingQuantity);
  for (const key of missing) {
    const price = missing.length === 1 ? agreed / key.missingQuantity : null;
    key.set('key', new Key().fromArray({ ...key.get('key')?.toArray(), price }));
    if (price === null) key.set('totalPrice', null);
  }
}

export function keysAmountOf(visit: Visit): number {
  const agreed = visit.get('visitIF.agreedForKeys');
  if (typeof agreed === 'number') return agreed;
  return sum(Array.from(visit.get('visitEstate.visitKeys') ?? [], (key) => key.missingPrice));
}

/** Nobody signs for owing less than nothing: such a total has no words. */
export function inWords(amount: number, converter: PriceNumberToLetterConverter): string | null {
  return amount >= 0 ? converter.convertPriceToString(amount) : null;
}

/** A company may charge missing keys among the repairs. */
export function showsKeyPrices(visit: Visit, isKeyTenantWorkManagement: boolean): boolean {
  return !isKeyTenantWorkManagement && !visit.get('visitIF')?.isIngoing;
}

/** Rounded after each amount, as one adds up a bill. What is no number is passed over. */
function sum(amounts: readonly (number | null)[]): number {
  return amounts
    .map(Number)
    .filter(Number.isFinite)
    .reduce((total, amount) => toCents(total + amount), 0);
}
