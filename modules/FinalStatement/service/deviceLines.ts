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
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type VisitWork from 'visit/work/entity/VisitWork';

type MeterLine = Partial<Values<VisitMeterStatement['schema']>>;
type AccountLine = Partial<Values<VisitTenantStatement['schema']>>;

/** More than any dial shows: 135.3 less 120.1 is 15.2, not 15.200000000000017. */
const INDEX_DECIMALS = 6;

/** What the billed meters have counted, at the price in force when the lease ends. */
export function meterLinesOf(visit: Visit): MeterLine[] {
  const leaseEnd = getDate(leaseOf(visit)?.get('endDate'));
  if (!leaseEnd) return [];
  const readings = [...(visit.get('visitEstate.visitMeters') ?? [])];
  return readings.filter(isBilled).flatMap((reading) => meterLine(reading, leaseEnd) ?? []);
}

/** Always these three, be their amounts nothing. Keys that a new tenant has just received are not missing. */
export function accountLinesOf(visit: Visit, repairs: readonly VisitWork[]): AccountLine[] {
  const keys = visit.get('visitIF')?.isIngoing ? [] : [...(visit.get('visitEstate.visitKeys') ?? [])];
  return [
    { label: ACCOUNT_LABEL.REPAIRS, order: 0, tenantAmount: sum(repairs, (work) => work.getTenantAmount()) },
    { label: ACCOUNT_LABEL.KEYS, order: 0, tenantAmount: sum(keys, (key) => key.missingPrice) },
    {
      label: ACCOUNT_LABEL.DISCOUNT,
      order: 1,
      tenantAmount: 0 - Number(visit.get('visitIF.commercialDiscount')),
    },
  ];
}

/** A meter that has not been read is not billed: as 0, it would credit the tenant with its whole previous index. */
function isBilled(reading: VisitMeter): boolean {
  const ofMeter = reading.get('meter.meterType.meterTypeNature.code');
  const own = reading.get('meterType.meterTypeNature.code') ?? ofMeter;
  return (
    own === METER_NATURE.OFFICE && ofMeter === METER_NATURE.OFFICE && reading.get('currentValue') !== null
  );
}

function meterLine(reading: VisitMeter, endDate: string): MeterLine | undefined {
  const type = reading.get('meter.meterType');
  const price = type && priceOn(endDate, type);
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

/** The latest up to that day; of several of one day, the first. */
function priceOn(day: string, type: MeterType): MeterPricing | undefined {
  let latest: { price: MeterPricing; date: string } | undefined;
  for (const price of type.get('meterPricing') ?? []) {
    const date = price.get('date')?.slice(0, 10);
    if (date && date <= day && date > (latest?.date ?? '')) latest = { price, date };
  }
  return latest?.price;
}

function sum<T>(items: readonly T[], amountOf: (item: T) => number): number {
  return items.reduce((total, item) => total + amountOf(item), 0);
}
