/** Rounds euros as the application does. */
export function cents(amount: number): number {
  return Number(amount.toFixed(2));
}
