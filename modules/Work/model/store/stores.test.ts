/*
 * Checks the article and price line stores against a seeded database. `open` adds articles,
 * schedules, lines and works to the small agency and returns both stores; the tests compare
 * compact lists of codes or ids, so order and duplicates count too.
 */
import { expect, test } from 'vitest';
import { openVisits } from 'visit/testing/openVisits';
import { HOME, LINE, MOVE_OUT, PROGRAM, ROOM, SCHEDULE, TRADE } from 'visit/testing/smallAgency';

const JOINERY = { ID_BUILDING_TRADE: TRADE.joinery, ID_SOCIETE: 1 };
const [HINGE, LOCK, ELSEWHERE, BLIND] = [11, 12, 13, 14];

async function open() {
  // The reports schedule is attached to the programme besides being the reference, so its lines
  // qualify twice and must still come once. Id 5 serves as room and as component, so that a work
  // counts only through the column it is asked for.
  const device = await openVisits({
    QN_ARTICLES: [
      { ID: HINGE, CODE: 'PAU', LABEL: 'Changer la paumelle', ...JOINERY },
      { ID: LOCK, CODE: 'SER', LABEL: 'Changer la serrure', SHORT_LABEL: 'Serrure', ...JOINERY },
      { ID: ELSEWHERE, CODE: 'AUT', LABEL: 'D’un autre immeuble', ...JOINERY },
      { ID: BLIND, CODE: 'STO', LABEL: 'Sans tarif', ...JOINERY },
    ],
    QN_PRICE_SCHEDULES: [
      { ID: 8, REFERENCE: 'PROG' },
      { ID: 9, REFERENCE: 'AUTRE' },
    ],
    QN_ESTATE_PRICE_SCHEDULES: [
      { ID_PATRIMOINE: PROGRAM, ID_PRICE_SCHEDULE: 8 },
      { ID_PATRIMOINE: PROGRAM, ID_PRICE_SCHEDULE: SCHEDULE.reports },
      // The agency stands above the programme.
      { ID_PATRIMOINE: PROGRAM - 1, ID_PRICE_SCHEDULE: 9 },
    ],
    QN_PRICE_SCHEDULE_LINES: [
      { ID: 21, ID_ARTICLE: HINGE, ID_PRICE_SCHEDULE: SCHEDULE.reports, START_DATE: '2019-01-01' },
      { ID: 22, ID_ARTICLE: HINGE, ID_PRICE_SCHEDULE: SCHEDULE.reports, START_DATE: '2027-01-01' },
      { ID: 23, ID_ARTICLE: HINGE, ID_PRICE_SCHEDULE: 8, START_DATE: '2018-01-01', END_DATE: '2018-12-31' },
      { ID: 24, ID_ARTICLE: HINGE, ID_PRICE_SCHEDULE: 8, START_DATE: '0000-00-00' },
      { ID: 25, ID_ARTICLE: LOCK, ID_PRICE_SCHEDULE: 8 },
      { ID: 26, ID_ARTICLE: ELSEWHERE, ID_PRICE_SCHEDULE: 9 },
    ],
    QN_ARTICLE_COMPONENTS: [{ ID_ARTICLE: LOCK, ID_COMPONENT: 1 }],
    QN_VISIT_ROOMS: [{ ID: 5, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.kitchen }],
    QN_VISIT_WORKS: [
      { ID: 1, ID_VISIT_ROOM: 5, ID_PRICE_SCHEDULE_LINE: LINE.suppliersDoor },
      { ID: 2, ID_VISIT_ROOM_COMPONENT: 5, ID_PRICE_SCHEDULE_LINE: 25 },
    ],
  });
  return device.services.get(['article-store', 'priceScheduleLine-store']);
}

test('an element is offered the articles that are priced for its home and that it has no work for', async () => {
  const [articles] = await open();
  const codes = async (found: ReturnType<typeof articles.listRoomArticles>) =>
    (await found).map((article) => `${article.get('code')} ${Number(article.get('IFPriceScheduleLinked'))}`);
  const { reports } = SCHEDULE;
  const inRoom = (filters?: Parameters<typeof articles.listRoomArticles>[4], trade: number | null = null) =>
    codes(articles.listRoomArticles(5, HOME, trade, reports, filters));
  // Room 5 lacks A1 and component 5 lacks SER, as each has a work for it. When both schedule
  // filters are set, `priceScheduleIF` wins. A null trade means all trades for a room, but gives
  // nothing for a building trade.
  expect([
    await inRoom(),
    await inRoom(null, TRADE.taps),
    await inRoom({ keywords: 'SERRURE' }),
    await inRoom({ priceScheduleIF: true, noPriceScheduleIF: true }),
    await inRoom({ noPriceScheduleIF: true }),
    await codes(articles.listBuildingTradeArticles(5, HOME, TRADE.joinery, reports)),
    await codes(articles.listBuildingTradeArticles(5, HOME, null, reports)),
    await codes(articles.listComponentArticles(5, HOME, TRADE.joinery, 1, reports)),
    await codes(
      articles.listComponentArticles(6, HOME, TRADE.joinery, 1, reports, { componentArticle: true }),
    ),
  ]).toEqual([
    ['PAU 2', 'SER 0', 'A2 1'],
    ['A2 1'],
    ['SER 0'],
    ['PAU 2', 'A2 1'],
    ['SER 0'],
    ['PAU 2', 'A1 1', 'SER 0'],
    [],
    ['PAU 2', 'A1 1'],
    ['SER 0'],
  ]);
  const [door] = await articles.list({ id: 1 });
  expect([
    await articles.isPriceScheduleIFAvailable(door, reports),
    await articles.isPriceScheduleIFAvailable(door, 8),
    await articles.isPriceScheduleIFAvailable(null, reports),
  ]).toEqual([true, false, false]);
});

test('the prices of an article come once each, from the day on which they begin', async () => {
  const [, lines] = await open();
  const ids = async (reference: string, day?: string) =>
    (await lines.listPriceScheduleLineByArticle(HINGE, HOME, reference, day)).map((line) => line.get('id'));
  expect([
    await ids('EDL', '2026-06-30'),
    await ids('PROG', '2026-06-30'),
    await ids('EDL', '2017-06-30'),
    await ids('EDL'),
  ]).toEqual([[21, 23], [23, 21], [], [21, 22, 23, 24]]);
});
