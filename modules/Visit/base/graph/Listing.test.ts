/*
 * Checks what a listing puts on an inspector's visits, and when it is read again. Each test opens
 * a graph on the small agency with some rows added, asks for visits and looks at their links.
 * Later tests count the questions put to the database, hide a table to make a read fail, or clear
 * the graph while a listing is under way. Since a listing is kept between clears, rows added after
 * it show up only once the caches are cleared.
 */
import { expect, test } from 'vitest';
import { clearCaches } from 'orvane/base/caches';
import { homeOf, idsOf, openGraph } from 'visit/testing/openGraph';
import { CLAIRE, COMPANY, ENTRANCE, HOME, MOVE_IN, MOVE_OUT, ROOM } from 'visit/testing/smallAgency';

const COLLEAGUE = 12;

/** Each has had its transfer and been worked on, and so has the move-out. */
function visitsOfHome(...visits: [ID: number, date: string, coworker: number, home?: number][]) {
  // A visit's estate row takes the ID of the visit, so the two can be named by one number. The
  // move-out gets a record as well, with its transfer finished, but no visit or estate row, as the
  // agency already has them.
  return {
    QN_VISITS: visits.map(([ID, VISIT_DATE, ID_COWORKER]) => ({
      ID,
      VISIT_DATE,
      ID_COWORKER,
      VISIT_TIME: '09:00',
    })),
    QN_VISITS_IF: [...visits.map(([ID]) => ({ ID, TYPE: 'V' })), { ID: MOVE_OUT, TYPE: 'O' }].map(
      (record) => ({ ...record, ID_CONTRAT: 1, TRANSFER_FINISHED: 1, KEYS_FINISHED: 1 }),
    ),
    QN_VISIT_ESTATES: visits.map(([ID, , , home = HOME]) => ({ ID, ID_VISIT: ID, ID_PATRIMOINE: home })),
  };
}

// Two people have the status P, and the main signatory is 22, who has an identity row here, as 99
// has not. The added lease 2 joins lease 1 of the agency and, being the last, becomes the
// agreement's lease. The final check wants the very same home object on both visits, not an equal
// one.
test('a visit comes with its tenancy, its home and its keys', async () => {
  const { visit } = await openGraph({
    QN_VISITS_IF: [{ ID: MOVE_OUT, ID_CONTRAT: 1, ID_LEAVING_REASON: 1 }],
    QN_LEAVING_REASONS: [{ ID: 1, LABEL: 'Mutation' }],
    QNR_IDENTITES: [22, 23, 24, 25].map((ID) => ({ ID, ID_CIVILITE: 1 })),
    QN_COMPOSITION: Object.entries({ 22: 'P', 23: 'S', 24: 'E', 99: 'P' }).map(([id, STATUT]) => ({
      ID_CONTRAT: 1,
      DATE_ARRIVEE: '2021-01-01',
      ID_LOCATAIRE: Number(id),
      STATUT,
    })),
    QN_BAUX: [{ ID: 2, ID_CONTRAT: 1 }],
    QN_DETAILPAT_TYPE_A: [{ ID: ENTRANCE, ID_GARDIEN: 25 }],
    QN_VISIT_KEYS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 1, GIVEN_QUANTITY: 3, RETURNED_QUANTITY: 1 }],
  });
  const found = await visit();
  const [agreement, home] = [found.get('visitIF.agreement'), found.get('visitEstate.estate')];
  expect(found.get('visitIF.leavingReason.label')).toBe('Mutation');
  expect([agreement?.get('lease.id'), idsOf(agreement?.get('leases'))]).toEqual([2, [1, 2]]);
  expect(agreement?.get('mainSignatory.tenant.id')).toBe(22);
  expect(agreement?.get('mainSignatory.tenant.civility.abbreviation')).toBe('Mme');
  expect(agreement?.get('cosigners')?.map((person) => person.get('tenant.id'))).toEqual([23]);
  expect(home?.houseDetail?.get('houseType.code')).toBe('T3');
  expect(home?.get('addressEstate.address.ville')).toBe('Sète');
  expect(home?.get('addressEstate')?.addressDetail?.get('caretaker.id')).toBe(25);
  expect(home?.get('companyEstate.id')).toBe(COMPANY);
  expect(homeOf(found).get('visitKeys')?.get(0)?.get('totalPrice')).toBe(25);
  expect(homeOf(found).get('visit')).toBe(found);
  expect((await visit(MOVE_IN)).get('visitEstate.estate')).toBe(home);
});

