import type { Progress } from './agenda.ts';
import { addPicture } from './pictures.ts';
import type { FittedRoom, Fitting } from './fittings.ts';
import { named } from './lookup.ts';
import type Office from './Office.ts';
import { photoOf } from './photos.ts';
import type { Row } from './Register.ts';
import type Register from './Register.ts';
import type { Tenancy } from './rental.ts';
import { onComponents } from './texts.ts';
import { tenantShare } from './wear.ts';
import { repairOf } from './works.ts';

interface Inspection {
  visitEstate: number;
  date: string;
  progress: Progress;
  /** The tenant moves in: the report starts from a blank page. */
  arrival: boolean;
  /** The tenant leaves, and answers for what has suffered. */
  departure: boolean;
  /** An earlier visit has already noted what is damaged. */
  follows: boolean;
  tenancy: Tenancy;
}

/** From this rank on, a state calls for an observation and a repair. */
const DAMAGED = 3;

/** Trades whose components are counted in square metres. */
const surfaces = ['SOL', 'MUR', 'PLF'];

const slightFlaws = [
  "Légères traces d'usage.",
  'Petits impacts, sans gravité.',
  'Reprise de peinture visible.',
];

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
  const recorded = fittings.map((fitting) => ({
    fitting,
    component: office.register.addReferenced('QN_VISIT_ROOM_COMPONENTS', {
      ID_VISIT_ROOM: visitRoom,
      ID_COMPONENT: fitting.component,
      ID_LOCALIZATION: fitting.place,
      ...statesOf(office, inspection, [fitting], seen),
      ID_ESTATE_ROOM_COMPONENT: fitting.id,
      QUANTITY: fitting.quantity,
      COMMISSIONING_DATE: fitting.installed,
      DECOMMISSIONING_DATE: '0000-00-00',
      REFERENCE_ESTATE_COMPONENT: fitting.reference,
    }),
  }));
  if (seen && inspection.arrival && office.chance.happens(0.15)) {
    addComment(office.register, { trade: visitTrade, comment: office.chance.pick(slightFlaws), type: 'N' });
  }
  const damaged = recorded.filter(({ fitting }) => seen && hasSuffered(fitting));
  damaged.forEach(({ fitting, component }, rank) => {
    // What covers a whole surface is noted once, on its trade; single things on themselves.
    const onSurface = surfaces.includes(trade);
    if (!onSurface || rank === 0) {
      observe(office, inspection, fitting, onSurface ? { trade: visitTrade } : { component });
    }
    orderRepair(office, inspection, fitting, component);
  });
}

/** True of what the present tenant has worn or broken. */
function hasSuffered({ entry, now }: Fitting): boolean {
  return now >= DAMAGED && now > entry;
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

/** The same damage is described in the same words at each visit, first as a new observation, then as an old one. */
function observe(
  { register, chance }: Office,
  { date, follows }: Inspection,
  { id: fitting, code }: Fitting,
  place: { trade?: number; component?: number },
): void {
  const texts = named(onComponents, code);
  const rank = fitting % texts.length;
  const comment = texts[rank] ?? '';
  if (follows) addComment(register, { ...place, comment, type: 'O' });
  if (follows && chance.happens(0.4)) return;
  const id = addComment(register, { ...place, comment, type: 'N' });
  const svg = rank === 0 ? photoOf(code) : undefined;
  if (svg) addPicture(register, { name: `observation-${id}.svg`, svg, table: 'QN_VISIT_COMMENTS', id, date });
}

export function addComment(
  register: Register,
  observation: { home?: number; trade?: number; component?: number; comment: string; type: 'N' | 'O' },
): number {
  return register.addReferenced('QN_VISIT_COMMENTS', {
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
  if (!article) return;
  const common = {
    ID_VISIT_ROOM: null,
    ID_VISIT_ROOM_BUILDING_TRADE: null,
    ID_VISIT_ROOM_COMPONENT: visitComponent,
    QUANTITY: surfaces.includes(fitting.trade) ? fitting.quantity : 1,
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
