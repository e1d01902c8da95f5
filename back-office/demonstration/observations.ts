import { addPhoto } from './files.ts';
import type { FittedRoom, Fitting } from './fittings.ts';
import type { Inspection } from './inspection.ts';
import { named } from './lookup.ts';
import type Office from './Office.ts';
import type { Row } from './Register.ts';
import { onComponents, onRooms } from './texts.ts';

/** The one column by which an observation or a work names what it is about. */
export type Place = Row;

const slightFlaws = ["Légères traces d'usage.", 'Petits impacts, sans gravité.', 'Nettoyage récent.'];

/** The rooms of which an inspector takes a view when a tenant moves in. */
const views: Record<string, { text: string; photo: string }> = {
  SEJ: { text: 'Pièce propre et claire, vue depuis l’entrée.', photo: 'sejour' },
  CUI: { text: 'Cuisine nettoyée, meubles vides.', photo: 'cuisine' },
  SDB: { text: 'Sanitaires propres, joints refaits.', photo: 'salle-de-bains' },
};

/** By component: the photo that shows what its first ready-made observation says. */
const closeUps: Record<string, string> = {
  PAR: 'parquet-raye',
  CAR: 'carreau-fele',
  PEM: 'trous-de-chevilles',
  PEP: 'aureole-au-plafond',
  PRI: 'prise-descellee',
  MIT: 'mitigeur-entartre',
  FEN: 'vitrage-fele',
  BAI: 'email-ecaille',
};

/** What the last visit said of the whole home, and what this one says. */
export function observeHome(office: Office, inspection: Inspection, last: Inspection | undefined): void {
  const place = { ID_VISIT_ESTATE: inspection.visitEstate };
  if (last && inspection.follows && inspection.progress !== 'prepared') add(office, place, 'O', onHome(last));
  if (inspection.progress === 'done') add(office, place, 'N', onHome(inspection));
}

export function observeRoom(office: Office, inspection: Inspection, room: FittedRoom, place: Place): void {
  const { type, departure, plot } = inspection;
  const view = views[room.code];
  if (type === 'I' && view) photograph(office, inspection, add(office, place, 'N', view.text), view.photo);
  const remark = onRooms[room.code]?.[0];
  if (!departure || !remark) return;
  const isDirty = plot ? plot.orders?.some((order) => order.room === room.code) : office.chance.happens(0.3);
  if (isDirty) add(office, place, 'N', remark);
}

export function observeSlightFlaw(office: Office, place: Place): void {
  add(office, place, 'N', office.chance.pick(slightFlaws));
}

/** The same damage is described in the same words at each visit, first as a new observation, then as an old one. */
export function observeFitting(
  office: Office,
  inspection: Inspection,
  fitting: Fitting,
  place: Place,
  seen: boolean,
): void {
  const texts = named(onComponents, fitting.code);
  const rank = fitting.mark ? 0 : fitting.id % texts.length;
  const text = texts[rank] ?? '';
  if (inspection.follows) add(office, place, 'O', text);
  if (!seen || (inspection.follows && !fitting.mark && office.chance.happens(0.4))) return;
  const id = add(office, place, 'N', text);
  const photo = closeUps[fitting.code];
  if (photo && rank === 0) photograph(office, inspection, id, photo);
}

function onHome({ type, arrival }: Inspection): string {
  if (arrival) return 'Logement propre et prêt à être habité.';
  if (type === 'PO') return 'Logement encore meublé, murs vus en partie seulement.';
  return ['O', 'GO', 'HR', 'B'].includes(type)
    ? 'Logement vide de tout meuble.'
    : 'Logement occupé et bien tenu.';
}

function add({ register }: Office, place: Place, type: 'N' | 'O', text: string): number {
  return register.addReferenced('QN_VISIT_COMMENTS', {
    ID_VISIT_ESTATE: null,
    ID_VISIT_ROOM: null,
    ID_VISIT_ROOM_BUILDING_TRADE: null,
    ID_VISIT_ROOM_COMPONENT: null,
    ...place,
    COMMENT: text,
    TYPE: type,
  });
}

function photograph({ register }: Office, { date }: Inspection, id: number, subject: string): void {
  addPhoto(register, subject, { table: 'QN_VISIT_COMMENTS', id, date });
}
