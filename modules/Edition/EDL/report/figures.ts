import PlainError from 'orvane/base/PlainError';
import type Visit from 'visit/base/entity/Visit';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import type { PrintedStatement } from './printedStatement';

/** The numbers that a document formats for one of its rows, with the words by which the inspector knows that row. */
export type Figures = readonly [name: string | null, values: readonly unknown[]];

/** A document that would show "NaN" is not one to sign. An empty figure leaves its cell blank, and passes. */
export function checkFigures(rows: readonly Figures[]): void {
  const faulty = rows.find(([, values]) => !values.every((value) => Number.isFinite(Number(value ?? 0))));
  if (!faulty) return;
  const message = `Édition impossible : le tarif ou le relevé de « ${faulty[0] ?? '?'} » est incomplet.`;
  throw new PlainError('NO_AMOUNT', message);
}

/** A work without a price has no name either. Asked for the documents that list it: the others are printed. */
export function checkPrices(works: readonly VisitWork[]): void {
  const faulty = works.find((work) => !work.get('priceScheduleLine.article'));
  if (!faulty) return;
  const what = faulty.get('type') === VISIT_WORK_TYPE.TENANT ? 'une réparation locative' : 'une commande';
  const place = faulty.get('visitRoom.room.label') ?? '?';
  const message = `Édition impossible : le tarif d’${what} de « ${place} » n’est plus sur ce périphérique.`;
  throw new PlainError('NO_PRICE', message);
}

/** The total is added up by the stylesheet, and so may not be empty. */
export function repairFigures(repairs: readonly VisitWork[]): Figures[] {
  return repairs.map((work) => [
    work.get('priceScheduleLine.article.label'),
    [
      work.get('unitPrice'),
      work.get('totalAmount') ?? Number.NaN,
      work.get('tenantPart'),
      work.get('tenantAmount'),
    ],
  ]);
}

export function keyFigures(visit: Visit): Figures[] {
  return Array.from(visit.get('visitEstate.visitKeys') ?? [], (key) => [
    key.get('key.label'),
    [key.get('key.price')],
  ]);
}

export function meterFigures(visit: Visit): Figures[] {
  return Array.from(visit.get('visitEstate.visitMeters') ?? [], (reading) => [
    reading.get('meterType.label'),
    [reading.get('prevValue'), reading.get('currentValue')],
  ]);
}

export function statementFigures(statement: PrintedStatement): Figures[] {
  const { visitFinalStatements, visitMeterStatements, visitTenantStatements, total } = statement;
  const lines = [...visitFinalStatements, ...visitMeterStatements, ...visitTenantStatements];
  return [
    ...lines.map((line): Figures => [line.label, [line.unitPrice, line.tenantAmount]]),
    ['Total global', [total]],
  ];
}
