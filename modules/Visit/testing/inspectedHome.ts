/*
 * Builds rows for the visit tables of one home, ready to be added to the small agency's. Numbers
 * are derived from the home and from a row's position in its table, and the links between tables
 * are written with those same numbers. The order of the entries therefore matters: a row put in
 * before others shifts their numbers, and links to them would then point elsewhere.
 */
import type { DataRecord } from 'orvane/db/record';
import { COMPONENT, LINE, ROOM, STATE, TRADE, type Tables } from './smallAgency';

/**
 * For tests: a home of the small agency as a visit has found it. Each row has a name as its reference, and the numbers of
 * each table run from 100 times the home's. The kitchen has taps folded under its plumbing; in the hall, basins stand in
 * for the plumbing, and the door has no trade to be shown under.
 */
export function inspectedHome(home: number): Tables {
  // For home 2 these are 201 to 204. They serve for several tables: the second is the hall among
  // rooms, but the tap among components.
  const [first, second, third, fourth] = [1, 2, 3, 4].map((rank) => home * 100 + rank);
  const [kitchen, hall] = [first, second];
  // Entries are numbered from 1 in the order in which they are written, and what a row states
  // itself wins over the common values: a comment is of type "N" unless its row says "O".
  const named = (rows: Record<string, DataRecord>, common: DataRecord = {}) =>
    Object.entries(rows).map(([REFERENCE, row], rank) => ({
      ID: home * 100 + rank + 1,
      REFERENCE,
      ...common,
      ...row,
    }));
  // Shared by rooms, trades and components: each has gone from good to worn and is finished, so a
  // test that needs an open element has to change its row.
  const judged = { ID_GENERAL_STATE: STATE.worn, ID_PREV_GENERAL_STATE: STATE.good, FINISHED: 1 };
  // The reference tells the same component in two rooms apart, as "tap kitchen" and "tap hall".
  const fitting = (room: number | undefined, name: keyof typeof COMPONENT) => ({
    ID_VISIT_ROOM: room,
    ID_COMPONENT: COMPONENT[name],
    REFERENCE_ESTATE_COMPONENT: `${name} ${room === kitchen ? 'kitchen' : 'hall'}`,
  });
  // A photo takes the number of the comment that it belongs to, both as its own and as its link.
  const photo = (REFID: number | undefined) => ({ ID: REFID, REFID, REFSUBID: 1, TYPE: 'image/jpeg' });
  // Works, comments and photos point at rows by position: the second component is the kitchen's
  // tap, the fourth its door, the first trade the taps, the third the joinery. The work on the tap
  // holds a total of 55 where the schedule gives 60, so a recalculated amount can be told from the
  // recorded one.
  return {
    QN_VISIT_ROOMS: named(
      { kitchen: { ID_ROOM: ROOM.kitchen, FLOOR_AREA: 9.5 }, hall: { ID_ROOM: ROOM.hall } },
      { ...judged, ID_VISIT_ESTATE: home },
    ),
    QN_VISIT_ROOM_METERS: named({ wall: { ID_VISIT_ROOM: kitchen, QUANTITY: 22 } }),
    QN_VISIT_ROOM_BUILDING_TRADES: named(
      {
        taps: { ID_VISIT_ROOM: kitchen, ID_BUILDING_TRADE: TRADE.taps },
        plumbing: { ID_VISIT_ROOM: kitchen, ID_BUILDING_TRADE: TRADE.plumbing },
        joinery: { ID_VISIT_ROOM: kitchen, ID_BUILDING_TRADE: TRADE.joinery },
        'hall basins': { ID_VISIT_ROOM: hall, ID_BUILDING_TRADE: TRADE.basins },
        'hall taps': { ID_VISIT_ROOM: hall, ID_BUILDING_TRADE: TRADE.taps },
      },
      judged,
    ),
    QN_VISIT_ROOM_COMPONENTS: named(
      {
        pipe: fitting(kitchen, 'pipe'),
        tap: fitting(kitchen, 'tap'),
        sink: fitting(kitchen, 'sink'),
        door: fitting(kitchen, 'door'),
        'hall tap': fitting(hall, 'tap'),
        'hall sink': fitting(hall, 'sink'),
        'hall door': fitting(hall, 'door'),
      },
      { ...judged, ID_LOCALIZATION: 1, QUANTITY: 1 },
    ),
    QN_VISIT_COMMENTS: named(
      {
        'on home': { ID_VISIT_ESTATE: home, COMMENT: 'Propre' },
        'on tap': { ID_VISIT_ROOM_COMPONENT: second, COMMENT: 'Fuit' },
        'on kitchen': { ID_VISIT_ROOM: kitchen, COMMENT: 'Repeinte' },
        'on taps': { ID_VISIT_ROOM_BUILDING_TRADE: first, COMMENT: 'Entartrée' },
        'on joinery': { ID_VISIT_ROOM_BUILDING_TRADE: third, COMMENT: 'Vernie' },
        'old on home': { ID_VISIT_ESTATE: home, COMMENT: 'Neuf', TYPE: 'O' },
        'old on kitchen': { ID_VISIT_ROOM: kitchen, COMMENT: 'Blanche', TYPE: 'O' },
      },
      { TYPE: 'N' },
    ),
    QNR_FICHIERS: [first, second].map((id) => ({
      ...photo(id),
      REFTABLE: 'QN_VISIT_COMMENTS',
      DONNEES: btoa(`photo ${id}`),
    })),
    QN_VISIT_WORKS: named(
      {
        'new tap': {
          ID_VISIT_ROOM_COMPONENT: second,
          TYPE: 'T',
          ID_PRICE_SCHEDULE_LINE: LINE.tap,
          TENANT_PART: 50,
          TOTAL_AMOUNT: 55,
          TENANT_AMOUNT: 27,
        },
        'new door': { ID_VISIT_ROOM_COMPONENT: fourth, ID_PRICE_SCHEDULE_LINE: LINE.suppliersDoor },
        'kitchen order': { ID_VISIT_ROOM: kitchen, ID_PRICE_SCHEDULE_LINE: LINE.suppliersDoor },
      },
      { TYPE: 'W', QUANTITY: 1, TOTAL_AMOUNT: 180, TENANT_AMOUNT: 0 },
    ),
    QN_VISIT_KEYS: named({
      key: { ID_VISIT_ESTATE: home, ID_KEY: 1, GIVEN_QUANTITY: 3, RETURNED_QUANTITY: 2 },
    }),
    QN_VISIT_METERS: named(
      {
        water: { ID_METER: 1, ID_METER_TYPE: 1, ID_METER_LOCATION: 2, PREV_VALUE: 10, CURRENT_VALUE: 40 },
        power: { ID_METER_TYPE: 2, PREV_VALUE: 100, CURRENT_VALUE: 900 },
      },
      { ID_VISIT_ESTATE: home },
    ),
  };
}
