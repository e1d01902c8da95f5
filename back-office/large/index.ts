import type { Row } from '../Database.ts';
import { accounts, demonstration } from '../demonstration/index.ts';
import type { Agency } from '../server.ts';
import { addEstates } from './estates.ts';
import Inspection from './Inspection.ts';
import { addPhotos } from './photos.ts';
import { addPrices } from './prices.ts';
import Rows from './Rows.ts';
import { addTenancies } from './tenancies.ts';
import { addVisits, VISITED_HOMES } from './visits.ts';

export interface Size {
  /** Of all levels; 14,000 when nothing is said. There are five agreements to seven estates. */
  estates?: number;
  /** 300 when nothing is said, and at most one for each damaged component, some 500. The large home's come first. */
  photos?: number;
}

/** The two visits of the home with 30 rooms and 600 components: the validated one, and today's empty one. */
export const LARGE_VISITS = { earlier: 1, following: 2 };

const INSPECTOR = 'claire';
const PRICE_LINES = 8000;
/** The tables of visits and of what hangs on them; not the lists of their kinds. */
const OF_VISITS = /^QN_(VISIT(?!.*_(TYPES|STATUS)$)|TRAVAUX$)/;

/**
 * For measures: the demonstration agency with its accounts, catalogue and texts, of which the first company has
 * grown into a large manager. Claire has a hundred visits there, in place of the demonstration's.
 */
export function largeManager(
  { estates: count = 14_000, photos = 300 }: Size = {},
  today = new Date(),
): Agency {
  const rows = new Rows(withoutVisits(demonstration(today)));
  const company = rows.first('QN_PATRIMOINES', { TYPE: 'S' }).ID;
  const components = rows.all('QN_COMPONENTS', { ID_SOCIETE: company, ESTATE_TYPE: 'L', ACTIVE: 1 });
  const inspector = accounts.find(({ username }) => username === INSPECTOR)?.user.ID ?? 0;

  const estates = addEstates(rows, company, count);
  if (estates.homes.length < VISITED_HOMES) throw new Error(`${count} are too few estates for the visits`);
  const tenancies = addTenancies(rows, today, estates.homes, Math.round((count * 5) / 7));
  const repairs = addPrices(rows, today, { company, components, estates }, PRICE_LINES);
  const inspection = new Inspection(rows, components, repairs);
  addVisits(rows, today, inspector, tenancies, inspection);
  addPhotos(rows, inspection.observations.slice(0, photos));
  return { accounts, tables: rows.tables };
}

function withoutVisits(tables: Record<string, Row[]>): Record<string, Row[]> {
  const kept = Object.entries(tables).filter(([name]) => !OF_VISITS.test(name));
  const files = (tables['QNR_FICHIERS'] ?? []).filter((file) => !OF_VISITS.test(String(file['REFTABLE'])));
  return { ...Object.fromEntries(kept), QNR_FICHIERS: files };
}
