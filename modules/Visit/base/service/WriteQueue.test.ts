/*
 * Starts saves and deletions on one small visit without waiting between them, then counts the
 * stored rows to see that a deletion also takes what was still being written. Each case opens its
 * own graph with one kitchen, one trade and one window, plus a door, an observation and a photo
 * that exist only in memory. The last test looks at the graph instead of the tables: it is cleared
 * while a deletion is pending, and must come back without the room.
 */
import { expect, test, vi } from 'vitest';
import { required } from 'orvane/db/MissingRowError';
import { openGraph, outline } from 'visit/testing/openGraph';
import { COMPONENT, MOVE_OUT, ROOM, TRADE } from 'visit/testing/smallAgency';

/**
 * The expected arrays below are read by position, so their numbers must follow this order.
 */
const TABLES = [
  'QN_VISIT_ROOM_BUILDING_TRADES',
  'QN_VISIT_ROOM_COMPONENTS',
  'QN_VISIT_COMMENTS',
  'QNR_FICHIERS',
];

/** A kitchen with a window, and an observation on that with its photo, neither of them saved yet. */
async function open() {
  // The component row names its room but no trade, yet `joinery` is reached through the window:
  // the trade row has to suit that component. The model lists each entry of `COMPONENT`, so
  // applying it gives the deletion something to race with.
  const device = await openGraph({
    QN_VISIT_ROOMS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.kitchen }],
    QN_VISIT_ROOM_BUILDING_TRADES: [{ ID: 1, ID_VISIT_ROOM: 1, ID_BUILDING_TRADE: TRADE.joinery }],
    QN_VISIT_ROOM_COMPONENTS: [{ ID: 1, ID_VISIT_ROOM: 1, ID_COMPONENT: COMPONENT.window }],
    QN_ROOM_MODELS: [{ ID: 1, ID_ROOM: ROOM.kitchen }],
    QN_ROOM_MODEL_COMPONENTS: Object.values(COMPONENT).map((ID) => ({
      ID,
      ID_ROOM_MODEL: 1,
      ID_COMPONENT: ID,
    })),
  });
  const { graph, services, rows } = device;
  const [components, deletion, files, comments, hardware] = await services.get([
    'visitRoomComponent-store',
    'visit/visit-delete-service',
    'visit-file-service',
    'visitComment-service',
    'hardware-interface',
  ]);
  vi.spyOn(hardware, 'getPhoto').mockResolvedValue('bmV3IQ==');
  const window = required(await graph.retrieveVisitRoomComponent(1), 'Composant');
  const kitchen = required(window.get('visitRoom'), 'Pièce');
  return {
    ...device,
    deletion,
    files,
    window,
    kitchen,
    joinery: required(window.get('visitRoomBuildingTrade'), 'Corps d’état'),
    door: components.create().fromArray({ visitRoom: kitchen, idComponent: COMPONENT.door }),
    model: required((await graph.listRoomModels())[0], 'Modèle'),
    comment: comments.prepareVisitComment(window).set('comment', 'Fêlée'),
    photo: await files.getPhoto(),
    /** The trades, components, observations and photos that are stored. */
    counts: () => Promise.all(TABLES.map(async (table) => (await rows(`SELECT ID FROM ${table}`)).length)),
  };
}

/**
 * Both calls are made while the array is built, so the second begins before the first has settled.
 * Awaiting one inside would remove the overlap.
 */
type Gestures = (opened: Awaited<ReturnType<typeof open>>) => Promise<unknown>[];

// Storage starts at [1, 1, 0, 0]. Deleting the window while the door is added gives 1 - 1 + 1 = 1
// component; deleting the trade takes the door too, hence 0.
test.each<[string, Gestures, number[]]>([
  [
    'a new observation',
    ({ graph, deletion, comment }) => [graph.saveVisitComment(comment), deletion.deleteVisitComment(comment)],
    [1, 1, 0, 0],
  ],
  [
    'a component with a new observation',
    ({ graph, deletion, comment, window }) => [
      graph.saveVisitComment(comment),
      deletion.deleteVisitRoomComponent(window),
    ],
    [1, 0, 0, 0],
  ],
  [
    'an observation whose photo was to follow',
    ({ graph, deletion, files, comment, photo }) => [
      graph.saveVisitComment(comment).then(() => files.savePhoto(photo, comment)),
      deletion.deleteVisitComment(comment),
    ],
    [1, 1, 0, 0],
  ],
  [
    'a room that a model is filling',
    ({ graph, deletion, model, kitchen }) => [
      graph.applyRoomModel(model, kitchen),
      deletion.deleteVisitRoom(kitchen),
    ],
    [0, 0, 0, 0],
  ],
  [
    'a trade, on whose component an observation is written while the deletion waits',
    ({ graph, deletion, joinery, comment }) => [
      deletion.deleteVisitRoomBuildingTrade(joinery),
      graph.saveVisitComment(comment),
    ],
    [0, 0, 0, 0],
  ],
  [
    'a trade that is given another component while the deletion waits',
    ({ graph, deletion, joinery, door }) => [
      deletion.deleteVisitRoomBuildingTrade(joinery),
      graph.saveVisitRoomComponent(door),
    ],
    [0, 0, 0, 0],
  ],
  [
    'a component, beside which another is added while the deletion waits',
    ({ graph, deletion, window, door }) => [
      deletion.deleteVisitRoomComponent(window),
      graph.saveVisitRoomComponent(door),
    ],
    [1, 1, 0, 0],
  ],
])('a deletion leaves nothing of what was still being saved: %s', async (_, gestures, expected) => {
  const opened = await open();
  // A save may be rejected once its parent is gone, and that is no failure here. Waiting for both
  // also keeps the count from running too early.
  await Promise.allSettled(gestures(opened));
  expect(await opened.counts()).toEqual(expected);
});

test('the graph that follows a clear lacks what was still being deleted', async () => {
  const { graph, deletion, home, model, kitchen } = await open();
  await graph.applyRoomModel(model, kitchen);
  const deleting = deletion.deleteVisitRoom(kitchen);
  graph.clearCache();
  // Must be read before the deletion is awaited, or the overlap would go untested.
  const shown = outline(await home());
  await deleting;
  expect(shown).toBe('');
});
