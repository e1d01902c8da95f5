/*
 * Runs saves through a graph opened on a small seeded database, then checks what the graph shows,
 * which statements were written and what the rows hold. Every test calls open, which seeds one
 * kitchen and hands back helpers that make unsaved rows. Ids follow the order of saving, so the
 * expected outlines depend on both the seeded rows and the order of the calls. Several tests start
 * saves together or clear the graph in between, to check that writes keep their order and that
 * objects held from before still work.
 */
import { expect, test, vi } from 'vitest';
import { required } from 'orvane/db/MissingRowError';
import { idsOf, openGraph, outline } from 'visit/testing/openGraph';
import { COMPONENT, LINE, MOVE_OUT, ROOM, STATE, TRADE, type Tables } from 'visit/testing/smallAgency';

/** The kitchen has taps and basins, and no plumbing: the taps stand in for it. */
const [KITCHEN, TAPS, BASINS, JOINERY] = [1, 1, 2, 3];

/**
 * Tables in `more` are spread last, so one of the same name replaces the default table whole
 * instead of adding to it. The seeded model is for a hall, and its second line names component 99,
 * which the catalogue lacks: each application adds three components out of four lines.
 */
async function open(more: Tables = {}) {
  const device = await openGraph({
    QN_VISIT_ROOMS: [
      { ID: KITCHEN, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.kitchen, ID_GENERAL_STATE: STATE.good },
    ],
    QN_VISIT_ROOM_BUILDING_TRADES: [
      { ID: TAPS, ID_BUILDING_TRADE: TRADE.taps, ID_GENERAL_STATE: STATE.worn },
      { ID: BASINS, ID_BUILDING_TRADE: TRADE.basins },
      { ID: JOINERY, ID_BUILDING_TRADE: TRADE.joinery },
    ].map((trade) => ({ ...trade, ID_VISIT_ROOM: KITCHEN })),
    QN_VISIT_ROOM_COMPONENTS: [{ ID: 1, ID_VISIT_ROOM: KITCHEN, ID_COMPONENT: COMPONENT.window }],
    QN_ROOM_MODELS: [{ ID: 1, ID_ROOM: ROOM.hall }],
    QN_ROOM_MODEL_COMPONENTS: [COMPONENT.tap, 99, COMPONENT.door, COMPONENT.sink].map(
      (ID_COMPONENT, rank) => ({
        ID: rank + 1,
        ID_ROOM_MODEL: 1,
        ID_COMPONENT,
        ID_LOCALIZATION: 1,
        QUANTITY: 2,
      }),
    ),
    ...more,
  });
  const { graph, services } = device;
  // The stores serve only to make rows here: nothing is written until a test hands a row to a
  // save.
  const [rooms, components, works, comments] = await services.get([
    'visitRoom-store',
    'visitRoomComponent-store',
    'visitWork-store',
    'visitComment-store',
  ]);
  return {
    ...device,
    kitchen: required(await graph.retrieveVisitRoom(KITCHEN), 'Pièce'),
    // Looked up at each call and not once on opening, since tests ask for trade 4, which exists
    // only after a save has made it.
    trade: async (id: number) => required(await graph.retrieveVisitRoomBuildingTrade(id), 'Corps d’état'),
    model: required((await graph.listRoomModels())[0], 'Modèle'),
    // Has no id until it is saved. The first hall then becomes room 2, since the kitchen has 1.
    newHall: () => rooms.create().fromArray({ idVisitEstate: MOVE_OUT, idRoom: ROOM.hall }),
    newComponent: (idComponent: number) =>
      components.create().fromArray({ idVisitRoom: KITCHEN, idComponent }),
    newWork: (idVisitRoomBuildingTrade: number) =>
      works.create().fromArray({ idVisitRoomBuildingTrade, idPriceScheduleLine: LINE.tap, quantity: 2 }),
    newComment: (idVisitRoomBuildingTrade: number) =>
      comments.create().fromArray({ idVisitRoomBuildingTrade }),
  };
}

