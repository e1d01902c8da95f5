import type { SqlValue } from './statement';

/** A column's part of the text that a row's digest is made of. */
export function signedText(value: SqlValue, decimals?: number): string {
  if (value === null) return '';
  if (decimals) return (typeof value === 'number' ? value : Number.parseFloat(value)).toFixed(decimals);
  return String(value);
}
