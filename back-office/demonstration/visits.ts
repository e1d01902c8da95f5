/*
 * Writes visits to the register, and for a condition report also its keys, meter readings, rooms,
 * works, documents and statement. addReport leads: it adds the visit and its estate row, works out
 * from the household which tenancy and which earlier visit count, then passes the resulting
 * inspection to the helpers. The household is shared state: its fittings are renewed and its last
 * visit replaced as reports are written. A home's appointments must therefore come in order of
 * time, with the same household object. A technical visit stops after its first two rows.
 */
import type { Appointment } from './agenda.ts';
import { earliest, latest, NO_DATE } from './Calendar.ts';
import { addDocuments } from './documents.ts';
import type { Home } from './estate.ts';
import { type FittedRoom, renew, renewReplaced } from './fittings.ts';
import { addPastWorks } from './history.ts';
import { type Inspection, recordRooms } from './inspection.ts';
import { keyRings, type Meter } from './metering.ts';
import { cents } from './money.ts';
import { observeHome } from './observations.ts';
import type Office from './Office.ts';
import { reference, type Row } from './Register.ts';
import type Register from './Register.ts';
import { isOfFormerTenant, type Tenancies } from './rental.ts';
import { addStatement } from './statements.ts';

export interface Household {
  home: Home;
  rooms: FittedRoom[];
  meters: Meter[];
  tenancies: Tenancies;
  /** The last visit at which an inspector has seen the whole home. */
  last?: Inspection;
}

/** Numbers of the rows that name a visit's status and kind. */
export interface VisitKinds {
  statuses: Record<string, number>;
  types: Record<string, number>;
}

interface Period {
  from: string;
  to: string;
}

/**
 * Base of the labels for visits without a number of their own. They stay below 5001, where the
 * showcase's numbers start, while fewer than 821 visits precede them.
 */
const FIRST_NUMBER = 4180;

/** Kinds of report, the earlier first, between which a transfer carries the observations. */
const carryingPairs = ['PO-O', 'PI-I', 'O-I', 'I-PO', 'I-O', 'I-V', 'V-V', 'PI-PI', 'PO-PO'];

const notes = [
  'Rendez-vous confirmé par téléphone.',
  'Appeler le locataire en arrivant.',
  'Stationnement difficile dans la rue.',
  'Le gardien a un double des clés.',
];

/**
 * The order matters: the first address is the one the office already knows when a plot has claims,
 * the rest are only drawn by chance.
 */
const newAddresses = [
  { number: '27', street: 'rue du Calvaire', postcode: '44000', town: 'Nantes' },
  { number: '5', street: 'place du Bouffay', postcode: '44000', town: 'Nantes' },
  { number: '112', street: 'route de Clisson', postcode: '44200', town: 'Nantes' },
  { number: '9', street: 'rue de la Gare', postcode: '44210', town: 'Pornic' },
  { number: '41', street: 'boulevard de Strasbourg', postcode: '35000', town: 'Rennes' },
];

export function addVisitKinds(register: Register): VisitKinds {
  // Adds a row per code and keeps the number that the register gives it, so that addVisit can go
  // from a code to its row.
  const numbered = (table: string, codes: string[]) =>
    Object.fromEntries(codes.map((code) => [code, register.add(table, { REFERENCE: code })]));
  return {
    statuses: numbered('QN_VISITS_STATUS', ['E', 'V', 'A', 'C']),
    types: numbered('QN_VISITS_TYPES', ['IE', 'IF', 'T']),
  };
}

export function addVisit(
  { register }: Office,
  kinds: VisitKinds,
  visit: {
    kind: 'IE' | 'IF' | 'T';
    inspector: number;
    estate: number;
    status: string;
    date: string;
    time: string;
    note: string | null;
    /**
     * Undefined is allowed outright because addReport passes the plot's number on even when there
     * is none.
     */
    number?: string | undefined;
  },
): number {
  // Counted before the row is added, and 0 while the table does not exist. The first visit gets
  // ORDER 1 and label 4180. Visits with their own number count too, so a fourth visit is 4183 even
  // if the third was 5001.
  const rank = register.tables['QN_VISITS']?.length ?? 0;
  return register.addReferenced('QN_VISITS', {
    TYPE: visit.kind,
    ID_COWORKER: visit.inspector,
    ID_ESTATE: visit.estate,
    STATUS: visit.status,
    VISIT_DATE: visit.date,
    VISIT_TIME: visit.time,
    LABEL: visit.number ?? String(FIRST_NUMBER + rank),
    COMMENT: visit.note,
    ORDER: rank + 1,
    ID_STATUS: kinds.statuses[visit.status] ?? null,
    ID_TYPE: kinds.types[visit.kind] ?? null,
  });
}

/**
 * Returns the number that keys and readings refer to. What is given in more comes last and so
 * replaces the defaults.
 */
