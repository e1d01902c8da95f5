/*
 * Exercises the service behind the creation panel, from the articles it offers to the works it
 * saves. `open` seeds an inspected home and hands out its elements by reference and its articles
 * by id. The price tests set the dates of lines against the day of the visit, and the last one
 * follows new works into the table and back into the graph.
 */
import { expect, test } from 'vitest';
import { required } from 'orvane/db/MissingRowError';
import { elementsFrom, type Inspected } from 'visit/estate/elements';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { idsOf, openGraph } from 'visit/testing/openGraph';
import { COMPANY, COMPONENT, LINE, MOVE_OUT, SCHEDULE, TRADE, type Tables } from 'visit/testing/smallAgency';
import type { ArticleFilters } from './VisitWorkCreationService';

const [DOOR, TAP, JOINT] = [1, 2, 3];
/**
 * `dates` is spread last, so it may replace the default start as well as add an end.
 */
const line = (ID: number, ID_ARTICLE: number, dates = {}) => ({
  ID,
  ID_ARTICLE,
  ID_PRICE_SCHEDULE: SCHEDULE.supplier,
  ID_VAT: 1,
  SUPPLY_COST: 10,
  START_DATE: '2020-01-01',
  ...dates,
});

/** Only the supplier prices a joint, which applies to pipes. */
async function open(more: Tables = {}) {
  const device = await openGraph({
    ...inspectedHome(MOVE_OUT),
    QN_ARTICLES: [{ ID: JOINT, LABEL: 'Joint', ID_BUILDING_TRADE: TRADE.plumbing, ID_SOCIETE: COMPANY }],
    QN_ARTICLE_COMPONENTS: [{ ID_ARTICLE: JOINT, ID_COMPONENT: COMPONENT.pipe }],
    QN_PRICE_SCHEDULE_LINES: [line(4, JOINT)],
  });
  // Extra rows have to be in before the home is read, or the graph would not hold them.
  await device.add(more);
  const elements = elementsFrom(await device.home());
  const element = (name: string) =>
    required(
      elements.find((each: Inspected) => each.get('reference') === name),
      name,
    );
  // Articles are looked up among those the hall may have, whatever element the test then uses them
  // on.
  const articles = await device.graph.listElligibleArticles(element('hall'));
  const article = (id: number) =>
    required(
      articles.find((each) => each.get('id') === id),
      'Article',
    );
  return { ...device, element, article, service: await device.services.get('visit-work-creation-service') };
}

// The tap already has a work for its article, so that one is not offered again. The two schedule
// filters exclude each other and together leave nothing. `componentArticle` narrows the pipe to
// the joint, but has no effect on a trade such as plumbing, which is not a component.
test.each<[string, ArticleFilters | undefined, number[]]>([
  ['pipe', undefined, [DOOR, TAP, JOINT]],
  ['tap', undefined, [DOOR, JOINT]],
  ['pipe', { keywords: 'ROBINET' }, [TAP]],
  ['pipe', { priceScheduleIF: true }, [DOOR, TAP]],
  ['pipe', { noPriceScheduleIF: true }, [JOINT]],
  ['pipe', { priceScheduleIF: true, noPriceScheduleIF: true }, []],
  ['pipe', { componentArticle: true }, [JOINT]],
  ['plumbing', { componentArticle: true }, [DOOR, TAP, JOINT]],
])('offers on the %s, filtered by %j, the articles %j', async (name, filters, expected) => {
  const { service, element } = await open();
  const trades = await service.listFilteredBuildingTradesWithArticles(element(name), filters);
  const offers = await Promise.all(
    trades.map((trade) => service.listFilteredArticles(element(name), trade, filters)),
  );
  expect(idsOf(offers.flat())).toEqual(expected);
  // The filters also apply to the list of trades, so a trade with no article left must not be
  // listed at all.
  expect(offers).not.toContainEqual([]);
});

test('proposes the prices of the visit’s day, and the share that wear leaves on a component alone', async () => {
  const { service, element, article } = await open({
    QN_PRICE_SCHEDULE_LINES: [
      line(5, DOOR, { END_DATE: '2026-06-29' }),
      line(6, DOOR, { START_DATE: '2026-06-30', END_DATE: '2026-06-30' }),
      line(7, DOOR, { END_DATE: '0000-00-00' }),
      line(8, DOOR, { START_DATE: '2026-07-01' }),
    ],
    QN_COMPONENTS: [{ ID: COMPONENT.door, ID_BUILDING_TRADE: TRADE.joinery, ID_COMPONENT_CATEGORY: 1 }],
    QN_COMPONENT_CATEGORIES: [{ ID: 1, ID_DILAPIDATION: 1 }],
    QN_DILAPIDATION_SCALES: [{ ID: 1, ID_DILAPIDATION: 1, TYPE: 'T', MIN_TENANT_RANK: 1 }],
    QN_DILAPIDATION_SCALE_LINES: [{ ID_DILAPIDATION_SCALE: 1, START_YEAR: 0, IMPUTATION_PERCENTAGE: 60 }],
  });
  const door: Inspected = element('door');
  // Set on the object in the graph, not in a table. `element('door')` returns that same object
  // below, so the service sees the date. The scale's only line starts at year 0 with 60, hence the
  // share expected.
  door.fromArray({ commissioningDate: '2015-01-01' } as object);
  const data = await service.getVisitWorksCreationData(element('door'), article(DOOR));
  expect(idsOf(data.priceScheduleLines)).toEqual([LINE.door, LINE.suppliersDoor, 6, 7]);
  expect([data.priceScheduleLineIF?.get('id'), data.tenantShare]).toEqual([LINE.door, 60]);
  expect(Array.from(data.visitRoomMeters, (measure) => measure.get('quantity'))).toEqual([22]);

  // A room is no component, so the tenant's share is the whole 100, and the joint has no price on
  // the schedule for reports.
  const onRoom = await service.getVisitWorksCreationData(element('kitchen'), article(JOINT));
  expect([onRoom.priceScheduleLineIF, onRoom.tenantShare]).toEqual([undefined, 100]);
});