// Each gap is of another kind: an agreement 99 that does not exist, an entrance where a home is
// expected, a building whose parent 99 is missing, and visit 3 with neither record nor home. The
// climb from the home still reaches the building and stops there, so sliceEstate is null.
test('what is missing leaves its link empty and its id as it is', async () => {
  const { graph, visit } = await openGraph({
    QN_VISITS: [{ ID: 3, ID_COWORKER: CLAIRE }],
    QN_VISITS_IF: [{ ID: MOVE_OUT, ID_CONTRAT: 99 }],
    QN_VISIT_ESTATES: [{ ID: MOVE_IN, ID_VISIT: MOVE_IN, ID_PATRIMOINE: ENTRANCE }],
    QN_PATRIMOINES: [{ ID: 5, TYPE: 'B', PARENT_ID: 99 }],
  });
  const [moveIn, moveOut, bare] = [await visit(MOVE_IN), await visit(), await visit(3)];
  expect([moveOut.get('visitIF.agreement'), moveOut.get('visitIF.idContrat')]).toEqual([null, 99]);
  expect([moveIn.get('visitEstate.estate'), moveIn.get('visitEstate.idPatrimoine')]).toEqual([
    null,
    ENTRANCE,
  ]);
  const home = moveOut.get('visitEstate.estate');
  expect([home?.get('buildingEstate.parentId'), home?.get('sliceEstate')]).toEqual([99, null]);
  expect(await graph.getVisitDetails(bare)).toBe(bare);
  expect(await graph.getVisitFinalStatement(bare)).toBe(bare);
  expect(await graph.getVisitContent(undefined)).toBeUndefined();
});

// The second home has ID 20, while the agency's own row has the ID of the move-out. The printed
// visit is created with nothing but its id, so the loader has to make the same choice by itself.
test('of two visited homes the first counts, on screens as on paper', async () => {
  const { services, visit } = await openGraph({
    QN_VISIT_ESTATES: [{ ID: 20, ID_VISIT: MOVE_OUT, ID_PATRIMOINE: HOME }],
  });
  const [loader, visits] = await services.get(['visit-info-service', 'visit-store']);
  const printed = await loader.getVisitInfo(visits.create().set('id', MOVE_OUT));
  expect([(await visit()).get('visitEstate.id'), printed.get('visitEstate.id')]).toEqual([
    MOVE_OUT,
    MOVE_OUT,
  ]);
});

// Visit 6 lies between 2 and 3 by date but belongs to home 99, so it has no neighbours and the
// chain goes from 2 straight to 3.
test('the visits of a home form a chain', async () => {
  const { graph } = await openGraph(
    visitsOfHome([3, '2026-07-15', CLAIRE], [5, '2026-09-01', CLAIRE], [6, '2026-07-01', CLAIRE, 99]),
  );
  const visits = await graph.listCoworkerVisits(CLAIRE);
  expect(
    visits.map((visit) => [visit.get('previousVisit.id'), visit.get('id'), visit.get('nextVisit.id')]),
  ).toEqual([
    [null, 1, 2],
    [1, 2, 3],
    [null, 6, null],
    [2, 3, 5],
    [3, 5, null],
  ]);
});

// Visits 3 and 4 compete to follow the move-out. First only 4 has its transfer finished, as the
// new record of 3 says nothing of one, and so 4 wins. Then the record of 4 loses it too, and the
// first, 3, counts. Once 3 is cancelled, 4 is the only one left. Both later changes need a clear,
// because the visits have been listed by then.
test('the next visit is none that was put off, and rather one that has taken over before', async () => {
  const { add, visit } = await openGraph(visitsOfHome([3, '2026-07-15', CLAIRE], [4, '2026-07-16', CLAIRE]));
  await add({ QN_VISITS_IF: [{ ID: 3, TYPE: 'PO', ID_CONTRAT: 1 }] });
  const next = async () => (await visit()).get('nextVisit.id');
  expect(await next()).toBe(4);
  await add({ QN_VISITS_IF: [{ ID: 4, TYPE: 'O', ID_CONTRAT: 1 }] });
  clearCaches();
  expect(await next()).toBe(3);
  await (await visit(3)).set('status', 'C').save();
  clearCaches();
  expect(await next()).toBe(4);
});

