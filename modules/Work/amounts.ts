import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';

/** Forms hand numbers over as text. */
export type Typed = number | string | null | undefined;

/** To the nearest cent of what the number really holds: 0.125 is 0.13, and 1.005, which lies just below, is 1.00. */
export function toCents(amount: number): number {
  const rounded = Number(amount.toFixed(2));
  // Less than half a cent below nothing is nothing, not "-0".
  return rounded === 0 ? 0 : rounded;
}

export function totalAmountOf(line: PriceScheduleLine, quantity: Typed): number {
  return toCents(line.getUnitPrice() * Number(quantity ?? 0));
}

/** The share is in percent. */
export function tenantAmountOf(total: Typed, share: Typed): number {
  return toCents((Number(total ?? 0) * Number(share || 0)) / 100);
}

/** The share, in percent and to two decimals, that comes nearest to an amount. Of no total there is none. */
export function shareOf(amount: number, total: Typed): number | undefined {
  const share = (amount * 100) / Number(total);
  return Number.isFinite(share) ? toCents(share) : undefined;
}

/** What a discount takes off repairs: never more than they cost, whatever is stored. */
export function discountOn(repairs: number, discount: Typed): number {
  return Math.min(Number(discount ?? 0), Math.max(0, repairs));
}

/** Whether the discount has a place beside the repairs: one that was granted counts, also where the company grants none any more. */
export function showsDiscount(isGranted: boolean, discount: Typed): boolean {
  return isGranted || Number(discount) > 0;
}

/** As screens write an amount: "12.50 €". */
export function inEuros(amount: Typed): string {
  return `${Number(amount ?? 0).toFixed(2)} €`;
}
