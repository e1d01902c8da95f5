import { markup, type Content, type Markup } from 'platform/toolkit/markup';
import { getDate } from 'core/tool/day';
import formatMeasure from 'core/tool/formatMeasure';
import type Address from 'estate/model/entity/Address';

/** "Commencer la visite" until its subject is finished or closed. */
export const START_LABELS = { open: 'Commencer la visite', closed: 'Consulter la visite' } as const;

/** Terms and what they are, for a `dl`. A fact that is undefined is left out. */
export function facts(terms: Readonly<Record<string, Content>>): Markup {
  const known = Object.entries(terms).filter(([, fact]) => fact !== undefined);
  return markup`${known.map(([term, fact]) => markup`<div><dt>${term}</dt><dd>${fact}</dd></div>`)}`;
}

/** How many of each kind, for a `ul`: "3 Composants". */
export function counts(numbers: Readonly<Record<string, number>>): Markup {
  const items = Object.entries(numbers).map(
    ([kind, number]) => markup`<li>${counted(number, plural(number, kind))}</li>`,
  );
  return markup`${items}`;
}

export function counted(number: Content, things: string): Markup {
  return markup`<b>${number}</b> ${things}`;
}

export function plural(number: number, word: string, ending = 's'): string {
  return number > 1 ? word + ending : word;
}

export function commonAreas(number: number): string {
  return `${plural(number, 'partie')} ${plural(number, 'commune')}`;
}

/** "SA Les Salines", with the code set apart. */
export function coded(code: Content, label: Content): Markup {
  return markup`<span class="ov-code">${code}</span> ${label}`;
}

export function bracketed(code: string | null, label: string | null): string {
  return `[${code ?? ''}] ${label ?? ''}`;
}

/** A stored area, or 0 where there is none. */
export function squareMetres(area: number | null | undefined): string {
  return formatMeasure(Math.max(area ?? 0, 0), 'm²');
}

export function streetOf(address: Address | null | undefined): string {
  return joined(address, ['rue1', 'rue2', 'rue3']);
}

export function townOf(address: Address | null | undefined): string {
  return joined(address, ['codePostal', 'ville', 'pays']);
}

function joined(
  address: Address | null | undefined,
  lines: readonly ('rue1' | 'rue2' | 'rue3' | 'codePostal' | 'ville' | 'pays')[],
): string {
  return lines
    .map((line) => address?.get(line))
    .filter(Boolean)
    .join(' ');
}

/** The office writes "0000-00-00" where something goes on. */
export function isDate(date: string | null): date is string {
  return getDate(date) !== null;
}
