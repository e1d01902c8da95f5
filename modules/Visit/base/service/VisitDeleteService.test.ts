/*
 * Deletes rooms, trades, observations and the content of a home on an opened device, and checks
 * the outcome mostly by the names of the rows. `open` gives a test its own device, a loaded home
 * and the bare stores, so that the same row can be deleted with its lists filled or not. Two
 * readers serve the checks: `deleted` tells in which order rows went, `left` what still stands in
 * the room tables. Several cases go through the older service too, which has to keep the same
 * rules.
 */
import { expect, test } from 'vitest';
import PlainError from 'orvane/base/PlainError';
import { replaceData } from 'orvane/db/generation';
import { required } from 'orvane/db/MissingRowError';
import List from 'observer/List';
import INFO from 'visit/base/const/INFO';
import { childrenOf } from 'visit/estate/elements';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { openVisits } from 'visit/testing/openVisits';
import { MOVE_IN, MOVE_OUT, TRADE } from 'visit/testing/smallAgency';

const ROOM_TABLES = ['ROOMS', 'ROOM_METERS', 'ROOM_BUILDING_TRADES', 'ROOM_COMPONENTS', 'COMMENTS', 'WORKS'];

async function open() {
  const device = await openVisits(inspectedHome(MOVE_IN));
  const { services, rows } = device;
  const [deletion, older, loader, homes, rooms, trades] = await services.get([
    'visit/visit-delete-service',
    'delete-service',
    'visit-info-service',
    'visitEstate-store',
    'visitRoom-store',
    'visitRoomBuildingTrade-store',
  ]);
  const bareHome = async () => required(await homes.get({ id: MOVE_IN }), 'Logement');
  const home = await loader.getVisitEstateInfo(await bareHome(), INFO.ROOM_COMPONENT | INFO.COMMENT);
  const room = (rank: number) => required(home.get('visitRooms')?.get(rank), 'Pièce');
  // A row without a reference is named `photo`, which is how photos appear in the expected lists.
  const names = async (sql: string) => (await rows(sql)).map(({ REFERENCE }) => String(REFERENCE ?? 'photo'));
  return {
    ...device,
    deletion,
    older,
    rooms,
    trades,
    home,
    bareHome,
    hall: room(0),
    kitchen: room(1),
    // The journal's ids give the order of the deletions, so an expected list also proves that
    // children go before their parent.
    deleted: () => names('SELECT REFERENCE FROM JOURNALSYNC ORDER BY JOURNALSYNCID'),
    // `UNION ALL` keeps equal names apart, which matters once two visits hold the same home. It
    // promises no order, hence the sorting where whole results are compared.
    left: () =>
      names(ROOM_TABLES.map((name) => `SELECT REFERENCE FROM QN_VISIT_${name}`).join(' UNION ALL ')),
  };
}

test('a room goes after all that hangs on it, and each element leaves its list', async () => {
  const { deletion, home, kitchen, hall, deleted } = await open();
  expect(await deletion.deleteVisitRoom(kitchen)).toBe(true);
  // The room's meter, observations and work go first, then its trades one by one, and the room
  // last. The same holds further down: `photo` goes before `on tap`, and that before `tap`.
  expect((await deleted()).join(', ')).toBe(
    [
      'wall, on kitchen, old on kitchen, kitchen order',
      'new door, door, on joinery, joinery',
      'sink, photo, on tap, new tap, tap, pipe, on taps, taps, plumbing',
      'kitchen',
    ].join(', '),
  );
  // The objects follow the rows: the home's list keeps only the hall, and the kitchen's own lists
  // end empty.
  expect([childrenOf(home), childrenOf(kitchen)]).toEqual([[hall], []]);
});

test('a trade of the graph takes the sub-trades that are folded under it, and leaves its room', async () => {
  const { deletion, services, deleted } = await open();
  const graph = await services.get('visit/visit-info-service');
  await graph.getVisitContent(await graph.retrieveVisit(MOVE_IN));
  const plumbing = required(await graph.retrieveVisitRoomBuildingTrade(102), 'Corps d’état');
  await deletion.deleteVisitRoomBuildingTrade(plumbing);
  // Only the end is fixed: the sub-trade's observation, the sub-trade, then the trade that was
  // asked for. The components may go in another order before them.
  expect((await deleted()).slice(-3)).toEqual(['on taps', 'taps', 'plumbing']);
  expect(await deleted()).toEqual(expect.arrayContaining(['pipe', 'tap', 'sink']));
  expect(plumbing.get('visitRoom.visitRoomBuildingTrades')).toHaveLength(1);
});

