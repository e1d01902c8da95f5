/*
 * Checks the large agency both as plain tables straight from largeManager and as a running back
 * office, whose database is queried and synchronised to a device. One office serves all the tests
 * that need a database, so a test that changed its rows would disturb the others. The checks on
 * links count the rows that survive a chain of joins and compare them with the number expected.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Value } from '../Database.ts';
import { type BackOffice, startBackOffice } from '../server.ts';
import Device from '../testing/Device.ts';
import { LARGE_VISITS, largeManager } from './index.ts';

/**
 * Months count from 0, so this is 26 December 2026 in local time. The dates expected below depend
 * on it.
 */
const TODAY = new Date(2026, 11, 26);

let folder: string;
let office: BackOffice;

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'back-office-'));
  office = await startBackOffice({
    agency: () => largeManager({ estates: 1400, photos: 20 }, TODAY),
    folder,
  });
});

afterAll(async () => {
  // The folder goes only after the office has closed.
  await office.close();
  rmSync(folder, { recursive: true });
});

/**
 * The first argument is all that follows FROM, joins and conditions included; the values fill its
 * placeholders.
 */
function count(from: string, ...values: Value[]): number {
  return Number(office.database.get(`SELECT COUNT(*) AS COUNT FROM ${from}`, ...values)?.['COUNT']);
}

test('has its full size when nothing is said, and no two photos alike', () => {
  // Runs apart from the shared office, with the default size and the present date.
  const { tables } = largeManager();
  const sizes = ['QN_PATRIMOINES', 'QN_CONTRATS', 'QN_PRICE_SCHEDULE_LINES'].map(
    (name) => tables[name]?.length,
  );
  // 14,000 × 5 / 7 gives the 10,000 agreements; in the same way the 1400 estates of the shared
  // office give 1000.
  expect(sizes).toEqual([14_000, 10_000, 8000]);
  const photos = tables['QNR_FICHIERS']?.filter((file) => file['REFTABLE'] === 'QN_VISIT_COMMENTS') ?? [];
  // Only the first 1000 characters are compared, so the photos must already differ there. A pair
  // alike among the 300 would make the set smaller.
  expect(new Set(photos.map((photo) => String(photo['DONNEES']).slice(0, 1000))).size).toBe(300);
});

test('says so when there are too few estates for its visits', () => {
  expect(() => largeManager({ estates: 10 })).toThrow('too few estates');
});

test('all of it reaches Claire’s device', async () => {
  const claire = new Device(office.url, join(folder, 'device.db'), 'claire', 'visite');
  await claire.synchronise();
  const held = (table: string) => claire.rows(table).length;
  expect(['QN_PATRIMOINES', 'QN_CONTRATS', 'QN_VISITS'].map(held)).toEqual([1400, 1000, 100]);
  // The device must hold as many rows of these tables as the whole database.
  for (const table of ['QN_VISIT_ROOM_COMPONENTS', 'QN_VISIT_COMMENTS', 'QN_VISIT_WORKS', 'QNR_FICHIERS']) {
    expect(held(table), table).toBe(count(table));
  }
  claire.close();
});

test('every visit has a home with an address and seven levels above it, and a tenant with a lease on it', () => {
  const levels = 'LEABTPUS'.split('');
  // Each level joins on the parent of the one before: L starts from the visited home, then E.ID =
  // L.PARENT_ID, and so on up to S.
  const tree = levels.map(
    (type, rank) =>
      `JOIN QN_PATRIMOINES ${type} ON ${type}.TYPE = '${type}'
       AND ${type}.ID = ${rank ? `${levels[rank - 1]}.PARENT_ID` : 'home.ID_PATRIMOINE'}`,
  );
  // These are inner joins: a visit that lacks a link drops out, and one that finds two leases or
  // tenants counts twice.
  expect(
    count(`QN_VISITS_IF report JOIN QN_VISIT_ESTATES home ON home.ID_VISIT = report.ID ${tree.join(' ')}
      JOIN QNR_ADRESSES address ON address.ID = L.ADRESSE
      JOIN QN_DETAILPAT_TYPE_L detail ON detail.ID = L.ID
      JOIN QN_BAUX lease ON lease.ID_CONTRAT = report.ID_CONTRAT AND lease.ID_LOGEMENT = L.ID
      JOIN QN_COMPOSITION member ON member.ID_CONTRAT = report.ID_CONTRAT AND member.STATUT = 'P'
      JOIN QNR_IDENTITES tenant ON tenant.ID = member.ID_LOCATAIRE`),
  ).toBe(100);
});