test('a new element takes its place in the order, once, and only when it is stored', async () => {
  const { graph, home, newHall, newComponent, refuse } = await open();
  const [hall, door] = [newHall(), newComponent(COMPONENT.door)];
  // The insert fails until the returned function is called, which lets the same hall be saved
  // afterwards.
  const allow = await refuse('INSERT', 'QN_VISIT_ROOMS');
  await expect(graph.saveVisitRoom(hall)).rejects.toThrow();
  // Reads as room 1 with trade 3, which holds component 1, and then trade 1 without components.
  // Trade 2 is absent because the basins are folded under the taps.
  expect(outline(await home())).toBe('1(3(1) 1)');
  await allow();
  // The hall is passed twice, and its second save must find it already listed. In the order of the
  // calls the door becomes component 2 and the sink 3, after the window's 1.
  await Promise.all(
    [hall, hall, door, newComponent(COMPONENT.sink)].map((each) => graph.saveVisitChildElement(each)),
  );
  // The hall comes before the kitchen and the door before the window, so neither is simply added
  // at the end. The sink goes under the taps, which stand in for its main trade.
  expect(outline(await home())).toBe('2 1(3(2 1) 1(3))');
  expect(await graph.retrieveVisitRoomComponent(2)).toBe(door);

  await graph.saveVisitRoom(hall.set('idRoom', ROOM.cellar));
  expect([hall.get('room.label'), idsOf((await home()).get('visitRooms'))]).toEqual(['Cave', [2, 1]]);
});

test('the id decides over the link, and one that the catalogue lacks is stored all the same', async () => {
  const { graph, kitchen, rows } = await open();
  await graph.saveVisitRoom(kitchen.set('idGeneralState', STATE.bad).set('idPrevGeneralState', 99));
  // State 99 is in no catalogue row, so the link is null while the column keeps the number.
  expect([kitchen.get('generalState.id'), kitchen.get('prevGeneralState')]).toEqual([STATE.bad, null]);
  expect(await rows('SELECT ID_GENERAL_STATE now, ID_PREV_GENERAL_STATE was FROM QN_VISIT_ROOMS')).toEqual([
    { now: STATE.bad, was: 99 },
  ]);
});

test('an entity can be linked before it is saved, for a popup to show it', async () => {
  const { graph, kitchen, trade, newComponent, newComment, writes } = await open();
  const [door, comment] = [newComponent(COMPONENT.door), newComment(JOINERY)];
  expect([graph.hydrateVisitRoomComponent(door), graph.hydrateVisitComment(comment)]).toEqual([true, true]);
  expect(graph.hydrateVisitRoom(kitchen.set('idGeneralState', null))).toBe(false);
  expect([door.get('component.label'), idsOf(door.get('visitWorks'))]).toEqual(['Porte', []]);
  expect(comment.get('visitRoomBuildingTrade')).toBe(await trade(JOINERY));
  // Emptying the id empties the link as well, and linking alone has written nothing.
  expect([kitchen.get('generalState'), await writes()]).toEqual([null, []]);
});

test('a work and observations saved together on sub-trades share one new main trade', async () => {
  const { graph, kitchen, trade, newWork, newComment, writes } = await open();
  const work = newWork(TAPS);
  await Promise.all([
    graph.saveVisitComment(newComment(TAPS)),
    graph.saveVisitWork(work),
    graph.saveVisitComment(newComment(BASINS)),
  ]);
  // The seeded trades have ids 1 to 3, so the new main trade gets 4.
  const plumbing = await trade(4);
  // Three saves need the main trade, but only the first one inserts it; the other two find it
  // there. The trade is written before the first observation, which has to refer to its id.
  expect(await writes()).toEqual([
    'INSERT QN_VISIT_ROOM_BUILDING_TRADES',
    'UPDATE QN_VISIT_ROOM_BUILDING_TRADES',
    'INSERT QN_VISIT_COMMENTS',
    'INSERT QN_VISIT_WORKS',
    'INSERT QN_VISIT_COMMENTS',
  ]);
  // Taps and basins are both folded under trade 4, so neither is listed any more. The new trade
  // has taken over the state of the taps.
  expect([outline(kitchen), plumbing.get('generalState.id')]).toEqual(['3(1) 4', STATE.worn]);
  // Observations are listed with the newest first, hence 2 before 1.
  expect([idsOf(plumbing.get('visitComments')), idsOf(plumbing.get('visitWorks'))]).toEqual([[2, 1], [1]]);
  expect(work.get('totalAmount')).toBe(120);
});

test('a stored work leaves its sub-trade when it is saved', async () => {
  const { graph, trade } = await open({ QN_VISIT_WORKS: [{ ID: 1, ID_VISIT_ROOM_BUILDING_TRADE: TAPS }] });
  // The list itself is kept, not a copy, so the check below sees the work leave the same list that
  // a screen would be holding.
  const onTaps = (await trade(TAPS)).get('visitWorks');
  await graph.saveVisitWork(required(onTaps?.get(0), 'Travaux'));
  expect([idsOf(onTaps), idsOf((await trade(4)).get('visitWorks'))]).toEqual([[], [1]]);
});

