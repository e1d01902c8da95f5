import { markup, type Markup } from 'platform/toolkit/markup';
import { getDate } from 'core/tool/day';
import { leaseOf } from 'rental/tenancy';
import STATEMENT_TYPE from 'statement/const/STATEMENT_TYPE';
import type Visit from 'visit/base/entity/Visit';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import { officeReadings } from './deviceLines';

/** Of a visit whose statement is loaded. What is left out, or negative, can make the landlord owe what the tenant owes. */
export function warnOfGaps(visit: Visit, isKeyTenantWorkManagement: boolean): Markup | undefined {
  const warnings = [
    warnOfFallenMeters(visit),
    warnOfUnchargedMeters(visit),
    isKeyTenantWorkManagement ? undefined : warnOfUnpricedKeys(visit),
  ].filter(Boolean);
  return warnings.length ? markup`${warnings.map((warning) => markup`<div>${warning}</div>`)}` : undefined;
}

/** Names the office's meters that are read below their last index: right for a new one, but mostly a digit is missing. */
export function warnOfFallenMeters(visit: Visit): Markup | undefined {
  const hasFallen = (reading: VisitMeter) =>
    Number(reading.get('currentValue')) < Number(reading.get('prevValue'));
  return name(
    'Index inférieur au précédent, à vérifier',
    officeReadings(visit).filter(hasFallen).map(nameOf),
  );
}

/** Those whose reading is in no line of the device; the office's own lines are of earlier readings. */
function warnOfUnchargedMeters(visit: Visit): Markup | undefined {
  const lines = [...(visit.get('visitIF.visitMeterStatements') ?? [])].filter(
    (line) => line.get('type') === STATEMENT_TYPE.MOBILE,
  );
  const charged = new Set(lines.map((line) => line.get('idMeter')));
  const uncharged = officeReadings(visit).filter((reading) => !charged.has(reading.get('idMeter')));
  const reason = getDate(leaseOf(visit)?.get('endDate'))
    ? 'faute de prix'
    : 'car le bail n’a pas de date de fin';
  return name(`Consommation non comptée, ${reason}`, uncharged.map(nameOf));
}

/** A closed visit keeps what was agreed, also for a kind of key that has been withdrawn since. */
function warnOfUnpricedKeys(visit: Visit): Markup | undefined {
  const keys = visit.isClosed || visit.get('visitIF')?.isIngoing ? [] : visit.get('visitEstate.visitKeys');
  const unpriced = [...(keys ?? [])].filter((key) => key.missingQuantity && key.get('key.price') === null);
  return name(
    'Clés manquantes non comptées, faute de prix',
    unpriced.map((key) => key.get('key.label') ?? ''),
  );
}

function name(what: string, items: readonly string[]): Markup | undefined {
  return items.length ? markup`${what} : <b>${items.join(', ')}</b>` : undefined;
}

function nameOf(reading: VisitMeter): string {
  const type = reading.get('meterType') ?? reading.get('meter.meterType');
  const number = reading.get('meter.internalNumber') || reading.get('number') || reading.get('meter.number');
  return `${type?.get('label') ?? 'Compteur'}${number ? ` (${number})` : ''}`;
}
