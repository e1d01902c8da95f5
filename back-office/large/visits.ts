/*
 * Writes an inspector's calendar: for each chosen home a validated visit and an open one to come.
 * addVisits picks the tenancy and the dates, and addVisit writes the visit with its details and
 * gives back the number of its estate row, on which the inspection, the keys and the meters then
 * hang. The earlier visit is written first and filled; the following one gets only the readings
 * that addMeters leaves for it.
 */
import { dayAfter } from './days.ts';
import type Inspection from './Inspection.ts';
import type Rows from './Rows.ts';
import { inTurn, reference } from './Rows.ts';
import type { Tenancy } from './tenancies.ts';

interface Appointment {
  type: 'I' | 'PO' | 'O';
  date: string;
  time: string;
  isValidated: boolean;
}

export const VISITED_HOMES = 50;
const LARGE_HOME = { rooms: 30, componentsInRoom: 20 };
const CROWDED_HOME = { rooms: 5, componentsInRoom: 40 };
const USUAL_HOME = { rooms: 7, componentsInRoom: 10 };
const TIMES = ['08:00', '10:00', '11:30', '14:00', '16:00'];
const KINDS_OF_KEY = 4;

/**
 * Gives an inspector two visits in each of fifty homes, all over the estate: one that is validated, and a move-out,
 * from today on, into which nothing has been transferred yet. The first is a visit before departure or the move-in,
 * in turn. The large home comes first, then one with crowded rooms.
 */
export function addVisits(
  rows: Rows,
  today: Date,
  inspector: number,
  tenancies: Tenancy[],
  inspection: Inspection,
): void {
  // Spreads the picks over the whole list: 14000 tenancies give a stride of 280, and the last pick
  // is at index 13720. Below fifty tenancies the stride is 0, and each rank takes the first one.
  const stride = Math.floor(tenancies.length / VISITED_HOMES);
  for (let rank = 0; rank < VISITED_HOMES; rank++) {
    const tenancy = inTurn(tenancies, rank * stride);
    const day = Math.floor(rank / TIMES.length);
    const time = inTurn(TIMES, rank);
    const isDeparture = rank % 2 === 0;
    // Five visits fill a day, so the fifty ranks span ten days. Rank 12 is on day 2: its visit
    // before departure was twelve days ago and its move-out is in two days, both at 11:30.
    const date = isDeparture ? dayAfter(today, day - 14) : tenancy.movedIn;
    const type = isDeparture ? 'PO' : 'I';
    const earlier = addVisit(rows, inspector, tenancy, { type, date, time, isValidated: true });
    const following = addVisit(rows, inspector, tenancy, {
      type: 'O',
      date: dayAfter(today, day),
      time,
      isValidated: false,
    });
    // Beyond rank 1 the list gives undefined, so the other homes have the usual size.
    const size = [LARGE_HOME, CROWDED_HOME][rank] ?? USUAL_HOME;
    inspection.record({ ...size, home: tenancy.home.id, visitEstate: earlier, date, isDeparture });
    addKeys(rows, earlier);
    addMeters(rows, earlier, following);
  }
}

/** Gives the number of the visited home. */
function addVisit(
  rows: Rows,
  inspector: number,
  { home, agreement }: Tenancy,
  appointment: Appointment,
): number {
  const { type, date, time, isValidated } = appointment;
  const status = isValidated ? 'V' : 'E';
  const order = rows.count('QN_VISITS') + 1;
  const visit = rows.add('QN_VISITS', {
    TYPE: 'IF',
    ID_COWORKER: inspector,
    ID_ESTATE: home.id,
    STATUS: status,
    VISIT_DATE: date,
    VISIT_TIME: time,
    LABEL: String(7000 + order),
    ORDER: order,
    ID_STATUS: rows.first('QN_VISITS_STATUS', { REFERENCE: status }).ID,
    ID_TYPE: rows.first('QN_VISITS_TYPES', { REFERENCE: 'IF' }).ID,
  });
  const done = Number(isValidated);
  // Shares the number of the visit that it details. Only for type PO does the spread add an
  // address, and it stands after the 0 so as to replace it.
  rows.link('QN_VISITS_IF', {
    ID: visit,
    TYPE: type,
    ID_CONTRAT: agreement,
    ID_LEAVING_REASON: type === 'I' ? null : inTurn(rows.all('QN_LEAVING_REASONS'), agreement).ID,
    KEYS_FINISHED: done,
    METERS_FINISHED: done,
    WORKS_FINISHED: done,
    TRANSFER_FINISHED: done,
    NEW_TENANT_ADDRESS_FINISHED: 0,
    ...(type === 'PO' && {
      NEW_TENANT_ADDRESS_FINISHED: done,
      NEW_TENANT_ADDRESS_NUMBER: '27',
      NEW_TENANT_ADDRESS1: 'rue du Calvaire',
      NEW_TENANT_ZIP_CODE: '44000',
      NEW_TENANT_CITY: 'Nantes',
    }),
    COMMERCIAL_DISCOUNT: 0,
    REFERENCE: reference('QN_VISITS_IF', visit),
  });
  return rows.add('QN_VISIT_ESTATES', { ID_VISIT: visit, ID_PATRIMOINE: home.id, FINISHED: 0 });
}

function addKeys(rows: Rows, visitEstate: number): void {
  for (const { ID: key } of rows.all('QN_KEYS').slice(0, KINDS_OF_KEY)) {
    rows.add('QN_VISIT_KEYS', {
      ID_KEY: key,
      ID_VISIT_ESTATE: visitEstate,
      GIVEN_QUANTITY: 2,
      RETURNED_QUANTITY: 0,
    });
  }
}

/** A transfer adds only suppliers' meters: the office puts the landlord's own into the following visit itself. */
function addMeters(rows: Rows, earlier: number, following: number): void {
  const landlords = rows.first('QN_METER_TYPE_NATURES', { CODE: 'O' }).ID;
  const location = rows.first('QN_METER_LOCATIONS').ID;
  for (const type of rows.all('QN_METER_TYPES')) {
    // The count is taken before the meter is added, so each meter gets a number of its own.
    const number = `${type['CODE']}${500_000 + rows.count('QN_METERS')}`;
    const meter = { ID_METER_TYPE: type.ID, ID_METER_LOCATION: location, NUMBER: number };
    const reading = { ...meter, ID_METER: rows.add('QN_METERS', meter), DIAL_DIGITS: 6, PREV_VALUE: 400 };
    rows.add('QN_VISIT_METERS', { ...reading, ID_VISIT_ESTATE: earlier, CURRENT_VALUE: 430 });
    // Both visits name the same meter, but the following one has no current value: it is still to
    // be read.
    if (type['ID_METER_TYPE_NATURE'] !== landlords) continue;
    rows.add('QN_VISIT_METERS', { ...reading, ID_VISIT_ESTATE: following });
  }
}