export function addVisitEstate({ register }: Office, visit: number, estate: number, more: Row = {}): number {
  return register.addReferenced('QN_VISIT_ESTATES', {
    ID_VISIT: visit,
    ID_PATRIMOINE: estate,
    FINISHED: 0,
    LONGITUDE: null,
    LATITUDE: null,
    ID_VISIT_ESTATE_ORIGIN: null,
    ...more,
  });
}

/** Writes a condition report, as far as it has got. */
export function addReport(
  office: Office,
  kinds: VisitKinds,
  appointment: Appointment,
  household: Household,
): void {
  const { home, type, date, status, progress, plot } = appointment;
  const { rooms, meters, last } = household;
  const note = noteOn(office, appointment, meters);
  const kind = type === 'T' ? 'T' : 'IF';
  const visit = addVisit(office, kinds, {
    ...appointment,
    kind,
    estate: home.id,
    note,
    number: plot?.number,
  });
  // No report row, and household.last stays as it was, so a technical visit between two reports
  // does not break the transfer from one to the other.
  if (kind === 'T') {
    addVisitEstate(office, visit, home.id);
    return;
  }
  renewReplaced(rooms, date);
  const inspection = inspectionOf(appointment, household, addVisitEstate(office, visit, home.id));
  const { visitEstate, tenancy, arrival } = inspection;
  // True only for the tenant who follows the present one. The fittings are renewed once that
  // arrival has begun; a prepared one leaves them as they are, and either way this is settled
  // before recordRooms reads them.
  const movesIn = arrival && tenancy === household.tenancies.next;
  if (movesIn && progress !== 'prepared') rooms.flatMap((room) => room.fittings).forEach(renew);

  const period = meteredPeriod(office, inspection, household);
  addKeys(office, inspection, home);
  addReadings(office, inspection, meters, period);
  addPastWorks(office, visitEstate, date);
  observeHome(office, inspection, last);
  // What the discount is a percentage of: 10 percent on 250 charged takes off 25. A bare visit
  // records no rooms, so its discount is 0.
  const charged = plot?.bare ? 0 : recordRooms(office, inspection, rooms);
  // The report takes the visit's own number as its ID, which the statements then use as
  // ID_VISIT_IF.
  office.register.link('QN_VISITS_IF', {
    ID: visit,
    TYPE: type,
    ...reportDetails(office, inspection),
    COMMERCIAL_DISCOUNT: cents(((plot?.discount ?? 0) * charged) / 100),
    REFERENCE: reference('QN_VISITS_IF', visit),
  });
  if (status === 'V') addDocuments(office, visit, inspection);
  if (type === 'O') addStatement(office, { visit, home, meters, tenancy, countedFrom: period.from });
  if (progress === 'done') household.last = inspection;
}

function inspectionOf(
  appointment: Appointment,
  { tenancies, last }: Household,
  visitEstate: number,
): Inspection {
  const { type, date } = appointment;
  const { former, present, next } = tenancies;
  const arrival = ['I', 'PI'].includes(type);
  // The day the tenancy ends still belongs to the present tenant; the next one counts from the day
  // after. Without a next tenancy, the choice below falls back to the present one.
  const hasLeft = present.end !== NO_DATE && date > present.end;
  return {
    ...appointment,
    visitEstate,
    arrival,
    departure: ['O', 'PO', 'GO'].includes(type),
    follows: carryingPairs.includes(`${last?.type}-${type}`),
    tenancy: (isOfFormerTenant(appointment) && former) || (hasLeft && next) || present,
  };
}

function noteOn({ chance }: Office, { plot, date }: Appointment, meters: Meter[]): string | null {
  // A plot without a note may still draw one, three times in ten. With tellsIndexes the plot's own
  // note is not used.
  if (!plot?.tellsIndexes) return plot?.note ?? (chance.happens(0.3) ? chance.pick(notes) : null);
  const indexes = meters.map(({ label, indexOn }) => `${label.toLowerCase()} ${indexOn(date)}`);
  return `Index annoncés par le locataire, à vérifier : ${indexes.join(', ')}.`;
}