test.each(['loaded', 'bare', 'with empty lists', 'by the older service'] as const)(
  'rooms deleted %s leave nothing behind, and take nothing of another visit',
  async (how) => {
    const { deletion, older, hall, kitchen, rooms, left, rows, add } = await open();
    const before = await left();
    await add(inspectedHome(MOVE_OUT));
    // Rooms listed by the store come without their lists, so what hangs on them has to be found in
    // the database.
    for (const room of how === 'loaded' ? [hall, kitchen] : await rooms.list({ idVisitEstate: MOVE_IN })) {
      // An empty list is no proof that nothing is there: the tables must be searched all the same.
      if (how === 'with empty lists')
        room.fromArray({ visitRoomMeters: new List(), visitRoomBuildingTrades: new List() });
      await (how === 'by the older service' ? older : deletion).deleteVisitRoom(room);
    }
    // The other visit was added after `before` was read and holds the same names, so its untouched
    // rows equal `before`. The two observations on the first home hang on no room, and stay as
    // well.
    expect((await left()).toSorted()).toEqual([...before, 'on home', 'old on home'].toSorted());
    // Each home has two photos, one within the kitchen and one on the home itself. Of these four
    // only the first visit's kitchen photo goes, which leaves three.
    expect(await rows('SELECT REFID FROM QNR_FICHIERS')).toEqual([101, 201, 202].map((REFID) => ({ REFID })));
  },
);

test('a sub-trade that stands in for its main trade takes the other sub-trades along', async () => {
  const { deletion, hall, deleted } = await open();
  await deletion.deleteVisitRoomBuildingTrade(required(hall.get('visitRoomBuildingTrades')?.get(0), 'Corps'));
  // `hall basins` is the trade that was asked for, so it goes last; `hall taps` is folded under it
  // and goes just before.
  expect(await deleted()).toEqual(['hall sink', 'hall door', 'hall tap', 'hall taps', 'hall basins']);
});

test('a folded sub-trade takes only its own components, and a trade of the graph only what it holds', async () => {
  const { deletion, trades, kitchen, deleted } = await open();
  const trade = async (reference: string) => required(await trades.get({ reference }), 'Corps d’état');
  await deletion.deleteVisitRoomBuildingTrade(await trade('hall taps'));
  const plumbing = await trade('plumbing');
  // Knowing its room makes this a trade of the graph: its missing list of sub-trades then counts
  // as none, and its empty component list is believed. Hence `plumbing` goes alone.
  plumbing.fromArray({ visitRoom: kitchen, visitRoomComponents: new List() });
  await deletion.deleteVisitRoomBuildingTrade(plumbing);
  expect(await deleted()).toEqual(['hall tap', 'hall taps', 'plumbing']);
});

test.each(['deletion', 'older'] as const)('%s: a row that stays keeps all above it', async (name) => {
  const device = await open();
  const { home, hall, kitchen, refuse, left } = device;
  // The photo under the tap can't go, so its observation, the tap and the kitchen must stay, in
  // the tables and in the home's list.
  const allow = await refuse('DELETE', 'QNR_FICHIERS');
  await expect(device[name].deleteVisitRoom(kitchen)).rejects.toThrow(PlainError);
  expect(await left()).toEqual(expect.arrayContaining(['on tap', 'tap', 'kitchen']));
  expect(childrenOf(home)).toEqual([hall, kitchen]);
  await allow();
  await device.deletion.deleteVisitRoom(kitchen);
  expect(childrenOf(home)).toEqual([hall]);
});

test('an element that was never saved has no children, however many orphans there are', async () => {
  const { deletion, older, rooms, trades, kitchen, deleted } = await open();
  // It names the same room and trade as the saved joinery, whose components must not be taken for
  // its own.
  const trade = trades.create().fromArray({ idVisitRoom: kitchen.get('id'), idBuildingTrade: TRADE.joinery });
  const shown = new List([trade]);
  expect(await deletion.deleteVisitRoomBuildingTrade(trade)).toBe(false);
  await older.deleteVisitBuildingTrade(trade);
  for (const service of [deletion, older]) await service.deleteVisitRoom(rooms.create());
  // Nothing was deleted, yet the unsaved trade has left the list that showed it.
  expect([await deleted(), shown.length]).toEqual([[], 0]);
});

test('an observation whose photo has gone before it is deleted all the same', async () => {
  const { deletion, home, deleted } = await open();
  const comment = required(home.get('visitComments')?.get(0), 'Observation');
  const photo = required(comment.get('photo'), 'Photo');
  await deletion.deleteVisitCommentPhoto(photo);
  expect(await deletion.deleteVisitComment(comment)).toBe(true);
  expect((await deleted()).at(-1)).toBe('on home');
});

test('an element from before an import deletes nothing: its number may be another’s', async () => {
  const { deletion, older, kitchen, deleted } = await open();
  // The import changes no row, so the refusal below comes from the age of the objects alone.
  await replaceData(() => Promise.resolve());
  for (const service of [deletion, older])
    await expect(service.deleteVisitRoom(kitchen)).rejects.toThrow('renouvelées');
  expect(await deleted()).toEqual([]);
});

test('the content of a home is its keys and observations, and those of its rooms; the older service takes the rooms', async () => {
  const { deletion, older, bareHome, deleted, left } = await open();
  await deletion.deleteVisitEstateContent(await bareHome());
  expect((await deleted()).join(', ')).toBe(
    'key, photo, on home, old on home, on kitchen, old on kitchen, kitchen order',
  );
  // The rooms and their trades were still there. `left` reads only the room tables, so it says
  // nothing of the home's own row.
  await older.deleteVisitEstateContent(await bareHome());
  expect(await left()).toEqual([]);
});