const NEXT_YEARS = 21;

// Each case dates the line of the present schedule, then that of the next, and names the line
// chosen for reports and those offered. Where both are valid, the later start wins. Where neither
// is, a line is still named for reports, but it is not offered.
test.each<[string, dates: [object, object], number, number[]]>([
  ['the later begins next year', [{}, { START_DATE: '2027-01-01' }], LINE.door, [LINE.door]],
  ['the later has taken over', [{ END_DATE: '2025-12-31' }, {}], NEXT_YEARS, [NEXT_YEARS]],
  ['both have a price for the day', [{}, { START_DATE: '2026-01-01' }], NEXT_YEARS, [NEXT_YEARS]],
  ['neither says from when', [{ START_DATE: null }, { START_DATE: null }], NEXT_YEARS, [NEXT_YEARS]],
  ['neither has one', [{ END_DATE: '2025-12-31' }, { START_DATE: '2027-01-01' }], NEXT_YEARS, []],
])(
  'of two active schedules for reports, the visit’s day decides: %s',
  async (_, [present, next], expected, offered) => {
    const onDoor = { ID_ARTICLE: DOOR, ID_VAT: 1, START_DATE: '2020-01-01' };
    const { service, element, article } = await open({
      QN_PRICE_SCHEDULES: [{ ID: 3, ID_SOCIETE: COMPANY, REFERENCE: 'EDL', ACTIVE: 1 }],
      QN_PRICE_SCHEDULE_LINES: [
        { ...onDoor, ID: LINE.door, ID_PRICE_SCHEDULE: SCHEDULE.reports, ...present },
        { ...onDoor, ID: NEXT_YEARS, ID_PRICE_SCHEDULE: 3, ...next },
      ],
    });
    // The article counts as priced for reports even in the case where no line is valid that day.
    expect(article(DOOR).get('IFPriceScheduleLinked')).toBe(true);
    const data = await service.getVisitWorksCreationData(element('hall'), article(DOOR));
    expect(data.priceScheduleLineIF?.get('id')).toBe(expected);
    // The schedule has to be the very object the chosen line links to, since the service compares
    // schedules by identity when it drops lines.
    expect(data.priceScheduleIF).toBe(data.priceScheduleLineIF?.get('priceSchedule'));
    // With two valid lines for reports, only the chosen one is offered: the other schedule is the
    // same tariff, overtaken. The supplier's line stays in each case.
    expect(idsOf(data.priceScheduleLines)).toEqual([...offered, LINE.suppliersDoor]);
  },
);

test('prepares works that hang on their element alone once they are saved', async () => {
  const { service, element, rows } = await open();
  // Given a type, the result lacks the other key altogether, rather than holding it undefined.
  expect(Object.keys(service.prepareVisitWorks(element('hall'), 'W'))).toEqual(['visitWorkWork']);
  const { visitWorkTenant, visitWorkWork } = service.prepareVisitWorks(element('joinery'));
  for (const work of [visitWorkTenant, visitWorkWork])
    await service.saveVisitWork(work.fromArray({ idPriceScheduleLine: LINE.door, quantity: 1 }));
  // The works were linked to the trade as an object, and the save turns that into its id, 203. The
  // room column stays empty, although the trade is in a room.
  expect(
    await rows(
      'SELECT TYPE, WITHDRAWAL_ORDER, ID_VISIT_ROOM FROM QN_VISIT_WORKS WHERE ID_VISIT_ROOM_BUILDING_TRADE = 203',
    ),
  ).toEqual(['T', 'W'].map((TYPE) => ({ TYPE, WITHDRAWAL_ORDER: 0, ID_VISIT_ROOM: null })));
  // The graph was not reloaded, so the saves themselves put 204 and 205 on the trade. They come
  // before 202, which was there already.
  expect(idsOf(service.extractVisitWorks(element('joinery')))).toEqual([204, 205, 202]);
});
