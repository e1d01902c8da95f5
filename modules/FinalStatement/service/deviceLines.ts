import type { Values } from 'orvane/db/schema';
import { getDate } from 'core/tool/day';
import type MeterPricing from 'invOfFix/model/entity/MeterPricing';
import type MeterType from 'invOfFix/model/entity/MeterType';
import { METER_NATURE } from 'invOfFix/model/entity/MeterTypeNature';
import { leaseOf } from 'rental/tenancy';
import ACCOUNT_LABEL from 'statement/const/ACCOUNT_LABEL';
import type VisitMeterStatement from 'statement/db/entity/VisitMeterStatement';
import type VisitTenantStatement from 'statement/db/entity/VisitTenantStatement';
import type Visit from 'visit/base/entity/Visit';
import { levelsOf } from 'visit/base/graph/Estates';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type VisitWork from 'visit/work/entity/VisitWork';
import { discountOn } from 'work/amounts';

type MeterLine = Partial<Values<VisitMeterStatement['schema']>>;
type AccountLine = Partial<Values<VisitTenantStatement['schema']>>;
/** The ids of a home and of all that is above it. */
type Levels = ReadonlySet<number | null>;

/** More than any dial shows: 135.3 less 120.1 is 15.2, not 15.200000000000017. */
const INDEX_DECIMALS = 6;

/** What the office's meters have counted, at the price in force when the lease ends. */
export function meterLinesOf(visit: Visit): MeterLine[] {
  const leaseEnd = getDate(leaseOf(visit)?.get('endDate'));
  if (!leaseEnd) return [];
  const home = visit.get('visitEstate.estate');
  const levels = new Set(home ? levelsOf(home).map((level) => level.get('id')) : []);
  return officeReadings(visit).flatMap((reading) => meterLine(reading, leaseEnd, levels) ?? []);
}

/** Always these three, be their amounts nothing. Keys that a new tenant has just received are not missing. */
export function accountLinesOf(visit: Visit, repairs: readonly VisitWork[]): AccountLine[] {
  const keys = visit.get('visitIF')?.isIngoing ? [] : [...(visit.get('visitEstate.visitKeys') ?? [])];
  const due = sum(repairs, (work) => work.getTenantAmount());
  return [
    { label: ACCOUNT_LABEL.REPAIRS, order: 0, tenantAmount: due },
    { label: ACCOUNT_LABEL.KEYS, order: 0, tenantAmount: sum(keys, (key) => key.missingPrice) },
    {
      label: ACCOUNT_LABEL.DISCOUNT,
      order: 1,
      tenantAmount: 0 - discountOn(due, visit.get('visitIF.commercialDiscount')),
    },
  ];
}

/**
 * Those of all meters but the tenant's own. One that has not been read is left out: as 0, it would credit the tenant with
 * its whole previous index.
 */
export function officeReadings(visit: Visit): VisitMeter[] {
  return [...(visit.get('visitEstate.visitMeters') ?? [])].filter((reading) => {
    const nature = natureOf(reading.get('meterType')) ?? natureOf(reading.get('meter.meterType'));
    return nature !== METER_NATURE.PRIVATE && reading.get('currentValue') !== null;
  });
}

function natureOf(type: MeterType | null | undefined): string | null | undefined {
  return type?.get('meterTypeNature.code');
}

function meterLine(reading: VisitMeter, endDate: string, levels: Levels): MeterLine | undefined {
  const type = reading.get('meter.meterType');
  const price = natureOf(type) === METER_NATURE.OFFICE && type && priceOn(endDate, type, levels);
  if (!price) return undefined;
  const [startIndex, endIndex] = [Number(reading.get('prevValue')), Number(reading.get('currentValue'))];
  const consumption = Number((endIndex - startIndex).toFixed(INDEX_DECIMALS));
  const unitPrice = Number(price.get('unitPrice'));
  return {
    idMeter: reading.get('meter.id'),
    label: `${type.get('label') ?? ''} EDL(${reading.get('meter.internalNumber') ?? ''})`,
    startDate: '',
    endDate,
    startIndex,
    endIndex,
    consumption,
    unitPrice,
    tenantAmount: consumption * unitPrice,
    order: '',
  };
}

/** The latest of the home's own levels up to that day, of any other where they have none; of one day, the first. */
function priceOn(day: string, type: MeterType, levels: Levels): MeterPricing | undefined {
  const dayOf = (price: MeterPricing | undefined) => price?.get('date')?.slice(0, 10) ?? '';
  const known = [...(type.get('meterPricing') ?? [])].filter((price) => dayOf(price) && dayOf(price) <= day);
  const own = known.filter((price) => levels.has(price.get('idEstate')));
  let latest: MeterPricing | undefined;
  for (const price of own.length ? own : known) if (dayOf(price) > dayOf(latest)) latest = price;
  return latest;
}

function sum<T>(items: readonly T[], amountOf: (item: T) => number): number {
  return items.reduce((total, item) => total + amountOf(item), 0);
}
