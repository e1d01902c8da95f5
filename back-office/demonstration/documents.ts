/*
 * Turns the rows recorded for a visit into its printed papers, each registered as a file row with
 * a PDF attached. The text is read back from the register, so the visit's own row and its rooms,
 * keys, meters, works and comments have to be there before addDocuments runs. Small helpers return
 * lists of lines, which are joined between a letterhead and a signature block and handed to pdf.
 * One status is settled per visit, shared by its documents, and it also picks the closing
 * sentence.
 */
import { addFile } from './files.ts';
import type { Inspection } from './inspection.ts';
import { named } from './lookup.ts';
import type Office from './Office.ts';
import { type Line, pdf } from './pdf.ts';
import { documents, reportTypes } from './printTexts.ts';
import type Register from './Register.ts';
import type { Row } from './Register.ts';

/** How a document was handed over, by its status. */
const endings = {
  S: 'Signé sur tablette par le locataire et par le représentant du bailleur.',
  R: 'Le locataire a refusé de signer.',
  P: 'Imprimé pour être signé à la main.',
};

/** What was printed at a validated visit, each with a PDF that says what the visit's rows say. */
export function addDocuments(office: Office, visit: number, inspection: Inspection): void {
  const { register } = office;
  const { visitEstate, date, time } = inspection;
  const status = statusOf(office, inspection);
  const rooms = register.where('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: visitEstate });
  // Keyed by document type. CC is never empty, since keys and meters return their headings even
  // without rows, while RL has no lines when no room has repairs and is then dropped by the filter
  // below.
  const bodies = {
    CS: [
      ...remarks(register, { ID_VISIT_ESTATE: visitEstate }),
      ...rooms.flatMap((room) => findings(register, room)),
    ],
    CC: [...keys(register, inspection), ...meters(register, visitEstate)],
    RL: rooms.flatMap((room) => repairs(register, room)),
  };
  for (const [type, body] of Object.entries(bodies).filter(([, lines]) => lines.length > 0)) {
    // Added before the file, because addFile needs this row's id to attach the content to it.
    const id = register.addReferenced('QN_VISIT_FICHIERS', {
      ID_VISIT_IF: visit,
      TYPE: type,
      STATUS: status,
      NEW_FILE: '0',
    });
    const content = pdf([
      ...letterhead(office, visit, inspection, named(documents, type)),
      ...body,
      heading('Signatures'),
      text(endings[status]),
    ]);
    // Strips the separators to leave digits: 2024-03-05 and 09:30 become 20240305093000. The type
    // that follows in the name keeps the documents of one visit apart.
    const stamp = `${date}${time}00`.replace(/\D/g, '');
    addFile(register, `${stamp}_${type}.pdf`, content, { table: 'QN_VISIT_FICHIERS', id, date });
  }
}

function statusOf(
  { register, company, chance }: Office,
  { type, departure, plot }: Inspection,
): keyof typeof endings {
  const onScreen = { ID_SOCIETE: company.id, KEY: 'NUMERIC_SIGN', VALUE: '1' };
  // A visit of type B, or a company without NUMERIC_SIGN set to 1, ends on paper, even when the
  // plot has a refusal.
  if (type === 'B' || register.where('QNM_APPLICATION_PARAMS', onScreen).length === 0) return 'P';
  // The draw is made only for a departure whose plot has no refusal, and one in five of those is
  // then refused. An arrival is signed unless its plot says otherwise.
  return plot?.refused || (departure && chance.happens(0.2)) ? 'R' : 'S';
}

function letterhead(
  { register, company }: Office,
  visit: number,
  inspection: Inspection,
  title: string,
): Line[] {
  const { home, type, date, tenancy, inspector } = inspection;
  const address = register.get('QNR_ADRESSES', home.address);
  const person = register.get('QNR_IDENTITES', inspector);
  // Turns 2024-03-05 into 05/03/2024.
  const day = date.split('-').reverse().join('/');
  return [
    text(company.name),
    { style: 'title', cells: [title] },
    heading(`${named(reportTypes, type)} du ${day}`, `EDL n° ${register.get('QN_VISITS', visit)['LABEL']}`),
    text(
      `Logement ${home.code}, ${home.area} m²`,
      `Locataire : ${tenancy.tenant.firstName} ${tenancy.tenant.lastName}`,
    ),
    text(
      `${address['RUE1']}, ${address['CODE_POSTAL']} ${address['VILLE']}`,
      `Pour le bailleur : ${person['PRENOM']} ${person['NOM']}`,
    ),
  ];
}

function findings(register: Register, room: Row): Line[] {
  const state = (row: Row) => label(register, 'QN_GENERAL_STATES', row['ID_GENERAL_STATE']);
  const { trades, components } = contentOf(register, room);
  return [
    heading(label(register, 'QN_ROOMS', room['ID_ROOM']), state(room)),
    ...remarks(register, { ID_VISIT_ROOM: idOf(room) }),
    ...trades.flatMap((trade) => {
      const name = label(register, 'QN_BUILDING_TRADES', trade['ID_BUILDING_TRADE']);
      // A trade gets no line of its own, so its name leads each of its remarks, and a trade
      // without remarks is not printed.
      return remarks(register, { ID_VISIT_ROOM_BUILDING_TRADE: idOf(trade) }, `${name} : `);
    }),
    ...components.flatMap((component) => [
      text(label(register, 'QN_COMPONENTS', component['ID_COMPONENT']), state(component)),
      ...remarks(register, { ID_VISIT_ROOM_COMPONENT: idOf(component) }),
    ]),
  ];
}

/**
 * At an arrival the third cell is blank rather than left out, in the heading as in the rows, so
 * that every line keeps three cells.
 */
function keys(register: Register, { visitEstate, arrival }: Inspection): Line[] {
  const lines = register
    .where('QN_VISIT_KEYS', { ID_VISIT_ESTATE: visitEstate })
    .map((key) =>
      text(
        label(register, 'QN_KEYS', key['ID_KEY']),
        `${key['GIVEN_QUANTITY']}`,
        arrival ? '' : `${key['RETURNED_QUANTITY']}`,
      ),
    );
  return [heading('Clés', 'Remises', arrival ? '' : 'Rendues'), ...lines];
}

/**
 * A reading that is null or absent prints as "non relevé", while a reading of 0 is printed as 0.
 */
function meters(register: Register, visitEstate: number): Line[] {
  const lines = register
    .where('QN_VISIT_METERS', { ID_VISIT_ESTATE: visitEstate })
    .map((meter) =>
      text(
        label(register, 'QN_METER_TYPES', meter['ID_METER_TYPE']),
        `${meter['NUMBER']}`,
        `${meter['CURRENT_VALUE'] ?? 'non relevé'}`,
      ),
    );
  return [heading('Compteurs', 'Numéro', 'Index'), ...lines];
}

function repairs(register: Register, room: Row): Line[] {
  const { trades, components } = contentOf(register, room);
  // Each entry is a search condition on a different column, as a work hangs on the room itself, on
  // a trade or on a component. Their order is the order of the printed lines.
  const places: Row[] = [
    { ID_VISIT_ROOM: idOf(room) },
    ...trades.map((trade) => ({ ID_VISIT_ROOM_BUILDING_TRADE: idOf(trade) })),
    ...components.map((component) => ({ ID_VISIT_ROOM_COMPONENT: idOf(component) })),
  ];
  const lines = places
    .flatMap((place) => register.where('QN_VISIT_WORKS', { ...place, TYPE: 'T' }))
    .map((work) => {
      // A work points to a line of the price schedule and not to an article, so its label takes
      // two lookups.
      const article = register.get('QN_PRICE_SCHEDULE_LINES', work['ID_PRICE_SCHEDULE_LINE'])['ID_ARTICLE'];
      const share = `${work['TENANT_PART']} % de ${euros(work['TOTAL_AMOUNT'])}`;
      return text(label(register, 'QN_ARTICLES', article), share, euros(work['TENANT_AMOUNT']));
    });
  const name = label(register, 'QN_ROOMS', room['ID_ROOM']);
  return lines.length > 0 ? [heading(name, 'Part du locataire', 'À payer'), ...lines] : [];
}

function contentOf(register: Register, room: Row): { trades: Row[]; components: Row[] } {
  const inRoom = { ID_VISIT_ROOM: idOf(room) };
  return {
    trades: register.where('QN_VISIT_ROOM_BUILDING_TRADES', inRoom),
    components: register.where('QN_VISIT_ROOM_COMPONENTS', inRoom),
  };
}

/**
 * The place is a column with its value, saying what the comments hang on. Only those of TYPE N are
 * printed.
 */
function remarks(register: Register, place: Row, lead = ''): Line[] {
  const observations = register.where('QN_VISIT_COMMENTS', { ...place, TYPE: 'N' });
  return observations.map((observation) => ({
    style: 'remark',
    cells: [`${lead}${observation['COMMENT']}`],
  }));
}

function heading(...cells: string[]): Line {
  return { style: 'heading', cells };
}

function text(...cells: string[]): Line {
  return { style: 'text', cells };
}

function label(register: Register, table: string, id: unknown): string {
  return String(register.get(table, id)['LABEL']);
}

function idOf(row: Row): number {
  return Number(row['ID']);
}

/**
 * 1234.5 becomes 1234,50 €, with no separator for thousands, and null counts as 0.
 */
function euros(amount: unknown): string {
  return `${Number(amount).toFixed(2).replace('.', ',')} €`;
}
