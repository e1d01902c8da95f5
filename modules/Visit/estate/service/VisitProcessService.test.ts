/*
 * Exercises the walk that gives one general state to a home's rooms, trades and components, and
 * the making of a room from a model, against a small database and the graph on top of it. A test
 * calls `open()` for its own prepared data, runs one operation of the service, then compares a
 * string of stored states with the expected one. Where a loaded home is involved, its elements are
 * checked too, since graph and rows must agree even after a failed save.
 */
import { expect, test } from 'vitest';
import { required } from 'orvane/db/MissingRowError';
import { childrenOf, elementsFrom, type Inspected } from 'visit/estate/elements';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { openGraph } from 'visit/testing/openGraph';
import { COMPONENT, MOVE_OUT, ROOM, STATE, TRADE } from 'visit/testing/smallAgency';
import VisitProcessService from './VisitProcessService';

const { VISIT_ROOM, VISIT_ROOM_BUILDING_TRADE, VISIT_ROOM_COMPONENT, WITHOUT_STATE } =
  VisitProcessService.INFO;
const TABLES = ['QN_VISIT_ROOMS', 'QN_VISIT_ROOM_BUILDING_TRADES', 'QN_VISIT_ROOM_COMPONENTS'];

/** All is worn (2) and was good (1), but the first two rows of each level: they have no state, and the first had none. */
async function open() {
  // The rows start at number 201, so `ID <= 202` takes two per table. The states are cleared in
  // SQL before a test loads the home, so that the graph reads the prepared values.
  const device = await openGraph(inspectedHome(MOVE_OUT));
  await device.db.query(`DELETE FROM QN_VISIT_ROOM_COMPONENTS WHERE REFERENCE = 'hall door'`);
  for (const table of TABLES) {
    await device.db.query(`UPDATE ${table} SET ID_GENERAL_STATE = NULL WHERE ID <= 202`);
    await device.db.query(`UPDATE ${table} SET ID_PREV_GENERAL_STATE = NULL WHERE ID = 201`);
  }
  // `group_concat` skips nulls, so `ifnull` puts a dash in their place and a digit's position
  // still tells its row. Untouched, the three groups read `-- --222 --2222`: two rooms, five
  // trades, six components.
  const levels = TABLES.map(
    (table) => `(SELECT group_concat(ifnull(ID_GENERAL_STATE, '-'), '') FROM ${table})`,
  );
  return {
    ...device,
    process: await device.services.get('visit-process-service'),
    bad: await device.graph.getGeneralState(STATE.bad),
    /** Of the rooms, the trades and the components, by their numbers. */
    states: async () => (await device.rows(`SELECT ${levels.join(` || ' ' || `)} AS STATES`))[0]?.['STATES'],
  };
}

// With the previous state, '-1 11222 -12222' comes about thus: room 201 has no previous state and
// stays empty, while 202 takes its 1. Trade 201 has none either, yet gets 1 from trade 202, under
// which it is folded. Component 201 stays empty, 202 takes 1, and the rows that already had 2 keep
// it.
test.each([
  ['bad', 'rooms, by default', 0, '33 --222 --2222'],
  ['bad', 'no level', WITHOUT_STATE, '-- --222 --2222'],
  ['bad', 'trades', VISIT_ROOM_BUILDING_TRADE, '33 33333 --2222'],
  ['bad', 'components', VISIT_ROOM_COMPONENT, '33 33333 333333'],
  ['bad', 'components without state', VISIT_ROOM_COMPONENT | WITHOUT_STATE, '33 33222 332222'],
  ['previous', 'components', VISIT_ROOM_COMPONENT, '-1 11111 -11111'],
  ['previous', 'components without state', VISIT_ROOM_COMPONENT | WITHOUT_STATE, '-1 11222 -12222'],
])('the %s state, down to %s', async (name, _, flags, expected) => {
  const { process, home, bad, states } = await open();
  const shown = await home();
  await process.visitEstateChildsGeneralStateInit(
    shown,
    name === 'bad' ? bad : process.getPrevStatePrototype(),
    flags,
  );
  expect(await states()).toBe(expected);
  // The link must follow the number; setting only `idGeneralState` would leave a screen showing
  // the old state.
  for (const element of elementsFrom(shown) as Inspected[])
    expect(element.get('generalState.id')).toBe(element.get('idGeneralState'));
});

