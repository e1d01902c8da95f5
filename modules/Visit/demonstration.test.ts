/*
 * Runs the visit services against an office filled with demonstration data, on a device opened for
 * each test. The first test reads every listed visit, copies earlier visits into those that wait
 * for it, synchronizes, and compares the outcome. The second checks which earlier visit, tenant
 * and lease are picked in awkward cases, then follows meter readings through to the final
 * statement. The order of steps matters in both, since later checks rely on what earlier ones have
 * written.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { commands } from 'vitest/browser';
import { required } from 'orvane/db/MissingRowError';
import { leaseOf, ownLeaseOf, tenantOf } from 'rental/tenancy';
import { openDevice } from 'synchro/testing/openDevice';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import { elementsFrom, worksFrom, type Inspected } from 'visit/estate/elements';
import { homeOf } from 'visit/testing/openGraph';
import { openServices } from 'visit/testing/openServices';

/**
 * These are labels, not ids: synchronizing gives visits other numbers, and the label still finds
 * them.
 */
const [MOVE_OUT, TAKEN_OVER, OBSOLETE] = ['5002', '5005', '5006'];
const [AFTER_TECHNICAL, SHARED, GARAGE, AFTER_PUT_OFF] = ['5012', '5013', '5014', '5019'];
/**
 * Joins all flags into one mask: 1, 2 and 4 would give 7. With no starting value, reduce throws if
 * INFO is empty.
 */
const EVERYTHING = Object.values(INFO).reduce((all, flag) => all | flag);

test('every visit of the demonstration opens, is priced as it is stored, and takes over the one before', async () => {
  const office = await commands.startOffice({ isDemonstration: true });
  onTestFinished(() => commands.stopOffice(office));
  const { db, session, sync, rows } = await openDevice(office);
  // The spy still lets messages through to the console; it records them for the last line of the
  // test.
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
  // Reads the list anew at each call, so that later steps see what copying and synchronizing have
  // changed.
  const listed = () => graph.listCoworkerVisits(session.get('id'));
  const size = (visit: Visit) => [elementsFrom(homeOf(visit)).length, worksFrom(homeOf(visit)).length];

  const withWrongWorks = [];
  for (const visit of await listed()) {
    const { id, label } = visit.toArray();
    const company = homeOf(await graph.getVisitFinalStatement(visit)).get('estate.companyEstate');
    expect((await header.getVisitHeaderById(id)).idCompany).toBe(company?.get('id'));
    // The deep loader starts from a bare visit that has only its id, and must find as many
    // elements and works as the graph did. The label names the visit if the counts differ.
    expect(size(await loader.getVisitInfo(visits.create().set('id', id), EVERYTHING)), `${label}`).toEqual(
      size(visit),
    );
    const forReports = await graph.getIFPriceSchedule(company);
    const wrong = await check.getWrongVisitWorks(
      visit,
      forReports,
      await parameters.getTenantWorkMode(visit),
    );
    // Collected rather than asserted at once, so that a failure shows every visit concerned.
    if (wrong.length) withWrongWorks.push(label);
  }
  expect(withWrongWorks).toEqual([OBSOLETE]);
  for (const visit of await listed()) await works.getTenantWorkListInfo(visit);
  // Reading must leave nothing to send. This has to be checked before the copies below, which do
  // write.
  expect(await rows('SELECT REQUETE, VALEURS FROM JOURNALSYNC')).toEqual([]);

  const waiting = (await listed()).filter(
    (visit) =>
      visit.get('previousVisit.status') === 'V' && !visit.isClosed && !visit.get('visitIF.transferFinished'),
  );
  // Guards the loop and the checks after it, which would pass without testing anything if the list
  // were empty.
  expect(waiting.length).toBeGreaterThanOrEqual(10);
  for (const visit of waiting)
    await transfer.copyVisit(required(visit.get('previousVisit'), 'Visite'), visit);
  await sync.start();
  expect(
    await commands.queryOffice(office, `SELECT REASON FROM OFFICE_JOURNAL WHERE STATE <> 'done'`),
  ).toEqual([]);
  // Other numbers, which the office has given, are nobody's work.
  expect(await visits.findWorkedOn(waiting.map((visit) => visit.get('id')))).toEqual(new Set());

  const moveOut = required(
    (await listed()).find((visit) => visit.get('label') === MOVE_OUT),
    'Visite',
  );
  // One label per element, in the order of the elements, and undefined where no state is set.
  const states = async (visit: Visit | null, name: 'generalState' | 'prevGeneralState') =>
    elementsFrom(homeOf(await graph.getVisitContent(required(visit, 'Visite')))).map((element: Inspected) =>
      element.get(name)?.get('label'),
    );
  const found = await states(moveOut.get('previousVisit'), 'generalState');
  expect(found.filter(Boolean).length).toBeGreaterThan(50);
  const known = await states(moveOut, 'prevGeneralState');
  // The comparison below pairs states by rank, which only makes sense when both lists are equally
  // long.
  expect(known).toHaveLength(found.length);
  // The move-in has not seen the tap that has been replaced since.
  expect(known.filter((state, rank) => state !== found[rank])).toEqual(['Neuf']);
  expect(complaints).not.toHaveBeenCalled();
});

