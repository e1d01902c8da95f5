/*
 * Runs `getWrongVisitWorks` on small sets of works and compares the ids it returns, order
 * included. Each case gives a mode, the works to seed and the wrong ones; works are numbered from
 * 1 as listed. The visit is loaded as a graph first, because the service follows links and queries
 * nothing itself.
 */
import { expect, test, vi } from 'vitest';
import { required } from 'orvane/db/MissingRowError';
import { openVisits } from 'visit/testing/openVisits';
import { COMPANY, LINE, MOVE_OUT, ROOM, SCHEDULE } from 'visit/testing/smallAgency';

/**
 * Ids of the price lines seeded in the test, named for what sets them apart. `GONE` is left
 * unseeded, so a work on it has no line.
 */
const [ENDS_THAT_DAY, ENDED, NOT_BEGUN, SWITCHED_OFF, OTHER_SUPPLIER, GONE] = [11, 12, 13, 14, 15, 99];
const [LAST_YEARS, NEIGHBOURS] = [16, 17];

/** The type of a work, its line, and its room if that is not the hall. */
type Work = [type: 'T' | 'W', line: number, room?: number];

// Under `SUPPLIER_PRICE`, works on the schedule for reports are set aside before pairs are
// compared: in the sixth case the supplier's door is right although work 1 prices the same article
// on another line. In a mismatched pair the later work comes out first and the one it was compared
// with after it, hence [2, 1]. Rooms are compared separately.
test.each<[string, string, Work[], number[]]>([
  [
    'repairs on the schedule for reports, orders on any',
    'NORMAL',
    [
      ['T', LINE.door],
      ['W', LINE.suppliersDoor],
    ],
    [],
  ],
  [
    'a repair at a supplier’s price',
    'NORMAL',
    [
      ['T', LINE.suppliersDoor],
      ['T', LINE.tap],
    ],
    [1],
  ],
  [
    'lines by their dates',
    'NORMAL',
    [
      ['T', ENDS_THAT_DAY],
      ['T', ENDED],
      ['W', NOT_BEGUN],
    ],
    [2, 3],
  ],
  [
    'a schedule that is off, and a line that is gone',
    'NORMAL',
    [
      ['W', SWITCHED_OFF],
      ['W', GONE],
    ],
    [1, 2],
  ],
  [
    'repairs on namesakes of the schedule for reports',
    'NORMAL',
    [
      ['T', LAST_YEARS],
      ['T', NEIGHBOURS],
      ['W', NEIGHBOURS],
    ],
    [1, 2],
  ],
  [
    'any work on the schedule for reports',
    'SUPPLIER_PRICE',
    [
      ['T', LINE.door],
      ['W', LINE.tap],
      ['W', LINE.suppliersDoor],
      ['W', LAST_YEARS, ROOM.kitchen],
      ['W', NEIGHBOURS, ROOM.kitchen],
    ],
    [1, 2, 4],
  ],
  [
    'a pair on one line',
    'SUPPLIER_PRICE',
    [
      ['T', LINE.suppliersDoor],
      ['W', LINE.suppliersDoor],
    ],
    [],
  ],
  [
    'a pair on two lines',
    'SUPPLIER_PRICE',
    [
      ['T', LINE.suppliersDoor],
      ['W', OTHER_SUPPLIER],
    ],
    [2, 1],
  ],
  [
    'two lines in two rooms',
    'SUPPLIER_PRICE',
    [
      ['T', LINE.suppliersDoor],
      ['W', OTHER_SUPPLIER, ROOM.kitchen],
    ],
    [],
  ],
])('wrong works: %s', async (_, mode, works, expected) => {
  // A work without its line makes the service warn, which one of the cases does on purpose.
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Lines default to article 1 on the schedule for reports, so two different ones in a room are a
  // mismatch unless that schedule sets them aside. Schedule 5 shares the reference but belongs to
  // another company; 6 is the company's own, switched off; 7 is active, and none of these lines is
  // on it. A zero date leaves that end of the period open.
  const { services } = await openVisits({
    QN_PRICE_SCHEDULES: [
      { ID: 3, REFERENCE: 'OLD', ACTIVE: 0 },
      { ID: 4, REFERENCE: 'BOIS' },
      { ID: 5, REFERENCE: 'EDL', ID_SOCIETE: 99 },
      { ID: 6, REFERENCE: 'EDL', ID_SOCIETE: COMPANY, ACTIVE: 0 },
      { ID: 7, REFERENCE: 'EDL', ID_SOCIETE: COMPANY, LABEL: 'Next year’s', ACTIVE: 1 },
    ],
    QN_PRICE_SCHEDULE_LINES: [
      { ID: ENDS_THAT_DAY, START_DATE: '0000-00-00', END_DATE: '2026-06-30' },
      { ID: ENDED, END_DATE: '2026-06-29' },
      { ID: NOT_BEGUN, START_DATE: '2026-07-01', END_DATE: '0000-00-00' },
      { ID: SWITCHED_OFF, ID_PRICE_SCHEDULE: 3 },
      { ID: OTHER_SUPPLIER, ID_PRICE_SCHEDULE: 4, START_DATE: '2026-06-30' },
      { ID: NEIGHBOURS, ID_PRICE_SCHEDULE: 5 },
      { ID: LAST_YEARS, ID_PRICE_SCHEDULE: 6 },
    ].map((line) => ({ ID_ARTICLE: 1, ID_PRICE_SCHEDULE: SCHEDULE.reports, ...line })),
    QN_VISIT_ROOMS: [ROOM.hall, ROOM.kitchen].map((ID) => ({ ID, ID_ROOM: ID, ID_VISIT_ESTATE: MOVE_OUT })),
    QN_VISIT_WORKS: works.map(([TYPE, ID_PRICE_SCHEDULE_LINE, ID_VISIT_ROOM = ROOM.hall]) => ({
      TYPE,
      ID_PRICE_SCHEDULE_LINE,
      ID_VISIT_ROOM,
    })),
  });
  const [check, graph] = await services.get([
    'visit/work/fix-visit-work-service',
    'visit/visit-info-service',
  ]);
  const visit = await graph.getVisitContent(required(await graph.retrieveVisit(MOVE_OUT), 'Visite'));
  const forReports = await graph.getIFPriceSchedule(visit.get('visitEstate.estate.companyEstate'));
  expect((await check.getWrongVisitWorks(visit, forReports, mode)).map((work) => work.get('id'))).toEqual(
    expected,
  );
});