// The colleague's visit is reachable from the move-out only. The move-in gets no next visit,
// because a next visit is set only from the inspector's own ones.
test('a visit takes over from a colleague’s, which is no visit of the inspector’s', async () => {
  const { graph, visit, add } = await openGraph(visitsOfHome([3, '2026-05-04', COLLEAGUE]));
  await add({ QN_VISIT_ROOMS: [{ ID: 1, ID_VISIT_ESTATE: 3, ID_ROOM: ROOM.hall }] });
  expect((await visit()).get('previousVisit')?.get('visitDate')).toBe('2026-05-04');
  expect((await visit(MOVE_IN)).get('nextVisit')).toBeNull();
  expect(idsOf(await graph.listCoworkerVisits(CLAIRE))).toEqual([MOVE_IN, MOVE_OUT]);
});

// The second caller gives its id as an object that yields a string, and must still get the same
// array. After that, neither a repeated listing, an unknown visit nor the coworker 0 may ask the
// database anything. Two more visits then make four, at the same number of questions.
test('callers share one listing, whose questions are as many for any number of visits', async () => {
  const { graph, questions, add } = await openGraph();
  const [first, second, found] = await Promise.all([
    graph.listCoworkerVisits(CLAIRE),
    graph.listCoworkerVisits({ get: () => `${CLAIRE}` }),
    graph.retrieveVisit(`${MOVE_OUT}`),
  ]);
  const asked = questions().length;
  expect(second).toBe(first);
  expect(found).toBe(first[1]);
  expect([await graph.retrieveVisit(99), await graph.listCoworkerVisits(0)]).toEqual([undefined, []]);
  expect(await graph.listCoworkerVisits(CLAIRE)).toBe(first);
  expect(questions()).toEqual([]);

  await add(visitsOfHome([3, '2027-01-01', CLAIRE], [4, '2027-02-01', CLAIRE]));
  clearCaches();
  expect(await graph.listCoworkerVisits(CLAIRE)).toHaveLength(4);
  expect(questions()).toHaveLength(asked);
});

// The tables are read at different stages of a listing. No clear comes between the failure and the
// next attempt, so a failed load must not be kept.
test.each(['QN_VISITS', 'QN_BAUX', 'QNR_ADRESSES'])(
  'a listing that could not read %s is begun again',
  async (table) => {
    const { graph, visit, hide } = await openGraph();
    const show = await hide(table);
    await expect(graph.listCoworkerVisits(CLAIRE)).rejects.toThrow();
    await expect(graph.retrieveVisit(MOVE_OUT)).rejects.toThrow();
    await show();
    const found = await visit();
    expect(idsOf(found.get('visitIF.agreement.leases'))).toEqual([1]);
    expect(found.get('visitEstate.estate.addressEstate.address.id')).toBe(1);
  },
);

// The listing asks for the keys as well, yet their failure shows only in getVisitKeys, which
// succeeds once the table is back.
test('keys that can’t be read fail whoever needs them, and not the listing', async () => {
  const { graph, visit, hide } = await openGraph({
    QN_VISIT_KEYS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 1 }],
  });
  const show = await hide('QN_VISIT_KEYS');
  const found = await visit();
  await expect(graph.getVisitKeys(found)).rejects.toThrow();
  await show();
  expect(idsOf(homeOf(await graph.getVisitKeys(found)).get('visitKeys'))).toEqual([1]);
});

// The first caller still gets its visits after the clear, but as objects that the new listing does
// not contain. Listing the colleague's visits then takes the place of Claire's, so her move-out
// can no longer be retrieved.
test('a listing under way at a clear, or another inspector’s, leaves nothing in the next', async () => {
  const { graph, visit } = await openGraph(visitsOfHome([3, '2026-07-15', COLLEAGUE]));
  const listing = graph.listCoworkerVisits(CLAIRE);
  graph.clearCache();
  const before = await listing;
  expect(before).not.toContain(await visit());
  expect(idsOf(await graph.listCoworkerVisits(COLLEAGUE))).toEqual([3]);
  expect(await graph.retrieveVisit(MOVE_OUT)).toBeUndefined();
});