test.each(['a work', 'a change of its own'])(
  'an observation on a stand-in follows to the main trade that %s brings, and so stays on screen and paper',
  async (cause) => {
    const { graph, trade, newWork, rows } = await open({
      QN_VISIT_COMMENTS: [{ ID: 1, ID_VISIT_ROOM_BUILDING_TRADE: TAPS, TYPE: 'N', COMMENT: 'Fuite' }],
    });
    const comment = required((await trade(TAPS)).get('visitComments')?.get(0), 'Observation');
    // With a work, the save of the new main trade carries along the observations of the trades
    // folded under it. Otherwise the observation asks for the main trade itself.
    await (cause === 'a work' ? graph.saveVisitWork(newWork(TAPS)) : graph.saveVisitComment(comment));
    expect(idsOf((await trade(4)).get('visitComments'))).toEqual([1]);
    expect(await rows('SELECT ID_VISIT_ROOM_BUILDING_TRADE AS ID FROM QN_VISIT_COMMENTS')).toEqual([
      { ID: 4 },
    ]);
  },
);

test('a trade passes its state on to those folded under it, which stay folded when they are saved', async () => {
  const { graph, kitchen, trade, rows } = await open();
  await graph.saveVisitRoomBuildingTrade((await trade(TAPS)).set('idGeneralState', STATE.bad));
  // The basins were seeded without a state, so theirs can only have come from the taps.
  expect(
    await rows(`SELECT ID FROM QN_VISIT_ROOM_BUILDING_TRADES WHERE ID_GENERAL_STATE = ${STATE.bad}`),
  ).toEqual([{ ID: TAPS }, { ID: BASINS }]);
  await graph.saveVisitRoomBuildingTrade(await trade(BASINS));
  expect(outline(kitchen)).toBe('3(1) 1');
});

test('nothing is placed under a deleted trade, nor stored where it would hang on nothing', async () => {
  const { graph, kitchen, trade, newComponent, newComment, newWork, writes } = await open();
  const joinery = await trade(JOINERY);
  await joinery.delete();
  await graph.saveVisitRoomComponent(newComponent(COMPONENT.door).set('visitRoomBuildingTrade', joinery));
  // The deleted trade still lists the window alone: the door was not added to it, although it was
  // linked to it.
  expect(idsOf(joinery.get('visitRoomComponents'))).toEqual([1]);
  expect(outline(kitchen)).toBe('1(2)');

  // Empties the log, so that the last check sees only what is written from here on.
  await writes();
  const isGone = { code: 'ROW_MISSING' };
  const comment = newComment(JOINERY).set('visitRoomBuildingTrade', joinery);
  await expect(graph.saveVisitComment(comment)).rejects.toMatchObject(isGone);
  await expect(graph.saveVisitWork(newWork(JOINERY))).rejects.toMatchObject(isGone);
  await kitchen.delete();
  await expect(graph.saveVisitRoomComponent(newComponent(COMPONENT.sink))).rejects.toMatchObject(isGone);
  // The three refused saves have left no statement behind: the holder is checked before anything
  // is written.
  expect(await writes()).toEqual(['DELETE QN_VISIT_ROOMS']);
});

test('a model applied twice at once adds its components twice and their main trades once', async () => {
  const { graph, model, newHall } = await open();
  const hall = newHall().fromArray({ idGeneralState: STATE.worn, commissioningDate: '2019-05-01' });
  await Promise.all([graph.applyRoomModel(model, hall), graph.applyRoomModel(model, hall)]);
  expect(outline(hall)).toBe('5(3 6) 4(4 7 2 5)');
  const door = await graph.retrieveVisitRoomComponent(3);
  expect(door?.toArray()).toMatchObject({
    idComponent: COMPONENT.door,
    idLocalization: 1,
    idGeneralState: STATE.worn,
    quantity: 2,
    finished: 0,
    commissioningDate: '2019-05-01',
  });
  expect(door?.get('visitRoomBuildingTrade.generalState.id')).toBe(STATE.worn);
});

test('a model stops at the first save that fails, and what is saved stays', async () => {
  const { graph, model, newHall, refuse } = await open();
  const hall = newHall();
  // Only doors are refused, so the tap before it in the model goes through.
  await refuse('INSERT', 'QN_VISIT_ROOM_COMPONENTS', `NEW.ID_COMPONENT = ${COMPONENT.door}`);
  await expect(graph.applyRoomModel(model, hall)).rejects.toThrow();
  // Trade 5 was made for the door just before the door failed, so it stays without components. The
  // sink comes later in the model and is never reached.
  expect(outline(hall)).toBe('5 4(2)');
});

