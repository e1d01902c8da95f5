import type { Appointment } from './agenda.ts';
import type { Home } from './estate.ts';
import type { FittedRoom } from './fittings.ts';
import { addComment, recordRooms } from './inspection.ts';
import { keyRings, type Meter } from './metering.ts';
import type Office from './Office.ts';
import { addCharges, addDocuments, addPastWorks } from './papers.ts';
import { reference } from './Register.ts';
import type { Tenancies, Tenancy } from './rental.ts';

export interface Household {
  home: Home;
  rooms: FittedRoom[];
  meters: Meter[];
  tenancies: Tenancies;
  /** True once an inspector has seen the whole home: later visits take over what that one found. */
  inspected: boolean;
}

/** Numbers of the rows that name a visit's status and kind. */
export interface VisitKinds {
  statuses: Record<string, number>;
  types: Record<string, number>;
}

const FIRST_NUMBER = 4180;

const notes = [
  null,
  null,
  null,
  'Rendez-vous confirmé par téléphone.',
  'Interphone en panne : appeler le locataire en arrivant.',
  'Chien dans le logement, prévenir avant de monter.',
  'Le locataire sera représenté par sa fille.',
];

const newAddresses = [
  { number: '27', street: 'rue du Calvaire', postcode: '44000', town: 'Nantes' },
  { number: '5', street: 'place du Bouffay', postcode: '44000', town: 'Nantes' },
  { number: '112', street: 'route de Clisson', postcode: '44200', town: 'Nantes' },
  { number: '9', street: 'rue de la Gare', postcode: '44210', town: 'Pornic' },
  { number: '41', street: 'boulevard de Strasbourg', postcode: '35000', town: 'Rennes' },
];

export function addVisitKinds({ register }: Office): VisitKinds {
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
  },
): number {
  const rank = register.tables['QN_VISITS']?.length ?? 0;
  return register.addReferenced('QN_VISITS', {
    TYPE: visit.kind,
    ID_COWORKER: visit.inspector,
    ID_ESTATE: visit.estate,
    STATUS: visit.status,
    VISIT_DATE: visit.date,
    VISIT_TIME: visit.time,
    LABEL: String(FIRST_NUMBER + rank),
    COMMENT: visit.note,
    ORDER: rank + 1,
    ID_STATUS: kinds.statuses[visit.status] ?? null,
    ID_TYPE: kinds.types[visit.kind] ?? null,
  });
}

/** Writes a condition report, as far as it has got. */
export function addReport(
  office: Office,
  kinds: VisitKinds,
  appointment: Appointment,
  household: Household,
): void {
  const { register, chance } = office;
  const { home, inspector, type, date, time, status, progress } = appointment;
  const arrival = ['I', 'PI'].includes(type);
  const departure = ['O', 'PO', 'GO'].includes(type);
  const { present, next } = household.tenancies;
  const tenancy = next && (arrival || date > next.movedIn) ? next : present;
  const note = chance.pick(notes);
  const visit = addVisit(office, kinds, { kind: 'IF', inspector, estate: home.id, status, date, time, note });
  register.link('QN_VISITS_IF', {
    ID: visit,
    TYPE: type,
    ...reportDetails(office, appointment, tenancy, departure),
    REFERENCE: reference('QN_VISITS_IF', visit),
  });
  const visitEstate = register.addReferenced('QN_VISIT_ESTATES', {
    ID_VISIT: visit,
    ID_PATRIMOINE: home.id,
    FINISHED: 0,
    LONGITUDE: null,
    LATITUDE: null,
    ID_VISIT_ESTATE_ORIGIN: null,
  });

  addKeys(office, appointment, visitEstate, arrival);
  addReadings(office, appointment, visitEstate, household.meters);
  addPastWorks(office, visitEstate);
  if (progress !== 'prepared' || !household.inspected) {
    const follows = household.inspected;
    recordRooms(
      office,
      { visitEstate, date, progress, arrival, departure, follows, tenancy },
      household.rooms,
    );
  }
  if (progress === 'done') {
    household.inspected = true;
    const comment = arrival
      ? 'Logement propre et prêt à être habité.'
      : 'Logement propre et vide de tout meuble.';
    addComment(register, { home: visitEstate, comment, type: 'N' });
  }
  if (status === 'V') addDocuments(office, visit, departure);
  if (type === 'O') addCharges(office, visit, date, home, tenancy.debt);
}

function reportDetails(
  { chance, references }: Office,
  appointment: Appointment,
  tenancy: Tenancy,
  departure: boolean,
) {
  const { progress } = appointment;
  const { tenant, agreement } = tenancy;
  const done = progress === 'done' ? 1 : 0;
  const future = departure && (done || chance.happens(0.5)) ? chance.pick(newAddresses) : undefined;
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
    NEW_TENANT_PHONE: tenant.phone,
    NEW_TENANT_PHONE_MOBILE: tenant.mobile,
    NEW_TENANT_PHONE_WORK: null,
    NEW_TENANT_ADDRESS_NUMBER: future?.number ?? null,
    LOCALITY: null,
    HOST: null,
    FIRST_NAME: tenant.firstName,
    LAST_NAME: tenant.lastName,
    ESTATE_SINISTER_QUANTITY: chance.pick([0, 0, 0, 1, 2]),
    TENANT_SINISTER_QUANTITY: chance.pick([0, 0, 0, 0, 1]),
    EMAIL_VALIDATED: done,
    NEW_TENANT_SMS_ALLOWED: 1,
    NEW_TENANT_EMAIL_ALLOWED: chance.pick([0, 1, 1]),
    NEW_TENANT_HOUSE_LOCATION: null,
    FAVORABLE_TRANSFER: appointment.type === 'MI' ? done : 0,
    COMMERCIAL_DISCOUNT: 0,
    TENANT_REPRESENTATIVE_LAST_NAME: null,
    TENANT_REPRESENTATIVE_FIRST_NAME: null,
    INSURANCE_CERTIFICATE: appointment.type === 'I' ? done : 0,
  };
}

/** Keys are handed over at arrival and counted at departure, when one is sometimes missing. */
function addKeys(
  { register, chance }: Office,
  { home, progress }: Appointment,
  visitEstate: number,
  arrival: boolean,
): void {
  for (const { key, count } of keyRings(home)) {
    const lost = count > 1 && chance.happens(0.12) ? 1 : 0;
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

function addReadings(
  { register, chance }: Office,
  { progress }: Appointment,
  visitEstate: number,
  meters: Meter[],
): void {
  for (const meter of meters) {
    const before = meter.index;
    if (progress === 'done') meter.index += chance.whole(0, 4) * meter.monthly;
    register.addReferenced('QN_VISIT_METERS', {
      ID_VISIT_ESTATE: visitEstate,
      ID_METER: meter.id,
      ID_METER_TYPE: meter.type,
      ID_METER_LOCATION: meter.location,
      PREV_VALUE: before,
      CURRENT_VALUE: progress === 'done' ? meter.index : null,
      DIAL_DIGITS: 6,
      NUMBER: meter.number,
    });
  }
}
