import type { Home } from './estate.ts';
import { named } from './lookup.ts';
import type Office from './Office.ts';
import { reference, type Row } from './Register.ts';
import { addVisit, type VisitKinds } from './visits.ts';

const commonRooms: Record<string, string[]> = { A: ['HAL', 'ESC'], B: ['VEL'] };
const homeRooms = ['ENT', 'SEJ', 'CUI', 'CH1', 'SDE'];

/**
 * A census of one whole programme, and a technical visit in it. Their homes have no condition reports, and
 * somebody of the office makes them: a report must never take over the rows of another kind of visit.
 */
export function addCensus(office: Office, kinds: VisitKinds, surveyor: number, homes: Home[]): void {
  const { register, calendar } = office;
  const estates = register.tables['QN_PATRIMOINES'] ?? [];
  const programme = estates.find(
    (estate) => estate['TYPE'] === 'P' && estate['CODE'] === homes[0]?.programme,
  );
  const home = homes[0];
  if (!programme || !home) return;

  const byAll = register.add('QN_VISIT_IE_TYPES', { CODE: 'ALL' });
  register.add('QN_VISIT_IE_TYPES', { CODE: 'PC' });
  const common = { inspector: surveyor, status: 'E', note: null };
  const date = calendar.workingDays(1)[1] ?? calendar.today;
  const estate = Number(programme['ID']);
  const visit = addVisit(office, kinds, { ...common, kind: 'IE', estate, date, time: '09:00' });
  register.link('QN_VISITS_IE', {
    ID: visit,
    ID_VISIT_IE_TYPE: byAll,
    NUMBER: 1,
    REFERENCE: reference('QN_VISITS_IE', visit),
  });
  for (const node of [programme, ...below(estates, programme)]) surveyNode(office, visit, node);

  const technical = { ...common, kind: 'T', estate: home.id, date, time: '15:00' } as const;
  addVisitEstate(office, addVisit(office, kinds, technical), home.id);
}

function below(estates: Row[], parent: Row): Row[] {
  const children = estates.filter((estate) => estate['PARENT_ID'] === parent['ID']);
  return children.flatMap((child) => [child, ...below(estates, child)]);
}

function surveyNode(office: Office, visit: number, node: Row): void {
  const { register, catalogue, references, calendar } = office;
  const level = String(node['TYPE']);
  const visitEstate = addVisitEstate(office, visit, Number(node['ID']));
  const inService = { COMMISSIONING_DATE: node['DATEMES'] ?? null, DECOMMISSIONING_DATE: '0000-00-00' };
  for (const code of level === 'L' ? homeRooms : (commonRooms[level] ?? [])) {
    const visitRoom = register.addReferenced('QN_VISIT_ROOMS', {
      ID_VISIT_ESTATE: visitEstate,
      ID_ROOM: named(catalogue.rooms, code),
      ID_GENERAL_STATE: null,
      ID_PREV_GENERAL_STATE: references.states[1] ?? null,
      FINISHED: 0,
      FLOOR_AREA: 10,
      LIVING_AREA: 10,
      HEIGHT: 2.5,
      COMMENT: null,
      ...inService,
      ID_VISIT_ROOM_ORIGIN: null,
      ROOM_LOCATION: null,
    });
    register.addReferenced('QN_VISIT_ROOM_METERS', {
      ID_VISIT_ROOM: visitRoom,
      ID_LOCALIZATION: named(references.places, 'SOL'),
      ID_MEASUREMENT_UNIT: named(references.units, 'm²'),
      QUANTITY: 10,
    });
  }
  if (level !== 'L') return;
  register.addReferenced('QN_VISIT_EQUIPMENTS', {
    ID_VISIT_ESTATE: visitEstate,
    ID_EQUIPMENT: 1,
    QUANTITY: 1,
    ...inService,
    COMMISSIONING_DATE: calendar.yearsAgo(3),
  });
}

function addVisitEstate({ register }: Office, visit: number, estate: number): number {
  return register.addReferenced('QN_VISIT_ESTATES', {
    ID_VISIT: visit,
    ID_PATRIMOINE: estate,
    FINISHED: 0,
    LONGITUDE: null,
    LATITUDE: null,
    ID_VISIT_ESTATE_ORIGIN: null,
  });
}