test.each([false, true])(
  'what a screen holds from before a clear can be saved (loaded again: %s)',
  async (isLoaded) => {
    const { graph, home, kitchen, trade, model, newComment, rows } = await open();
    const [taps, window] = [
      await trade(TAPS),
      required(await graph.retrieveVisitRoomComponent(1), 'Composant'),
    ];
    // From here on the kitchen, taps and window are objects that the graph no longer holds. The
    // two runs differ in whether it has built new ones by the time of the saves.
    graph.clearCache();
    if (isLoaded) await home();

    await graph.saveVisitRoomComponent(window.set('idGeneralState', STATE.bad));
    expect([window.get('component.label'), window.get('generalState.id')]).toEqual(['Fenêtre', STATE.bad]);
    expect(window.get('visitRoom')).toBe(kitchen);
    for (const comment of [newComment(TAPS), newComment(TAPS)])
      await graph.saveVisitComment(comment.set('visitRoomBuildingTrade', taps));
    await graph.applyRoomModel(model, kitchen);

    // Both observations were linked to the old taps, and yet both end up on the one main trade.
    expect(await rows('SELECT DISTINCT ID_VISIT_ROOM_BUILDING_TRADE id FROM QN_VISIT_COMMENTS')).toEqual([
      { id: 4 },
    ]);
    expect(outline(await home())).toBe('1(3(3 1) 4(2 4))');
    expect((await graph.retrieveVisitRoomComponent(1))?.get('generalState.id')).toBe(STATE.bad);
  },
);

test('observations and works show on the element that a screen holds from before a clear', async () => {
  const { graph, services, trade } = await open();
  const [comments, works] = await services.get(['visitComment-service', 'visit-work-creation-service']);
  const joinery = await trade(JOINERY);
  graph.clearCache();
  const comment = comments.prepareVisitComment(joinery).set('comment', 'Rayée');
  await graph.saveVisitComment(comment);
  const { visitWorkTenant: work } = works.prepareVisitWorks(joinery);
  await graph.saveVisitWork(work.fromArray({ idPriceScheduleLine: LINE.tap, quantity: 1 }));
  expect([...(joinery.get('visitComments') ?? []), ...(joinery.get('visitWorks') ?? [])]).toEqual([
    comment,
    work,
  ]);
});

test('the graph that follows a clear has what was still being saved', async () => {
  const { graph, home, model, newHall } = await open();
  // Deliberately not awaited: the clear has to fall while the model is still being applied.
  const applying = graph.applyRoomModel(model, newHall());
  graph.clearCache();
  // The hall is complete before `applying` is awaited, so the new graph has waited for the writes
  // under way before reading.
  expect(outline(await home())).toBe('2(5(3) 4(4 2)) 1(3(1) 1)');
  await applying;
});

test('keys, statement lines and the record are saved into their visit', async () => {
  const { graph, visit, services } = await open({
    QN_LEAVING_REASONS: [{ ID: 1, LABEL: 'Mutation' }],
    QN_VISIT_TENANT_STATEMENTS: [{ ID: 1, ID_VISIT_IF: MOVE_OUT, ORDER: 2 }],
  });
  const [keys, account, consumptions] = await services.get([
    'visitKey-store',
    'statement/visitTenantStatement-store',
    'statement/visitMeterStatement-store',
  ]);
  const found = await graph.getVisitFinalStatement(await visit());
  const record = required(found.get('visitIF'), 'État des lieux');
  await graph.saveVisitKey(keys.create().fromArray({ idVisitEstate: MOVE_OUT, idKey: 2 }));
  await graph.saveVisitTenantStatement(account.create().fromArray({ idVisitIF: MOVE_OUT, order: 1 }));
  await graph.saveVisitMeterStatement(consumptions.create().fromArray({ idVisitIF: MOVE_OUT, order: '' }));
  expect(found.get('visitEstate.visitKeys')?.get(0)?.get('key.code')).toBe('B');
  // The new statement line has order 1 and the stored one order 2, so id 2 comes first.
  expect([idsOf(record.get('visitTenantStatements')), idsOf(record.get('visitMeterStatements'))]).toEqual([
    [2, 1],
    [1],
  ]);

  graph.clearCache();
  const again = await visit();
  const redraw = vi.fn();
  // The listener is on the new graph's record while the old object is saved, so it is called only
  // if the change is passed on and announced there.
  again.get('visitIF')?.on('update', redraw);
  await graph.saveVisitIF(record.set('idLeavingReason', 1));
  expect(redraw).toHaveBeenCalled();
  expect([record.get('leavingReason.label'), again.get('visitIF.leavingReason.label')]).toEqual([
    'Mutation',
    'Mutation',
  ]);
});