test('no visit is led astray by a garage, a former tenant, a colleague, a technical visit, one that was put off or an index that is not known', async () => {
  const office = await commands.startOffice({ isDemonstration: true });
  onTestFinished(() => commands.stopOffice(office));
  const { db, session } = await openDevice(office);
  const [graph, headers, copies, process, statements] = await (
    await openServices(db)
  ).get([
    'visit/visit-info-service',
    'visitInventoryOfFixtures-service',
    'visit-copy-service',
    'visit/if/visit-process-service',
    'statement/final-statement-service',
  ]);
  // Looks the visit up afresh each time, so two calls with one number may see different states of
  // it.
  const visit = async (number: string) =>
    required(
      (await graph.listCoworkerVisits(session.get('id'))).find((each) => each.get('label') === number),
      'Visite',
    );
  expect((await visit(AFTER_TECHNICAL)).get('previousVisit.visitIF.type')).toBe('PO');
  expect((await visit(SHARED)).get('previousVisit')).toBeNull();
  expect((await visit(AFTER_PUT_OFF)).get('previousVisit.visitIF.type')).toBe('I');
  expect(await copies.holdsWork(await visit(AFTER_PUT_OFF))).toBe(false);
  const takenOver = (await visit(TAKEN_OVER)).get('visitIF');
  const [present, former] = [tenantOf(takenOver), tenantOf(takenOver, null)];
  // Makes sure that the two tenants differ; otherwise the header check below could not tell which
  // one it was given.
  expect(present).not.toEqual(former);
  const { visitIf } = await headers.getVisitHeaderById(takenOver?.get('id'));
  expect(tenantOf(visitIf?.visitIF)).toEqual(present);
  // The garage has no lease of its own, yet one is found for it: expect.anything() accepts
  // whatever is not null or undefined.
  const garage = await visit(GARAGE);
  expect([ownLeaseOf(garage), leaseOf(garage)]).toEqual([null, expect.anything()]);

  await copies.copyVisit(
    required((await visit(MOVE_OUT)).get('previousVisit'), 'Visite'),
    await visit(MOVE_OUT),
  );
  // The next reading then has to fetch what the copy has written, not what was loaded before it.
  graph.clearCache();
  const moveOut = await graph.getVisitMeters(await visit(MOVE_OUT));
  // Each index is put 10 above the previous one, say 120 to 130, hence the consumption of 10 in
  // every line expected below.
  for (const reading of moveOut.get('visitEstate.visitMeters') ?? [])
    await reading.set('currentValue', Number(reading.get('prevValue')) + 10).save();
  // One after the other, on the same visit, and all before the statement is generated.
  for (const finish of ['finishKeyProcess', 'finishMeterProcess', 'finishWorkProcess'] as const)
    await process[finish](moveOut);
  // Without any lines the list is empty, and the comparison with the three expected ones fails.
  const lines = (await statements.generateFinalStatement(moveOut)).get('visitIF.visitMeterStatements') ?? [];
  expect(
    [...lines]
      .filter((line) => line.get('label')?.includes('EDL'))
      .map((line) => [line.get('consumption'), line.get('unitPrice')]),
  ).toEqual([
    [10, 4.12],
    [10, 9.85],
    [10, 0.112],
  ]);
});
