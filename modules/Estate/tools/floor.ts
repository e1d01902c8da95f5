import { markup, type Content, type Markup } from 'platform/toolkit/markup';

const GROUND_FLOOR = ['0', '00', 'RDC'];

/** "RDC", or the floor with a raised "e"; nothing for a floor without code. */
export function floorText(code: string | null | undefined): Markup {
  const floor = String(code ?? '').toUpperCase();
  if (GROUND_FLOOR.includes(floor)) return markup`RDC`;
  return floor ? markup`${floor}<sup>e</sup>` : markup``;
}

/** The whole number with which a text begins, or NaN. */
export function leadingNumber(text: string | null | undefined): number {
  return Number.parseInt(text ?? '', 10);
}

/** A floor by its number, where the code begins with one. */
export function floorOf(code: string | null): Content {
  const number = leadingNumber(code);
  return Number.isNaN(number) ? code?.toUpperCase() : floorText(String(number));
}
