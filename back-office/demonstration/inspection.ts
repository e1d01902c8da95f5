import type { Progress } from './agenda.ts';
import { addPicture } from './files.ts';
import type { FittedRoom, Fitting } from './fittings.ts';
import { named } from './lookup.ts';
import type Office from './Office.ts';
import { hasPhoto, photo } from './photos.ts';
import type { Row } from './Register.ts';
import type { Tenancy } from './rental.ts';
import { onTrades } from './texts.ts';
import { tenantShare } from './wear.ts';
import { repairOf } from './works.ts';

export interface Inspection {
  visitEstate: number;
  date: string;
  progress: Progress;
  /** The tenant moves in: the report starts from a blank page. */
  arrival: boolean;
  /** The tenant leaves, and answers for what has suffered. */
  departure: boolean;
  tenancy: Tenancy;
}

/** From this rank on, a state calls for an observation and a repair. */
const DAMAGED = 3;

/** Writes the rooms of a visit, with what the inspector has found in those already seen. */
export function recordRooms(office: Office, inspection: Inspection, rooms: FittedRoom[]): void {
  rooms.forEach((room, rank) => {
    const { progress, arrival } = inspection;
    const seen = progress === 'done' || (progress === 'half' && rank < rooms.length / 2);
    if (seen && arrival) room.fittings.forEach(renew);
    const visitRoom = office.register.addReferenced('QN_VISIT_ROOMS', {
      ID_VISIT_ESTATE: inspection.visitEstate,
      ID_ROOM: room.kind,
      ...statesOf(office, inspection, room.fittings, seen),
      FLOOR_AREA: room.area,
      LIVING_AREA: room.area,
      HEIGHT: 2.5,
      COMMENT: null,
      COMMISSIONING_DATE: room.installed,
      DECOMMISSIONING_DATE: '0000-00-00',
      ID_VISIT_ROOM_ORIGIN: null,
      ROOM_LOCATION: null,
    });
    for (const trade of new Set(room.fittings.map((fitting) => fitting.trade))) {
      const fittings = room.fittings.filter((fitting) => fitting.trade === trade);
      recordTrade(office, inspection, visitRoom, trade, fittings, seen);
    }
  });
}

function recordTrade(
  office: Office,
  inspection: Inspection,
  visitRoom: number,
  trade: string,
  fittings: Fitting[],
  seen: boolean,
): void {
  const visitTrade = office.register.addReferenced('QN_VISIT_ROOM_BUILDING_TRADES', {
    ID_VISIT_ROOM: visitRoom,
    ID_BUILDING_TRADE: named(office.catalogue.trades, trade).id,
    ...statesOf(office, inspection, fittings, seen),
  });
  for (const fitting of fittings) {
    const visitComponent = office.register.addReferenced('QN_VISIT_ROOM_COMPONENTS', {
      ID_VISIT_ROOM: visitRoom,
      ID_COMPONENT: fitting.component,
      ID_LOCALIZATION: fitting.place,
      ...statesOf(office, inspection, [fitting], seen),
      ID_ESTATE_ROOM_COMPONENT: fitting.id,
      QUANTITY: fitting.quantity,
      COMMISSIONING_DATE: fitting.installed,
      DECOMMISSIONING_DATE: '0000-00-00',
      REFERENCE_ESTATE_COMPONENT: fitting.reference,
    });
    const worse = fitting.now >= DAMAGED && (inspection.arrival || fitting.now > fitting.entry);
    if (seen && worse) {
      // What covers a whole surface is noted on its trade, single things on themselves.
      const surface = ['SOL', 'MUR', 'PLF'].includes(trade);
      observe(office, inspection, trade, surface ? { trade: visitTrade } : { component: visitComponent });
      orderRepair(office, inspection, fitting, visitComponent);
    }
  }
}

function statesOf(office: Office, { arrival }: Inspection, fittings: Fitting[], seen: boolean): Row {
  const mean = (moment: 'entry' | 'now') => {
    const sum = fittings.reduce((total, fitting) => total + fitting[moment], 0);
    return office.references.states[Math.round(sum / fittings.length)] ?? null;
  };
  return {
    ID_GENERAL_STATE: seen ? mean('now') : null,
    ID_PREV_GENERAL_STATE: arrival ? null : mean('entry'),
    FINISHED: seen ? 1 : 0,
  };
}

