import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { getDate } from 'core/tool/day';
import { DAYS_A_YEAR, WHOLE_SHARE } from 'dilapidation/const/wear';
import type DilapidationScale from 'dilapidation/entity/DilapidationScale';
import { SCALE_TYPE } from 'dilapidation/entity/DilapidationScale';
import type DilapidationScaleLine from 'dilapidation/entity/DilapidationScaleLine';
import type DilapidationScaleLineStore from 'dilapidation/store/DilapidationScaleLineStore';
import type DilapidationScaleStore from 'dilapidation/store/DilapidationScaleStore';
import type ComponentCategory from 'estate/model/entity/ComponentCategory';
import type Lease from 'rental/model/entity/Lease';
import { leaseOf } from 'rental/tenancy';
import type Visit from 'visit/base/entity/Visit';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

const MILLISECONDS_A_DAY = 24 * 60 * 60 * 1000;

/** Tells how much of a repair the tenant pays, from the age of the component and from the tenancy. */
export default class DilapidationService {
  readonly #categories: AbstractSqlStore<ComponentCategory>;
  readonly #scales: DilapidationScaleStore;
  readonly #lines: DilapidationScaleLineStore;

  constructor(
    categories: AbstractSqlStore<ComponentCategory>,
    scales: DilapidationScaleStore,
    lines: DilapidationScaleLineStore,
  ) {
    this.#categories = categories;
    this.#scales = scales;
    this.#lines = lines;
  }

  /**
   * The share in percent, as of the day of the visit; the whole where the data say nothing. It fails when the scales
   * can't be read: the whole would be charged for no reason. A component of the graph finds its visit by its links.
   */
  async getTenantPart(
    visited: VisitRoomComponent,
    visit: Visit | null = visited.get('visitRoom.visitEstate.visit'),
  ): Promise<number> {
    const commissioned = getDate(visited.get('commissioningDate'));
    const until = dayOf(visit);
    const age = commissioned ? daysBetween(commissioned, until) : Number.NaN;
    const id = visited.get('component.idComponentCategory');
    if (Number.isNaN(age) || !id) return WHOLE_SHARE;
    const idDilapidation = (await this.#categories.get({ id }))?.get('idDilapidation');
    const scale =
      idDilapidation && chooseScale(await this.#scales.list({ idDilapidation }), leaseOf(visit), until);
    const line = scale && (await this.#lines.getLine(scale.get('id'), age));
    return line ? shareAt(line, age) : WHOLE_SHARE;
  }
}

/** In the middle of it. The device's clock counts only where the visit has no day: an empty battery sets it to 1970. */
function dayOf(visit: Visit | null): number {
  return Date.parse(`${getDate(visit?.get('visitDate'))}T12:00Z`) || Date.now();
}

/** A day that has begun counts, and so do days still to come. No date is the first of 1970; one that is none gives NaN. */
function daysBetween(date: string | null, until: number): number {
  return Math.ceil(Math.abs(until - new Date(date?.slice(0, 10) ?? 0).getTime()) / MILLISECONDS_A_DAY);
}

/** The narrowest scale for the years of occupation, unless one for the tenant's rank came first; else the default. */
function chooseScale(
  scales: readonly DilapidationScale[],
  lease: Lease | null,
  until: number,
): DilapidationScale | undefined {
  const occupation = lease ? Math.trunc(daysBetween(lease.get('startDate'), until) / DAYS_A_YEAR) : 0;
  const rank = Number(lease?.get('tenantRank') ?? 0);
  const longest = (scale: DilapidationScale) => Number(scale.get('maxOccupation'));
  let chosen: DilapidationScale | undefined;
  for (const scale of scales) {
    const type = scale.get('type');
    const isNarrower = occupation <= longest(scale) && (!chosen || longest(scale) < longest(chosen));
    if (type === SCALE_TYPE.OCCUPATION && isNarrower) chosen = scale;
    if (type === SCALE_TYPE.TENANT_RANK && coversRank(scale, rank)) chosen ??= scale;
  }
  return chosen ?? scales.findLast(isDefault);
}

function coversRank(scale: DilapidationScale, rank: number): boolean {
  return (
    Number(scale.get('minTenantRank')) <= rank && rank <= (Number(scale.get('maxTenantRank')) || Infinity)
  );
}

function isDefault(scale: DilapidationScale): boolean {
  const limits = [scale.get('maxOccupation'), scale.get('minTenantRank'), scale.get('maxTenantRank')];
  return scale.get('type') === SCALE_TYPE.DEFAULT && limits.every((limit) => limit === 0);
}

/** Falls in a straight line through the band, by as much as its two percentages differ. */
function shareAt(line: DilapidationScaleLine, age: number): number {
  const [atStart, atEnd] = [
    Number(line.get('imputationPercentage')),
    Number(line.get('endImputationPercentage')),
  ];
  const [start, end] = [
    Number(line.get('startYear')) * DAYS_A_YEAR,
    Number(line.get('endYear')) * DAYS_A_YEAR,
  ];
  if (!end || atStart === atEnd) return atStart;
  return Math.round(atStart - (Math.abs(atStart - atEnd) / (end - start)) * (age - start));
}
