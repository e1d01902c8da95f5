import type { Appointment } from './agenda.ts';
import { NO_DATE } from './Calendar.ts';
import { DAMAGED, type FittedRoom, type Fitting } from './fittings.ts';
import { named } from './lookup.ts';
import { observeFitting, observeRoom, observeSlightFlaw } from './observations.ts';
import type Office from './Office.ts';
import type { Row } from './Register.ts';
import type { Tenancy } from './rental.ts';
import { placeOrders, repair } from './repairs.ts';
import type { Order } from './showcase.ts';

export interface Inspection extends Appointment {
  visitEstate: number;
  /** The tenant moves in: the report starts from a blank page. */
  arrival: boolean;
  /** The tenant leaves, and answers for what has suffered. */
  departure: boolean;
  /** It takes over the observations of an earlier visit. */
  follows: boolean;
  tenancy: Tenancy;
}

/** A room of a visit while it is written. */
interface Stop {
  visitRoom: number;
  /** The inspector has been there. */
  seen: boolean;
  orders: Order[];
}

/** Trades whose components are counted in square metres. */
const surfaces = ['SOL', 'MUR', 'PLF'];

/** Writes the rooms of a visit, with what was found in those already seen. Gives what the tenant pays for it. */
export function recordRooms(office: Office, inspection: Inspection, rooms: FittedRoom[]): number {
  const { progress, plot } = inspection;
  const tradeOf = (fitting: Fitting) => (plot?.subTrades ? fitting.ownTrade : fitting.trade);
  let charged = 0;
  rooms.forEach((room, rank) => {
    const seen = progress === 'done' || (progress === 'half' && rank < rooms.length / 2);
    const visitRoom = addVisitRoom(
      office,
      inspection.visitEstate,
      room,
      statesOf(office, inspection, room.fittings, seen),
    );
    const orders = plot?.orders?.filter((order) => order.room === room.code) ?? [];
    const place = { ID_VISIT_ROOM: visitRoom };
    if (seen) observeRoom(office, inspection, room, place);
    charged += placeOrders(
      office,
      orders.filter((order) => !order.trade),
      place,
    );
    for (const trade of new Set(room.fittings.map(tradeOf))) {
      const fittings = room.fittings.filter((fitting) => tradeOf(fitting) === trade);
      charged += recordTrade(office, inspection, { visitRoom, seen, orders }, trade, fittings);
    }
  });
  return charged;
}

export function addVisitRoom(
  { register }: Office,
  visitEstate: number,
  room: FittedRoom,
  states: Row,
): number {
  return register.addReferenced('QN_VISIT_ROOMS', {
    ID_VISIT_ESTATE: visitEstate,
    ID_ROOM: room.kind,
    ...states,
    FLOOR_AREA: room.area,
    LIVING_AREA: room.area,
    HEIGHT: 2.5,
    COMMENT: null,
    COMMISSIONING_DATE: room.installed,
    DECOMMISSIONING_DATE: NO_DATE,
    ID_VISIT_ROOM_ORIGIN: null,
    ROOM_LOCATION: null,
  });
}

export function addVisitTrade(
  { register, catalogue }: Office,
  visitRoom: number,
  trade: string,
  states: Row,
): number {
  return register.addReferenced('QN_VISIT_ROOM_BUILDING_TRADES', {
    ID_VISIT_ROOM: visitRoom,
    ID_BUILDING_TRADE: named(catalogue.trades, trade).id,
    ...states,
  });
}

export function addVisitComponent(
  { register }: Office,
  visitRoom: number,
  fitting: Fitting,
  states: Row,
): number {
  return register.addReferenced('QN_VISIT_ROOM_COMPONENTS', {
    ID_VISIT_ROOM: visitRoom,
    ID_COMPONENT: fitting.component,
    ID_LOCALIZATION: fitting.place,
    ...states,
    ID_ESTATE_ROOM_COMPONENT: fitting.id,
    QUANTITY: fitting.quantity,
    COMMISSIONING_DATE: fitting.installed,
    DECOMMISSIONING_DATE: NO_DATE,
    REFERENCE_ESTATE_COMPONENT: fitting.reference,
  });
}

function recordTrade(
  office: Office,
  inspection: Inspection,
  { visitRoom, seen, orders }: Stop,
  trade: string,
  fittings: Fitting[],
): number {
  const { arrival, follows, progress } = inspection;
  // What the transfer has brought also stands in the rooms that the inspector has yet to see.
  const isKnown = seen || (follows && progress === 'half');
  const states = (of: Fitting[]) => statesOf(office, inspection, of, seen);
  const onTrade = { ID_VISIT_ROOM_BUILDING_TRADE: addVisitTrade(office, visitRoom, trade, states(fittings)) };
  const isSurface = surfaces.includes(trade);
  const noted = fittings.filter(
    (fitting) => isKnown && (arrival ? fitting.mark === 'flaw' : hasSuffered(fitting)),
  );
  let charged = placeOrders(
    office,
    orders.filter((order) => order.trade === trade),
    onTrade,
  );

  for (const fitting of fittings) {
    const onComponent = {
      ID_VISIT_ROOM_COMPONENT: addVisitComponent(office, visitRoom, fitting, states([fitting])),
    };
    if (!noted.includes(fitting)) continue;
    // What covers a whole surface is noted once, on its trade; single things on themselves.
    if (!isSurface) observeFitting(office, inspection, fitting, onComponent, seen);
    else if (fitting === noted[0]) observeFitting(office, inspection, fitting, onTrade, seen);
    if (!arrival)
      charged += repair(office, inspection, fitting, isSurface ? fitting.quantity : 1, onComponent);
  }
  if (seen && arrival && isSurface && noted.length === 0 && office.chance.happens(0.15)) {
    observeSlightFlaw(office, onTrade);
  }
  return charged;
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
    ID_GENERAL_STATE: seen ? mean(arrival ? 'entry' : 'now') : null,
    ID_PREV_GENERAL_STATE: arrival ? null : mean('entry'),
    FINISHED: seen ? 1 : 0,
  };
}
