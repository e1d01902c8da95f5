/*
 * Runs two services on seeded tables: one picks the ready-made texts that suit an element, the
 * other lists the observations made on it. Elements are mostly created in memory, with just the
 * ids that the services read.
 */
import { expect, test } from 'vitest';
import type { VisitElement } from 'visit/estate/elements';
import { openVisits } from 'visit/testing/openVisits';
import { COMPONENT, ROOM, TRADE } from 'visit/testing/smallAgency';

test('each element is offered the texts that were written for it', async () => {
  const { services, hide } = await openVisits({
    QN_VISIT_ROOMS: [{ ID: 1, ID_ROOM: ROOM.kitchen }],
    QN_COMMENT_MODELS: [
      { COMMENT: 'Propre' },
      { COMMENT: 'encombré' },
      { COMMENT: 'Gras', ID_ROOM: ROOM.kitchen },
      { COMMENT: 'Fuite', ID_BUILDING_TRADE: TRADE.plumbing },
      { COMMENT: 'Siphon', ID_BUILDING_TRADE: TRADE.plumbing, ID_ROOM: ROOM.kitchen },
      { COMMENT: 'Gelé', ID_BUILDING_TRADE: TRADE.plumbing, ID_ROOM: ROOM.cellar },
      { COMMENT: 'Goutte', ID_BUILDING_TRADE: TRADE.plumbing, ID_COMPONENT: COMPONENT.tap },
    ],
  });
  const [models, homes, rooms, trades, components, catalogue] = await services.get([
    'commentModel-service',
    'visitEstate-store',
    'visitRoom-store',
    'visitRoomBuildingTrade-store',
    'visitRoomComponent-store',
    'buildingTrade-store',
  ]);
  const texts = async (element: VisitElement) =>
    (await models.getCommentModelList(element)).map((model) => model.get('comment'));
  // The table is hidden before the first successful load, because the service keeps its models
  // once it has them. The same service must answer after show(), so a failed load must not be
  // kept.
  const show = await hide('QN_COMMENT_MODELS');
  await expect(texts(homes.create())).rejects.toThrow();
  await show();

  // Only the room's id is given, so the service has to fetch the room to learn that it is a
  // kitchen.
  const taps = trades
    .create()
    .fromArray({ idVisitRoom: 1, buildingTrade: await catalogue.get({ id: TRADE.taps }) });
  const elements = [
    homes.create(),
    rooms.create().set('idRoom', ROOM.kitchen),
    taps,
    components.create().set('idComponent', COMPONENT.tap),
    components.create(),
  ];
  // For the estate, 'encombré' precedes 'Propre', so case does not count in the order. For the
  // taps, 'Siphon' precedes 'Fuite' because texts for the kind of room come first; 'Gelé' belongs
  // to another room and 'Goutte' to a component. The component without an id gets nothing, not the
  // estate's general texts.
  expect(await Promise.all(elements.map(texts))).toEqual([
    ['encombré', 'Propre'],
    ['Gras'],
    ['Siphon', 'Fuite'],
    ['Goutte'],
    [],
  ]);
});

test('an element’s observations end with one to write into, unless it has one', async () => {
  const { services } = await openVisits({
    QN_VISIT_COMMENTS: [
      { ID: 1, ID_VISIT_ROOM: 1, TYPE: 'O' },
      { ID: 2, ID_VISIT_ROOM: 2, TYPE: 'N' },
    ],
  });
  const [comments, rooms] = await services.get(['visitComment-service', 'visitRoom-store']);
  const listed = async (id: number | null) =>
    [...(await comments.getVisitCommentsByVisitElement(rooms.create().set('id', id)))].map((one) => [
      one.get('id'),
      one.get('type'),
      one.get('idVisitRoom'),
    ]);
  // The 'O' observation does not count as one to write into, so an unsaved 'N' that already points
  // to the room follows it.
  expect(await listed(1)).toEqual([
    [1, 'O', 1],
    [null, 'N', 1],
  ]);
  expect(await listed(2)).toEqual([[2, 'N', 2]]);
  // A room that is not stored yet has no observations to find, and still gets the blank one.
  expect(await listed(null)).toEqual([[null, 'N', null]]);
});