/** A new tenant finds the damage of the last one repaired. */
function renew(fitting: Fitting): void {
  if (fitting.now >= DAMAGED) fitting.now = 1;
  fitting.entry = fitting.now;
}

function observe(
  office: Office,
  { arrival, date }: Inspection,
  trade: string,
  place: { trade?: number; component?: number },
): void {
  const { chance } = office;
  const comment = chance.pick(named(onTrades, trade));
  const id = addComment(office, { ...place, comment, type: 'N' });
  if (hasPhoto(trade) && chance.happens(0.4)) {
    const svg = photo(trade);
    addPicture(office.register, { name: `observation-${id}.svg`, svg, table: 'QN_VISIT_COMMENTS', id, date });
  }
  if (!arrival && chance.happens(0.3)) {
    addComment(office, { ...place, comment: 'Quelques traces d’usage, sans gravité.', type: 'O' });
  }
}

export function addComment(
  office: Office,
  observation: { home?: number; trade?: number; component?: number; comment: string; type: 'N' | 'O' },
): number {
  return office.register.addReferenced('QN_VISIT_COMMENTS', {
    ID_VISIT_ESTATE: observation.home ?? null,
    ID_VISIT_ROOM: null,
    ID_VISIT_ROOM_BUILDING_TRADE: observation.trade ?? null,
    ID_VISIT_ROOM_COMPONENT: observation.component ?? null,
    COMMENT: observation.comment,
    TYPE: observation.type,
  });
}

/** Charges the tenant's share to the tenant who leaves, and orders the work from the contractor. */
function orderRepair(office: Office, inspection: Inspection, fitting: Fitting, visitComponent: number): void {
  const { register, chance, calendar, catalogue, works } = office;
  const article = repairOf(fitting.code);
  if (!article || inspection.arrival) return;
  const common = {
    ID_VISIT_ROOM: null,
    ID_VISIT_ROOM_BUILDING_TRADE: null,
    ID_VISIT_ROOM_COMPONENT: visitComponent,
    QUANTITY: ['SOL', 'MUR', 'PLF'].includes(fitting.trade) ? fitting.quantity : 1,
  };
  if (inspection.departure) {
    const { line, unitPrice } = named(works.tenant, article);
    const damage = chance.happens(0.15);
    const { lifetime } = named(catalogue.components, fitting.code);
    const worn = tenantShare(lifetime, fitting.installed, inspection.tenancy.movedIn, calendar.today);
    const share = damage ? 100 : worn;
    const total = Number((unitPrice * common.QUANTITY).toFixed(2));
    register.addReferenced('QN_VISIT_WORKS', {
      ...common,
      ID_PRICE_SCHEDULE_LINE: line,
      TYPE: 'T',
      TENANT_PART: share,
      TOTAL_AMOUNT: total,
      TENANT_AMOUNT: Number(((total * share) / 100).toFixed(2)),
      OLD_TENANT_AMOUNT: 0,
      WITHDRAWAL_ORDER: 0,
      COMMENTS: damage ? 'Dégradation reconnue par le locataire.' : null,
      CHANGED: 0,
      DETERIORATION: damage ? 1 : 0,
    });
  }
  if (chance.happens(0.5)) {
    const { line, unitPrice } = named(works.contractor, article);
    register.addReferenced('QN_VISIT_WORKS', {
      ...common,
      ID_PRICE_SCHEDULE_LINE: line,
      TYPE: 'W',
      TENANT_PART: null,
      TOTAL_AMOUNT: Number((unitPrice * common.QUANTITY).toFixed(2)),
      TENANT_AMOUNT: 0,
      OLD_TENANT_AMOUNT: 0,
      WITHDRAWAL_ORDER: chance.happens(0.3) ? 1 : 0,
      COMMENTS: 'À faire avant la prochaine entrée.',
      CHANGED: 0,
      DETERIORATION: 0,
    });
  }
}
