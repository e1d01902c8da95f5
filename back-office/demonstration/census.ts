import { NO_DATE } from './Calendar.ts';
import { addEstatePhoto } from './files.ts';
import { type FittedRoom, fitRooms } from './fittings.ts';
import { addVisitComponent, addVisitRoom, addVisitTrade } from './inspection.ts';
import { named } from './lookup.ts';
import type Office from './Office.ts';
import { reference, type Row } from './Register.ts';
import type Register from './Register.ts';
import { PAUL, SOLENE } from './staff.ts';
import { visitNumbers } from './visitNumbers.ts';
import { addVisit, addVisitEstate, type Household, type VisitKinds } from './visits.ts';

/** Common areas, by the level of the estate that they belong to. */
const commonAreas: Record<string, string> = { P: 'ESV', B: 'VEL', A: 'HAL ESC', E: 'PAL' };

/** The photos that the office has, by the level and the code of the estate. */
const photos: Record<string, string> = { 'P SA': 'residence', 'A 1': 'batiment-a', 'A 2': 'batiment-b' };

/** The surveyor has finished so many homes and is in the next; the others are empty, to be filled from a model. */
const HOMES_DONE = 2;

/** Numbers of a smoke detector, a water heater and an entry phone. */
const equipments = [1, 2, 5];

/**
 * A census of one whole programme, under way today, and a technical visit in it. Their homes have no condition reports.
 */
export function addCensus(office: Office, kinds: VisitKinds, households: Household[]): void {
  const { register, calendar } = office;
  const home = households[0]?.home;
  const [programme] = register.where('QN_PATRIMOINES', { TYPE: 'P', CODE: home?.programme ?? null });
  if (!programme || !home) throw new Error('The census has no programme.');

  const byAll = register.add('QN_VISIT_IE_TYPES', { CODE: 'ALL' });
  register.add('QN_VISIT_IE_TYPES', { CODE: 'PC' });
  const visit = addVisit(office, kinds, {
    kind: 'IE',
    inspector: SOLENE,
    estate: Number(programme['ID']),
    status: 'E',
    date: calendar.today,
    time: '09:00',
    note: 'Recensement des logements et des parties communes. Passe à retirer chez le gardien.',
    number: visitNumbers.census,
  });
  register.link('QN_VISITS_IE', {
    ID: visit,
    ID_VISIT_IE_TYPE: byAll,
    NUMBER: 1,
    REFERENCE: reference('QN_VISITS_IE', visit),
  });

  let homesMet = 0;
  for (const node of [programme, ...below(register, programme)]) {
    const household = households.find(({ home: { id } }) => id === node['ID']);
    if (household) surveyHome(office, visit, household, homesMet++);
    else surveyCommonAreas(office, visit, node, homesMet <= HOMES_DONE);
  }

  const technical = { kind: 'T', inspector: PAUL, estate: home.id, status: 'E', note: null } as const;
  const inspection = addVisit(office, kinds, { ...technical, date: calendar.workingDay(5), time: '15:00' });
  addVisitEstate(office, inspection, home.id);
}

function below(register: Register, parent: Row): Row[] {
  const children = register.where('QN_PATRIMOINES', { PARENT_ID: parent['ID'] ?? null });
  return children.flatMap((child) => [child, ...below(register, child)]);
}

function surveyCommonAreas(office: Office, visit: number, node: Row, seen: boolean): void {
  const { register, calendar } = office;
  const estate = { id: Number(node['ID']), commissioned: String(node['DATEMES']) };
  const [address] = register.where('QNR_ADRESSES', { ID: node['ADRESSE'] ?? null });
  const visitEstate = addVisitEstate(office, visit, estate.id, {
    LATITUDE: address?.['LATITUDE_GPS'] ?? null,
    LONGITUDE: address?.['LONGITUDE_GPS'] ?? null,
  });
  const photo = photos[`${node['TYPE']} ${node['CODE']}`];
  if (photo) addEstatePhoto(register, photo, estate.id, calendar.yearsAgo(1));
  const layout = commonAreas[String(node['TYPE'])];
  for (const room of layout ? fitRooms(office, estate, layout, {}, calendar.today) : []) {
    surveyRoom(office, visitEstate, room, seen);
  }
}

function surveyHome(office: Office, visit: number, { home, rooms }: Household, rank: number): void {
  const done = rank < HOMES_DONE;
  const visitEstate = addVisitEstate(office, visit, home.id, { FINISHED: done ? 1 : 0 });
  if (rank > HOMES_DONE) return;
  rooms.forEach((room, place) => surveyRoom(office, visitEstate, room, done || place < rooms.length / 2));
  for (const equipment of equipments) {
    office.register.addReferenced('QN_VISIT_EQUIPMENTS', {
      ID_VISIT_ESTATE: visitEstate,
      ID_EQUIPMENT: equipment,
      QUANTITY: 1,
      COMMISSIONING_DATE: home.commissioned,
      DECOMMISSIONING_DATE: NO_DATE,
    });
  }
}

/** A census counts and measures, and judges nothing. It finds a component under its own trade, be it a sub-trade. */
function surveyRoom(office: Office, visitEstate: number, room: FittedRoom, seen: boolean): void {
  const { register, references } = office;
  const states = { ID_GENERAL_STATE: null, ID_PREV_GENERAL_STATE: null, FINISHED: seen ? 1 : 0 };
  const visitRoom = addVisitRoom(office, visitEstate, room, states);
  for (const trade of new Set(room.fittings.map((fitting) => fitting.ownTrade))) {
    addVisitTrade(office, visitRoom, trade, states);
  }
  for (const fitting of room.fittings) addVisitComponent(office, visitRoom, fitting, states);
  if (!seen) return;
  register.addReferenced('QN_VISIT_ROOM_METERS', {
    ID_VISIT_ROOM: visitRoom,
    ID_LOCALIZATION: named(references.places, 'SOL'),
    ID_MEASUREMENT_UNIT: named(references.units, 'm²'),
    QUANTITY: room.area,
  });
}
