/*
 * Follows one visit from device to device through an office started for the test. The first device
 * transfers one visit into another, then deletes, judges, comments and repairs in the result, and
 * synchronises. A second device, opened only after that, must hold the same content. Both are
 * compared with one snapshot, taken after the last change and before the synchronisation.
 */
import { expect, onTestFinished, test } from 'vitest';
import { commands } from 'vitest/browser';
import { required } from 'orvane/db/MissingRowError';
import { openDevice } from 'synchro/testing/openDevice';
import { elementsFrom, worksFrom } from 'visit/estate/elements';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { contentOf } from 'visit/testing/contentOf';
import { openServices } from 'visit/testing/openServices';

/** Of the large manager: a visit before departure in a home of seven rooms, and its move-out. Each home has its visit's number. */
const [BEFORE, MOVE_OUT] = [5, 6];

test('a visit that is transferred and then changed reaches a second device whole', async () => {
  const office = await commands.startOffice({ large: { estates: 700, photos: 0 } });
  // Registered before anything else can fail, so the office is stopped even when an expectation
  // below is not met.
  onTestFinished(() => commands.stopOffice(office));
  const first = await openDevice(office);
  const services = await openServices(first.db);
  const [graph, copy, deletion, observations, files, photos, process] = await services.get([
    'visit/visit-info-service',
    'visit-copy-service',
    'visit/visit-delete-service',
    'visitComment-service',
    'visit-file-service',
    'photo-store',
    'visit-process-service',
  ]);
  const visit = async (id: number) => required(await graph.retrieveVisit(id), 'Visite');
  await copy.copyVisit(await visit(BEFORE), await visit(MOVE_OUT));
  const transferred = await contentOf(first.rows, MOVE_OUT);
  expect(transferred.elements).toHaveLength((await contentOf(first.rows, BEFORE)).elements.length);

  // The graph has served this visit before the transfer; without this, the home below could come
  // from its cache, lacking what was transferred.
  graph.clearCache();
  const home = required((await graph.getVisitContent(await visit(MOVE_OUT))).get('visitEstate'), 'Logement');
  const [deleted, judged] = home.get('visitRooms') ?? [];
  await deletion.deleteVisitRoom(required(deleted, 'Pièce'));
  const room = required(judged, 'Pièce');
  await process.visitRoomGeneralStateInit(
    room,
    (await graph.listGeneralStates()).at(-1),
    process.INFO.VISIT_ROOM_COMPONENT,
  );
  const component = elementsFrom(room).find((element) => element instanceof VisitRoomComponent);
  const comment = observations.prepareVisitComment(required(component, 'Composant')).set('comment', 'Fêlé');
  await graph.saveVisitComment(comment);
  // `btoa` accepts characters up to U+00FF only; the accent here is within that range.
  const picture = {
    donnees: btoa('fêlure'),
    type: 'image/jpeg',
    reftable: 'QN_VISIT_COMMENTS',
    date: '2026-06-30',
  };
  await files.savePhoto(photos.create().fromArray(picture), comment);
  const repair = required(worksFrom(home)[0], 'Travaux');
  await graph.saveVisitWork(repair.set('quantity', 3));
  const changed = await contentOf(first.rows, MOVE_OUT);
  // These three expectations show that the changes have reached the rows. Without them, the
  // comparisons below would also pass if nothing had been saved.
  expect(changed.elements.length).toBeLessThan(transferred.elements.length);
  expect(changed.comments).toContainEqual(
    expect.objectContaining({ COMMENT: 'Fêlé', DONNEES: picture.donnees }),
  );
  expect(changed.works).toContainEqual(expect.objectContaining({ TOTAL_AMOUNT: repair.get('totalAmount') }));

  await first.sync.start();
  // Selects the reasons rather than a count, so that a failure shows why an entry was not done.
  expect(
    await commands.queryOffice(office, `SELECT REASON FROM OFFICE_JOURNAL WHERE STATE <> 'done'`),
  ).toEqual([]);
  // The synchronisation must leave the device that sent the changes as it was.
  expect(await contentOf(first.rows, MOVE_OUT)).toEqual(changed);
  const second = await openDevice(office);
  expect(await contentOf(second.rows, MOVE_OUT)).toEqual(changed);
  expect(
    await second.rows(`SELECT TRANSFER_FINISHED, NEW_TENANT_CITY FROM QN_VISITS_IF WHERE ID = ${MOVE_OUT}`),
  ).toEqual([{ TRANSFER_FINISHED: 1, NEW_TENANT_CITY: 'Nantes' }]);
});
