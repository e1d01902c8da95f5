/*
 * Runs the rules for offering prices against a small set of tables, always for the one hall room
 * of a move-out visit. Each test opens a fresh graph with its own changes to those tables, asks
 * through the graph's methods, and compares ids and marks. The changes go in before the room is
 * retrieved, so the graph reads them from the start. The last test also looks at the questions put
 * to the database and at object identity, since works and picker must share the same lines and
 * articles.
 */
import { expect, test } from 'vitest';
import { required } from 'orvane/db/MissingRowError';
import { worksFrom } from 'visit/estate/elements';
import { idsOf, openGraph } from 'visit/testing/openGraph';
import {
  COMPANY,
  COMPONENT,
  HOME,
  LINE,
  MOVE_OUT,
  PROGRAM,
  ROOM,
  SCHEDULE,
  TRADE,
  type Tables,
} from 'visit/testing/smallAgency';

const { reports, supplier } = SCHEDULE;
const [DOOR, TAP] = [1, 2];
const OTHER_HOME = 50;

/**
 * Applies the changes in the order given, so a later one wins over an earlier one on the same row.
 * Parameters are cleared by key first, because a lookup takes the first row with that key and
 * would go on finding the old one.
 */
async function open(...changes: Tables[]) {
  const device = await openGraph({
    QN_PATRIMOINES: [{ ID: OTHER_HOME, TYPE: 'L', PARENT_ID: 7 }],
    QN_VISIT_ROOMS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.hall }],
  });
  for (const tables of changes) {
    // This table has no key by which a row could take another's place.
    for (const { KEY } of tables['QNM_APPLICATION_PARAMS'] ?? [])
      await device.db.query('DELETE FROM QNM_APPLICATION_PARAMS WHERE KEY = ?', [String(KEY)]);
    await device.add(tables);
  }
  return { ...device, room: required(await device.graph.retrieveVisitRoom(1), 'Pièce') };
}

const parameter = (KEY: string, VALUE: string) => ({
  QNM_APPLICATION_PARAMS: [{ KEY, VALUE, ID_SOCIETE: COMPANY }],
});
const atSuppliersPrice = parameter('TENANT_WORK_MODE', 'SUPPLIER_PRICE');
const attached = (ID_PRICE_SCHEDULE: number, ...estates: number[]) => ({
  QN_ESTATE_PRICE_SCHEDULES: estates.map((ID_PATRIMOINE) => ({ ID_PRICE_SCHEDULE, ID_PATRIMOINE })),
});
/**
 * Stands in for the whole row of that id, so what a case does not mention falls back to an active
 * schedule of the company with its usual reference. The given columns are spread last and
 * therefore win.
 */
const schedule = (ID: number, columns: object) => ({
  QN_PRICE_SCHEDULES: [
    { ID, ID_SOCIETE: COMPANY, ACTIVE: 1, REFERENCE: ID === reports ? 'EDL' : 'ROUX', ...columns },
  ],
});
const lines = (...rows: object[]) => ({
  QN_PRICE_SCHEDULE_LINES: rows.map((row) => ({
    ID_ARTICLE: TAP,
    ID_PRICE_SCHEDULE: reports,
    ID_VAT: 1,
    ...row,
  })),
});

// Expected ids are in order and keep repeats, as the order decides which schedule is asked first.
// In the case from the top down, the supplier's schedule hangs on the company and on the home, and
// the one for reports on the home: the company level gives the supplier's, then the home gives
// both, hence supplier, reports, supplier. No schedule is left for any home there, since both are
// attached.
test.each<[string, Tables[], number[]]>([
  ['the one for reports comes first, and once', [], [reports, supplier]],
  [
    'also when inactive and attached elsewhere',
    [schedule(reports, { ACTIVE: 0 }), attached(reports, OTHER_HOME)],
    [reports, supplier],
  ],
  ['and again where it is attached to the home', [attached(reports, HOME)], [reports, reports, supplier]],
  ['not at the supplier’s price', [atSuppliersPrice], [supplier]],
  ['unless it is attached to the home', [atSuppliersPrice, attached(reports, PROGRAM)], [reports, supplier]],
  [
    'levels come from the top down',
    [atSuppliersPrice, attached(reports, HOME), attached(supplier, HOME, COMPANY)],
    [supplier, reports, supplier],
  ],
  ['not that of another home', [attached(supplier, OTHER_HOME)], [reports]],
  ['one attached to estates that are gone is for any home', [attached(supplier, 99)], [reports, supplier]],
  ['not an inactive one', [schedule(supplier, { ACTIVE: 0 })], [reports]],
  ['one that says nothing is active', [schedule(supplier, { ACTIVE: null })], [reports, supplier]],
  ['not another company’s', [schedule(supplier, { ID_SOCIETE: 2 })], [reports]],
  [
    'an attached one, whosever and inactive',
    [schedule(supplier, { ID_SOCIETE: 2, ACTIVE: 0 }), attached(supplier, PROGRAM)],
    [reports, supplier],
  ],
  ['not one without reference', [schedule(supplier, { REFERENCE: null })], [reports]],
  ['but at the supplier’s price', [schedule(supplier, { REFERENCE: null }), atSuppliersPrice], [supplier]],
  [
    'or without a schedule for reports',
    [schedule(supplier, { REFERENCE: null }), parameter('BORDEREAU_EDL', '')],
    [reports, supplier],
  ],
  [
    'of two with the reference for reports, the later',
    [schedule(supplier, { REFERENCE: 'EDL' })],
    [supplier, reports],
  ],
  [
    'a reference that names none puts none first',
    [parameter('BORDEREAU_EDL', 'X'), attached(supplier, HOME)],
    [supplier, reports],
  ],
])('schedules: %s', async (_, changes, expected) => {
  const { graph, room } = await open(...changes);
  expect(idsOf(await graph.listElligiblePriceSchedules(room))).toEqual(expected);
});