// The new home carries only its number, so its missing room list makes the service query the
// store, and likewise further down.
test('a home whose lists are not loaded is walked in the database', async () => {
  const { process, services, bad, states } = await open();
  const home = (await services.get('visitEstate-store')).create().set('id', MOVE_OUT);
  await process.visitEstateChildsGeneralStateInit(home, bad, VISIT_ROOM_COMPONENT);
  expect(await states()).toBe('33 33333 333333');
});

// The expected strings show the order of the walk: the second room is finished with its trades and
// components before the kitchen is tried. When joinery fails, both rooms are therefore stored as 3
// but no kitchen trade is.
test.each([
  ['a room', 'QN_VISIT_ROOMS', 'kitchen', '-3 --233 --2233', null],
  ['a trade', 'QN_VISIT_ROOM_BUILDING_TRADES', 'joinery', '33 --233 --2233', STATE.worn],
  ['a folded sub-trade', 'QN_VISIT_ROOM_BUILDING_TRADES', 'taps', '33 -3333 --2333', STATE.bad],
])(
  '%s that can’t be saved ends the walk, and the graph shows what is stored',
  async (_, table, name, stored, shown) => {
    const { process, home, bad, states, refuse } = await open();
    const loaded = await home();
    await refuse('UPDATE', table, `OLD.REFERENCE = '${name}'`);
    await expect(
      process.visitEstateChildsGeneralStateInit(loaded, bad, VISIT_ROOM_COMPONENT),
    ).rejects.toThrow();
    const elements: Inspected[] = elementsFrom(loaded);
    // The sub-trade is looked up through plumbing, the trade it is folded under. Plumbing's own
    // row was written before the one of taps failed, so it keeps the bad state instead of going
    // back.
    const last = elements.find((each) => each.get('reference') === name.replace('taps', 'plumbing'));
    expect([await states(), last?.get('idGeneralState'), last?.get('generalState.id')]).toEqual([
      stored,
      shown,
      shown,
    ]);
  },
);

// The service recognises this state by identity, so a second object with equal values would be
// taken for an ordinary state.
test('the previous state is one object, in no list of the graph', async () => {
  const { process, graph, home } = await open();
  const previous = process.getPrevStatePrototype();
  (await graph.listGeneralStates()).push(previous);
  await process.visitEstateChildsGeneralStateInit(await home(), previous, VISIT_ROOM);
  expect(process.getPrevStatePrototype()).toBe(previous);
  expect(await graph.listGeneralStates()).not.toContain(previous);
});

// The kitchen's new state is set but not saved, hence the two dashes for the rooms. Its three
// trades and four components get 3; those of the other room keep 2.
test('a room passes its own state down', async () => {
  const { process, services, states } = await open();
  const kitchen = await (await services.get('visitRoom-store')).get({ reference: 'kitchen' });
  await process.visitRoomChildsGeneralStateInit(required(kitchen, 'Pièce').set('idGeneralState', STATE.bad));
  expect(await states()).toBe('-- 33322 333322');
});

test('a room is made from a model, with the components of sub-trades under one main trade', async () => {
  const { process, services, home, writes } = await open();
  const [rooms, models, lines] = await services.get([
    'visitRoom-store',
    'roomModel-store',
    'roomModelComponent-store',
  ]);
  const [room, model] = [
    rooms.create().fromArray({ idRoom: ROOM.cellar, commissioningDate: '2001-02-03' }),
    models.create(),
  ];
  // A model without a component list is refused before anything is added to the room, so the same
  // room serves again below.
  await expect(process.visitRoomGeneration(room, await home(), model)).rejects.toThrow('introuvables');
  await writes();
  // Number 99 matches no component, so its line is skipped with a warning and the others still go
  // through.
  const ids = [COMPONENT.tap, 99, COMPONENT.sink];
  model.set(
    'roomModelComponents',
    ids.map((idComponent) => lines.create().fromArray({ idComponent, quantity: 2 })),
  );
  const made = await process.visitRoomGeneration(room, await home(), model);
  expect(childrenOf(made)).toHaveLength(1);
  expect(elementsFrom(made).map((element) => element.toArray())).toMatchObject([
    { idRoom: ROOM.cellar, idVisitEstate: MOVE_OUT },
    { idBuildingTrade: TRADE.plumbing },
    { idComponent: COMPONENT.sink, quantity: 2, commissioningDate: '2001-02-03' },
    { idComponent: COMPONENT.tap },
  ]);
  // One write each for the room, the single trade and the two components.
  expect(await writes()).toHaveLength(4);
});