function reportDetails({ chance, references }: Office, inspection: Inspection) {
  const { type, progress, tenancy, departure, follows, plot } = inspection;
  const { tenant, leaver = tenant, agreement } = tenancy;
  const done = progress === 'done' ? 1 : 0;
  // A finished departure always has an address, an unfinished one about half the time.
  const address = departure && (done || chance.happens(0.5)) ? chance.pick(newAddresses) : undefined;
  // The office mostly hears of it from the visit itself.
  const expected = plot?.claims ? newAddresses[0] : undefined;
  // A prepared visit that takes over from an earlier one shows an address only if the plot has
  // claims, as 5019 does with its 3; otherwise the drawn address is dropped.
  const future = follows && progress === 'prepared' ? expected : address;
  return {
    ID_CONTRAT: agreement,
    ID_LEAVING_REASON: departure ? chance.pick(references.leavingReasons) : null,
    KEYS_FINISHED: done,
    METERS_FINISHED: done,
    WORKS_FINISHED: done,
    TRANSFER_FINISHED: progress === 'prepared' ? 0 : 1,
    NEW_TENANT_ADDRESS_FINISHED: future ? done : 0,
    NEW_TENANT_ADDRESS1: future?.street ?? null,
    NEW_TENANT_ADDRESS2: null,
    NEW_TENANT_ZIP_CODE: future?.postcode ?? null,
    NEW_TENANT_CITY: future?.town ?? null,
    NEW_TENANT_EMAIL: tenant.email,
    // As the tenant's form takes them: digits only.
    NEW_TENANT_PHONE: tenant.phone?.replaceAll(' ', '') ?? null,
    NEW_TENANT_PHONE_MOBILE: tenant.mobile.replaceAll(' ', ''),
    NEW_TENANT_PHONE_WORK: null,
    NEW_TENANT_ADDRESS_NUMBER: future?.number ?? null,
    LOCALITY: null,
    HOST: null,
    FIRST_NAME: leaver.firstName,
    LAST_NAME: leaver.lastName,
    ESTATE_SINISTER_QUANTITY: plot?.claims ?? chance.pick([0, 0, 0, 1, 2]),
    TENANT_SINISTER_QUANTITY: chance.pick([0, 0, 0, 0, 1]),
    EMAIL_VALIDATED: done,
    NEW_TENANT_SMS_ALLOWED: 1,
    NEW_TENANT_EMAIL_ALLOWED: chance.pick([0, 1, 1]),
    NEW_TENANT_HOUSE_LOCATION: null,
    FAVORABLE_TRANSFER: type === 'MI' ? done : 0,
    TENANT_REPRESENTATIVE_LAST_NAME: plot?.representative?.lastName ?? null,
    TENANT_REPRESENTATIVE_FIRST_NAME: plot?.representative?.firstName ?? null,
    INSURANCE_CERTIFICATE: type === 'I' ? done : 0,
  };
}

/** Keys are handed over at arrival and counted at departure, when one is sometimes missing. */
function addKeys({ register, chance }: Office, inspection: Inspection, home: Home): void {
  const { visitEstate, progress, arrival, plot } = inspection;
  for (const { key, code, count } of keyRings(home)) {
    // A visit with a plot loses only the key it names, never one by chance. Without a plot, a
    // single key is never lost.
    const lost = (plot ? plot.lostKey === code : count > 1 && chance.happens(0.12)) ? 1 : 0;
    // Of three keys with one lost, 2 come back and the comment is written. Arrivals and unfinished
    // visits show 0, hence no comment.
    const returned = progress === 'done' && !arrival ? count - lost : 0;
    register.addReferenced('QN_VISIT_KEYS', {
      ID_KEY: key,
      ID_VISIT_ESTATE: visitEstate,
      GIVEN_QUANTITY: count,
      RETURNED_QUANTITY: returned,
      COMMENTS: returned > 0 && lost > 0 ? 'Une clé perdue, déclarée par le locataire.' : null,
    });
  }
}

/**
 * The days of a report's two indexes. It counts from the move-in when it takes that over, else from the office's
 * last round; in an empty home nothing is used.
 */
function meteredPeriod({ calendar }: Office, inspection: Inspection, { tenancies, last }: Household): Period {
  const { date, tenancy, arrival } = inspection;
  if (arrival) {
    // The next tenant's index is that of the day the present one leaves, or of today if that day
    // is still to come.
    const day = tenancy === tenancies.next ? earliest(tenancies.present.end, calendar.today) : date;
    return { from: day, to: day };
  }
  return { from: last?.type === 'I' ? last.date : latest(calendar.priceChange(), tenancy.movedIn), to: date };
}

function addReadings(
  { register }: Office,
  { visitEstate, progress, plot }: Inspection,
  meters: Meter[],
  { from, to }: Period,
): void {
  for (const meter of meters) {
    // The earlier index is written in any case; the current one stays null until the visit is
    // done, and for a meter the plot calls unread, such as the hot water of 5001.
    const isRead = progress === 'done' && meter.label !== plot?.unread;
    register.addReferenced('QN_VISIT_METERS', {
      ID_VISIT_ESTATE: visitEstate,
      ID_METER: meter.id,
      ID_METER_TYPE: meter.type,
      ID_METER_LOCATION: meter.location,
      PREV_VALUE: meter.indexOn(from),
      CURRENT_VALUE: isRead ? meter.indexOn(to) : null,
      DIAL_DIGITS: 6,
      NUMBER: meter.number,
    });
  }
}
