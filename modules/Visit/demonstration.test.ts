import { expect, onTestFinished, test, vi } from 'vitest';
import { commands } from 'vitest/browser';
import { required } from 'orvane/db/MissingRowError';
import { openDevice } from 'synchro/testing/openDevice';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import { elementsFrom, worksFrom, type Inspected } from 'visit/estate/elements';
import { homeOf } from 'visit/testing/openGraph';
import { openServices } from 'visit/testing/openServices';

const [MOVE_OUT, OBSOLETE] = ['5002', '5006'];
const EVERYTHING = Object.values(INFO).reduce((all, flag) => all | flag);

test('every visit of the demonstration opens, is priced as it is stored, and takes over the one before', async () => {
  const office = await commands.startOffice({ isDemonstration: true });
  onTestFinished(() => commands.stopOffice(office));
  const { db, session, sync, rows } = await openDevice(office);
  const complaints = vi.spyOn(console, 'error');
  const [graph, loader, header, parameters, check, works, transfer, visits] = await (
    await openServices(db)
  ).get([
    'visit/visit-info-service',
    'visit-info-service',
    'visitInventoryOfFixtures-service',
    'visit/if/parameter-manager',
    'visit/work/fix-visit-work-service',
    'work-service',
    'visit-copy-service',
    'visit-store',
  ]);
  const listed = () => graph.listCoworkerVisits(session.get('id'));
  const size = (visit: Visit) => [elementsFrom(homeOf(visit)).length, worksFrom(homeOf(visit)).length];

  const withWrongWorks = [];
  for (const visit of await listed()) {
    const { id, label } = visit.toArray();
    const company = homeOf(await graph.getVisitFinalStatement(visit)).get('estate.companyEstate');
    expect((await header.getVisitHeaderById(id)).idCompany).toBe(company?.get('id'));
    expect(size(await loader.getVisitInfo(visits.create().set('id', id), EVERYTHING)), `${label}`).toEqual(
      size(visit),
    );
    const forReports = await graph.getIFPriceSchedule(company);
    const wrong = await check.getWrongVisitWorks(
      visit,
      forReports,
      await parameters.getTenantWorkMode(visit),
    );
    if (wrong.length) withWrongWorks.push(label);
  }
  expect(withWrongWorks).toEqual([OBSOLETE]);
  expect(await rows('SELECT REQUETE, VALEURS FROM JOURNALSYNC')).toEqual([]);

  // Only now, since wear may have lowered a share since midnight.
  for (const visit of await listed()) await works.getTenantWorkListInfo(visit);

  const waiting = (await listed()).filter(
    (visit) =>
      visit.get('previousVisit.status') === 'V' && !visit.isClosed && !visit.get('visitIF.transferFinished'),
  );
  expect(waiting.length).toBeGreaterThanOrEqual(10);
  for (const visit of waiting)
    await transfer.copyVisit(required(visit.get('previousVisit'), 'Visite'), visit);
  await sync.start();
  expect(
    await commands.queryOffice(office, `SELECT REASON FROM OFFICE_JOURNAL WHERE STATE <> 'done'`),
  ).toEqual([]);

  const moveOut = required(
    (await listed()).find((visit) => visit.get('label') === MOVE_OUT),
    'Visite',
  );
  const states = async (visit: Visit | null, name: 'generalState' | 'prevGeneralState') =>
    elementsFrom(homeOf(await graph.getVisitContent(required(visit, 'Visite')))).map((element: Inspected) =>
      element.get(name)?.get('label'),
    );
  const found = await states(moveOut.get('previousVisit'), 'generalState');
  expect(found.filter(Boolean).length).toBeGreaterThan(50);
  expect(await states(moveOut, 'prevGeneralState')).toEqual(found);
  expect(complaints).not.toHaveBeenCalled();
});
