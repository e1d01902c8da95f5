import type { NumberConstraints } from 'core/form/InputTypes';
import type AbstractWidget from 'orvane/mvc/AbstractWidget';

/** The number that a text says in plain decimal writing; an empty text says 0. */
export function readNumber(text: string): number {
  const digits = text.trim();
  if (digits === '') return 0;
  return /^[-+]?(\d+\.?\d*|\.\d+)$/.test(digits) ? Number(digits) : NaN;
}

/** Plain decimal writing, also for the very large and the very small. */
export function writeNumber(value: number): string {
  return value.toLocaleString('en-US', { useGrouping: false, maximumFractionDigits: 20 });
}

/** French keyboards for numbers may have the comma alone, while the application writes numbers with a point. */
export function usePoint(field: HTMLInputElement): void {
  if (!field.value.includes(',')) return;
  const caret = field.selectionStart;
  field.value = field.value.replaceAll(',', '.');
  field.setSelectionRange(caret, caret);
}

/** What is typed after a touch, be it the second, takes the place of the number: "5" after "2" is not "25". */
export function selectAtTouch(owner: AbstractWidget, field: HTMLInputElement): void {
  owner.connect(field, 'focus', () => field.select());
  owner.connect(field, 'click', () => field.select());
  // A mouse that leaves a selected text would put the caret there.
  owner.connect(field, 'mouseup', (event) => event.preventDefault());
}

/** What is wrong with a text as a number within bounds, which are themselves accepted. */
export function findNumberError(text: string, { min, max, places }: NumberConstraints): string | undefined {
  const value = readNumber(text);
  if (!Number.isFinite(value)) return "La valeur indiquée n'est pas correcte.";
  if (min !== undefined && value < min) return `La valeur doit être suppérieur à ${writeNumber(min)}`;
  if (max !== undefined && value > max) return `La valeur doit être inférieur à ${writeNumber(max)}`;
  if (places !== undefined && value !== 0 && !hasPlaces(value, places)) {
    return `Le nombre de décimale doit etre de ${places}`;
  }
  return undefined;
}

/** A whole number is written in digits alone; otherwise there may be as many decimals as asked for, or fewer. */
function hasPlaces(value: number, places: number): boolean {
  const text = writeNumber(value);
  return places === 0 ? /^\d+$/.test(text) : (text.split('.')[1] ?? '').length <= places;
}