test('every component stands under its main trade, and every repair has a price of its day for that component', () => {
  // A trade without a parent is taken as its own main trade, as Inspection does. A main trade
  // written twice for a room would push the count above the number of components.
  expect(
    count(`QN_VISIT_ROOM_COMPONENTS seen JOIN QN_COMPONENTS kind ON kind.ID = seen.ID_COMPONENT
      JOIN QN_BUILDING_TRADES trade ON trade.ID = kind.ID_BUILDING_TRADE
      JOIN QN_VISIT_ROOM_BUILDING_TRADES main ON main.ID_VISIT_ROOM = seen.ID_VISIT_ROOM
        AND main.ID_BUILDING_TRADE = ifnull(trade.ID_BUILDING_TRADE_PARENT, trade.ID)`),
  ).toBe(count('QN_VISIT_ROOM_COMPONENTS'));
  // The price line leads to the article and the visit's row to the component; the last join
  // demands that this article repairs this component.
  expect(
    count(`QN_VISIT_WORKS work JOIN QN_VISIT_ROOM_COMPONENTS seen ON seen.ID = work.ID_VISIT_ROOM_COMPONENT
      JOIN QN_PRICE_SCHEDULE_LINES line ON line.ID = work.ID_PRICE_SCHEDULE_LINE
        AND line.START_DATE < '2026-12-01' AND line.END_DATE = '0000-00-00'
      JOIN QN_ARTICLE_COMPONENTS USING (ID_ARTICLE, ID_COMPONENT)`),
  ).toBe(count('QN_VISIT_WORKS'));
});

test('the large home has a validated visit with everything in it, and an empty one today', () => {
  // Keys and meters are counted in subqueries, since joining them would multiply the rows and with
  // them the photos and works. The left joins keep a visit that has no rooms, with counts of 0.
  const contentOf = (visit: number) =>
    office.database.get(
      `SELECT visit.STATUS, visit.VISIT_DATE, report.TRANSFER_FINISHED, home.ID_PATRIMOINE,
        COUNT(DISTINCT room.ID_ROOM) AS ROOMS, COUNT(DISTINCT seen.REFERENCE_ESTATE_COMPONENT) AS COMPONENTS,
        COUNT(photo.ID) AS PHOTOS, COUNT(work.ID) AS WORKS,
        (SELECT COUNT(*) FROM QN_VISIT_KEYS WHERE ID_VISIT_ESTATE = home.ID) AS KEYS,
        (SELECT COUNT(CURRENT_VALUE) > 0 FROM QN_VISIT_METERS WHERE ID_VISIT_ESTATE = home.ID) AS IS_READ
      FROM QN_VISITS visit JOIN QN_VISITS_IF report USING (ID) JOIN QN_VISIT_ESTATES home ON home.ID_VISIT = visit.ID
      LEFT JOIN QN_VISIT_ROOMS room ON room.ID_VISIT_ESTATE = home.ID
      LEFT JOIN QN_VISIT_ROOM_COMPONENTS seen ON seen.ID_VISIT_ROOM = room.ID
      LEFT JOIN QN_VISIT_WORKS work ON work.ID_VISIT_ROOM_COMPONENT = seen.ID
      LEFT JOIN QN_VISIT_COMMENTS said ON said.ID_VISIT_ROOM_COMPONENT = seen.ID
      LEFT JOIN QNR_FICHIERS photo ON photo.REFTABLE = 'QN_VISIT_COMMENTS' AND photo.REFID = said.ID
      WHERE visit.ID = ?`,
      visit,
    );
  const earlier = contentOf(LARGE_VISITS.earlier);
  // The visit took place 14 days before today. Rooms are counted by kind, so 30 also shows that no
  // kind occurs twice; with 20 components in each that makes 600.
  expect(earlier).toMatchObject({ STATUS: 'V', VISIT_DATE: '2026-12-12', ROOMS: 30, COMPONENTS: 600 });
  // One component in eight is damaged, and 600 / 8 = 75, each with one repair. All 20 photos are
  // here because the large home's observations come first.
  expect(earlier).toMatchObject({ PHOTOS: 20, WORKS: 75, KEYS: 4, IS_READ: 1 });
  expect(contentOf(LARGE_VISITS.following)).toMatchObject({
    STATUS: 'E',
    VISIT_DATE: '2026-12-26',
    TRANSFER_FINISHED: 0,
    ID_PATRIMOINE: earlier?.['ID_PATRIMOINE'],
    ROOMS: 0,
    KEYS: 0,
    IS_READ: 0,
  });
});
