/*
 * Checks how the office's reference lists are sorted, searched, filtered and linked, through a
 * graph opened on a small agency's tables. Each test opens a graph of its own and passes the rows
 * that matter to it, which join that agency's data, so the expected ids may mix both.
 */
import { expect, test } from 'vitest';
import { idsOf, openGraph } from 'visit/testing/openGraph';
import { COMPANY, COMPONENT, ROOM, TRADE } from 'visit/testing/smallAgency';

test('rooms come by order and then by the codes of their label, and are searched by label or code', async () => {
  const { graph } = await openGraph({
    QN_ROOMS: ['Étage (haut)', 'Salle de bain', 'WC'].map((LABEL, rank) => ({
      ID: 4 + rank,
      LABEL,
      ORDER: 0,
    })),
  });
  // Rooms 4 to 6 have order 0 and come first: "Salle", "WC", then "Étage", whose É has a higher
  // code than W. Case and the spaces around the keywords don't count, while accents and the order
  // of words do. A leading ^ asks for the start, so ^c doesn't find "WC"; a lone bracket is plain
  // text.
  const cases: [keywords: string | null, ids: number[]][] = [
    [null, [5, 6, 4, 1, 2, 3]],
    ['  ', [5, 6, 4, 1, 2, 3]],
    [' SALLE DE ', [5]],
    ['bain salle', []],
    ['étage', [4]],
    ['etage', []],
    ['kitchen', [ROOM.kitchen]],
    ['^c', [ROOM.kitchen, ROOM.cellar]],
    ['(haut', [4]],
    ['^$', []],
  ];
  for (const [keywords, ids] of cases)
    expect([keywords, idsOf(await graph.listRooms(keywords))]).toEqual([keywords, ids]);
  // The second argument says which rooms to leave out.
  expect(idsOf(await graph.listRooms('^c', (room) => room.get('id') === ROOM.cellar))).toEqual([
    ROOM.kitchen,
  ]);
  expect(idsOf(await graph.listKeys())).toEqual([2, 1]);
});

test('a company is offered its own active components, under their main trades', async () => {
  // Each variant below changes one field of this row: 6 is another company's, 7 is inactive, 8 has
  // no `ifType`. Component 9 only moves to trade 5, whose parent 99 doesn't exist; it is still
  // offered, but its trade isn't listed.
  const offered = {
    ID_SOCIETE: COMPANY,
    ACTIVE: 1,
    IF_TYPE: 1,
    ID_BUILDING_TRADE: TRADE.joinery,
    LABEL: 'Autre',
  };
  const { graph, visit } = await openGraph({
    QN_BUILDING_TRADES: [
      { ID: TRADE.plumbing, LABEL: 'Plomberie', ID_PICTOGRAM: 7 },
      { ID: 5, LABEL: 'Orphelin', ID_BUILDING_TRADE_PARENT: 99 },
    ],
    QN_COMPONENTS: [{ ID_SOCIETE: 2 }, { ACTIVE: 0 }, { IF_TYPE: 0 }, { ID_BUILDING_TRADE: 5 }].map(
      (other, rank) => ({
        ID: 6 + rank,
        ...offered,
        ...other,
      }),
    ),
    QNR_FICHIERS: [{ ID: 1, REFTABLE: 'QN_PICTOGRAMS', REFID: 7, DONNEES: 'AAAA' }],
  });
  const company = (await visit()).get('visitEstate.estate.companyEstate');
  const components = await graph.listComponents(company);
  const { window, door, tap, pipe, sink } = COMPONENT;
  expect(idsOf(components)).toEqual([9, window, door, tap, pipe, sink]);
  expect(components.at(-1)?.get('pictogram.donnees')).toBe('AAAA');
  expect(idsOf(await graph.listBuildingTradeWithComponents(company))).toEqual([
    TRADE.joinery,
    TRADE.plumbing,
  ]);
  expect(idsOf(await graph.listBuildingTradeWithComponents(company, 'robinet|évier'))).toEqual([
    TRADE.plumbing,
  ]);
});

test('a room has its models whichever of the two is asked for first', async () => {
  const { graph } = await openGraph({ QN_ROOM_MODELS: [{ ID: 1, ID_ROOM: ROOM.hall }] });
  const [model] = await graph.listRoomModels();
  const rooms = await graph.listRooms();
  expect(rooms.map((room) => idsOf(room.get('roomModels')))).toEqual([[1], [], []]);
  // The very object that was read with the models, not a second copy.
  expect(rooms[0]?.get('roomModels')?.[0]).toBe(model);
});

test('what a caller adds to a list is in no other caller’s', async () => {
  const { graph } = await openGraph();
  const lists: (() => Promise<unknown[]>)[] = [
    () => graph.listGeneralStates(),
    () => graph.listLocalizations(),
    () => graph.listBuildingTrades(),
  ];
  for (const list of lists) {
    (await list()).push('Ancien état');
    expect(await list()).not.toContain('Ancien état');
  }
});