// The visit takes place on 2026-06-30. Both ends count: a line for that single day is valid, one
// that ends on 06-29 or starts on 07-01 is not. A start of null and an end of 0000-00-00 set no
// limit.
test.each([
  ['2026-06-30', '2026-06-30', true],
  ['2026-06-30', '0000-00-00', true],
  [null, '', true],
  ['2026-07-01', null, false],
  ['2020-01-01', '2026-06-29', false],
])('a line from %s to %s prices the day of the visit: %s', async (START_DATE, END_DATE, isValid) => {
  const { graph, room, visit } = await open(
    lines({ ID: LINE.tap, END_DATE: '2019-12-31' }, { ID: 9, START_DATE, END_DATE }),
  );
  // The callback records the mark as it stands when the article is handed over. As push returns
  // the new length, the callback answers false each time, and the tap is still expected among
  // those offered.
  const seen: unknown[] = [];
  const offered = await graph.listElligibleArticles(
    room,
    'robinet',
    (article) => !seen.push(article.get('IFPriceScheduleLinked')),
  );
  expect([idsOf(offered), seen]).toEqual(isValid ? [[TAP], [true]] : [[], []]);

  const forReports = await graph.getIFPriceSchedule(room.get('visitEstate.estate.companyEstate'));
  const tap = required(forReports?.get('priceScheduleLines')?.at(-1)?.get('article'), 'Article');
  // Holds for the invalid dates too: the mark says that the schedule for reports has the article,
  // not that its price is in force.
  expect(tap.get('IFPriceScheduleLinked')).toBe(true);
  // Without a line valid on the day, the price falls back to the expired one instead of being
  // undefined.
  expect((await graph.getVisitPriceScheduleLine(await visit(), forReports, tap))?.get('id')).toBe(
    isValid ? 9 : LINE.tap,
  );
  expect(await graph.getVisitPriceScheduleLine(await visit(), undefined, tap)).toBeUndefined();
});

test('articles are offered once, by label, under their main trades', async () => {
  const { graph, room } = await open(
    lines(
      { ID: 7, ID_ARTICLE: 3, ID_PRICE_SCHEDULE: supplier },
      { ID: 8, ID_ARTICLE: 4 },
      { ID: 9, ID_ARTICLE: 99 },
    ),
    attached(supplier, PROGRAM, HOME),
    {
      QN_ARTICLES: [
        { ID: 3, LABEL: 'Ajuster', SHORT_LABEL: 'Rabot', ID_BUILDING_TRADE: TRADE.joinery },
        { ID: 4, LABEL: 'Sans corps d’état' },
      ],
      QN_ARTICLE_COMPONENTS: [COMPONENT.door, 99].map((ID_COMPONENT) => ({ ID_ARTICLE: DOOR, ID_COMPONENT })),
    },
  );
  const articles = await graph.listElligibleArticles(room);
  const door = required(articles[1], 'Article');
  expect(articles.map((article) => [article.get('id'), article.get('IFPriceScheduleLinked')])).toEqual([
    [3, null],
    [DOOR, true],
    [TAP, true],
  ]);
  expect(idsOf(door.get('components'))).toEqual([COMPONENT.door]);
  // Found by its short label, whatever the case; its label is Ajuster.
  expect(idsOf(await graph.listElligibleArticles(room, 'rabot'))).toEqual([3]);
  expect(idsOf(await graph.listBuildingTradeWithArticles(room))).toEqual([TRADE.joinery, TRADE.plumbing]);
  // One group for each place in the list of schedules: the one for reports, then the supplier's
  // for the program and again for the home. Articles are merged, these groups are not.
  expect((await graph.listElligiblePriceScheduleLines(room, door)).map(idsOf)).toEqual([
    [LINE.door],
    [LINE.suppliersDoor],
    [LINE.suppliersDoor],
  ]);
});

test('a visit reads the lines of its works alone, and the picker later finds those very objects', async () => {
  const { graph, room, questions } = await open({
    QN_VISIT_WORKS: [{ ID: 1, ID_VISIT_ROOM: 1, ID_PRICE_SCHEDULE_LINE: LINE.door, CHANGED: 1 }],
  });
  // Must be checked before the picker is asked, because offering articles reads whole tariffs.
  expect(questions().filter((sql) => sql.includes('QN_PRICE_SCHEDULE_LINES'))).toEqual([
    expect.stringContaining('WHERE `ID` IN'),
  ]);
  const line = required(worksFrom(room)[0]?.get('priceScheduleLine'), 'Tarif');
  const [door] = await graph.listElligibleArticles(room);
  expect(door).toBe(line.get('article'));
  const found = await graph.getPriceScheduleLine(
    required(line.get('priceSchedule'), 'Bordereau'),
    required(door, 'Article'),
  );
  expect(found?.[0]).toBe(line);
});
