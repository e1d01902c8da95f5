/*
 * Fills visits with made-up findings: for each room it writes the standing room and components of
 * the home and, beside them, the same things as the visit saw them. It needs rows that already
 * hold the catalogue, and one instance serves many visits through record. A counter that runs on
 * across rooms and homes decides which components are damaged. Each of those gets a comment, kept
 * in observations for the photos, and on a departure also a repair if there is a price for it.
 */
import type { Row } from '../Database.ts';
import { NO_DATE } from './days.ts';
import { BUILT } from './estates.ts';
import type { Observation } from './photos.ts';
import type { Repairs } from './prices.ts';
import type Rows from './Rows.ts';
import { inTurn, type Numbered, reference } from './Rows.ts';

/** A home as one visit has found it. */
export interface Findings {
  home: number;
  visitEstate: number;
  date: string;
  rooms: number;
  componentsInRoom: number;
  /** The tenant is about to leave: there are states to compare with, and repairs. */
  isDeparture: boolean;
}

/** One component in so many is damaged, and has an observation. */
const DAMAGED = 8;
const FLAWS = ['Rayures profondes.', 'Traces de choc.', 'Fixation arrachée.', 'Taches qui ne partent pas.'];

/** Writes the rooms of homes, with all that an inspector has found in them. */
export default class Inspection {
  /** Those on components, which may carry a photo. */
  readonly observations: Observation[] = [];
  readonly #rows: Rows;
  readonly #components: Numbered[];
  readonly #repairs: Repairs;
  readonly #roomKinds: number[];
  readonly #mainTrades: Map<Row[string] | undefined, number>;
  readonly #states: Record<'good' | 'bad', number>;
  readonly #wholeRoom: number;
  /**
   * Components written so far, over all homes. It is not set back, so the damage does not fall on
   * the same places in each room.
   */
  #turn = 0;

  constructor(rows: Rows, components: Numbered[], repairs: Repairs) {
    this.#rows = rows;
    this.#components = components;
    this.#repairs = repairs;
    this.#roomKinds = rows.all('QN_ROOMS', { TYPE: 'H' }).map(({ ID }) => ID);
    // A trade without a parent is its own main trade: Number(null) is 0, and the trade's ID is
    // taken instead. Only one level is climbed.
    this.#mainTrades = new Map(
      rows
        .all('QN_BUILDING_TRADES')
        .map((trade) => [trade.ID, Number(trade['ID_BUILDING_TRADE_PARENT']) || trade.ID]),
    );
    // Throws when the catalogue lacks the code, before any room is written.
    const state = (code: string) => rows.first('QN_GENERAL_STATES', { CODE: code }).ID;
    this.#states = { good: state('BE'), bad: state('ME') };
    this.#wholeRoom = rows.first('QN_LOCALIZATIONS', { CODE: 'ENS' }).ID;
  }

  record(findings: Findings): void {
    this.#observe({ ID_VISIT_ESTATE: findings.visitEstate }, 'Logement propre et bien aéré.');
    for (let rank = 0; rank < findings.rooms; rank++) this.#recordRoom(findings, rank);
  }

  #recordRoom(findings: Findings, rank: number): void {
    // Ranks rise one by one, so a missing kind is the next after the end of the list, and the one
    // added lands exactly at this rank.
    const kind = { ID_ROOM: this.#roomKinds[rank] ?? this.#addRoomKind(), FLOOR_AREA: 12, LIVING_AREA: 12 };
    const dates = { COMMISSIONING_DATE: BUILT, DECOMMISSIONING_DATE: NO_DATE };
    const estateRoom = this.#rows.add('QN_ESTATE_ROOMS', { ...kind, ...dates, ID_ESTATE: findings.home });
    const seen = this.#seen(findings, 'good');
    const room = this.#rows.add('QN_VISIT_ROOMS', {
      ...kind,
      ...dates,
      ...seen,
      ID_VISIT_ESTATE: findings.visitEstate,
      HEIGHT: 2.5,
    });
    if (rank % 3 === 0) this.#observe({ ID_VISIT_ROOM: room }, 'Pièce repeinte par le locataire.');

    // A set, because several components may share a main trade while the room has one row for each
    // trade.
    const trades = new Set<number | undefined>();
    for (let place = 0; place < findings.componentsInRoom; place++) {
      // Steps by two within a room and starts seven further on in the next: room 0 takes 0, 2, 4
      // and room 1 takes 7, 9, 11, beginning again after the last component.
      const component = inTurn(this.#components, rank * 7 + place * 2);
      trades.add(this.#mainTrades.get(component['ID_BUILDING_TRADE']));
      const fitting = { ...dates, ID_COMPONENT: component.ID, ID_LOCALIZATION: this.#wholeRoom, QUANTITY: 1 };
      this.#recordComponent(findings, { room, estateRoom }, fitting);
    }
    // Keeps the order in which the trades turned up, so the comment goes to the trade of the
    // room's first component. A trade that the map does not know is written as 0.
    [...trades].forEach((trade = 0, place) => {
      const id = this.#rows.add('QN_VISIT_ROOM_BUILDING_TRADES', {
        ...seen,
        ID_VISIT_ROOM: room,
        ID_BUILDING_TRADE: trade,
      });
      if (place === 0) this.#observe({ ID_VISIT_ROOM_BUILDING_TRADE: id }, "Légères traces d'usage.");
    });
  }

  #recordComponent(
    findings: Findings,
    { room, estateRoom }: { room: number; estateRoom: number },
    fitting: Row,
  ): void {
    // Written first, because the visit's row below points at it by number and by reference.
    const installed = this.#rows.add('QN_ESTATE_ROOM_COMPONENTS', { ...fitting, ID_ESTATE_ROOM: estateRoom });
    const isDamaged = ++this.#turn % DAMAGED === 0;
    const component = this.#rows.add('QN_VISIT_ROOM_COMPONENTS', {
      ...fitting,
      ...this.#seen(findings, isDamaged ? 'bad' : 'good'),
      ID_VISIT_ROOM: room,
      ID_ESTATE_ROOM_COMPONENT: installed,
      REFERENCE_ESTATE_COMPONENT: reference('QN_ESTATE_ROOM_COMPONENTS', installed),
    });
    if (!isDamaged) return;
    const place = { ID_VISIT_ROOM_COMPONENT: component };
    // Read before the push, so that the flaw and the type of repair go by the same number: 2 gives
    // the third flaw and W, 3 gives the fourth and T.
    const turn = this.observations.length;
    this.observations.push({ id: this.#observe(place, inTurn(FLAWS, turn)), date: findings.date });
    if (findings.isDeparture)
      this.#repair(place, Number(fitting['ID_COMPONENT']), inTurn(['T', 'T', 'W'], turn));
  }

  /** What the tenant has damaged is charged in full; the other repairs are the landlord's. */
  #repair(place: Row, component: number, type: 'T' | 'W'): void {
    // Without a price the component keeps its observation but gets no repair.
    const price = this.#repairs.get(component)?.[type];
    if (!price) return;
    // The quantity is 1, so the total is the unit price in whole cents: 39.4075 becomes 39.41.
    const total = Number(price.unitPrice.toFixed(2));
    const isCharged = type === 'T';
    this.#rows.add('QN_VISIT_WORKS', {
      ...place,
      ID_PRICE_SCHEDULE_LINE: price.line,
      TYPE: type,
      QUANTITY: 1,
      TENANT_PART: isCharged ? 100 : null,
      TOTAL_AMOUNT: total,
      TENANT_AMOUNT: isCharged ? total : 0,
      OLD_TENANT_AMOUNT: 0,
      WITHDRAWAL_ORDER: 0,
      CHANGED: 0,
      DETERIORATION: Number(isCharged),
    });
  }

  /**
   * The column in place decides what the comment hangs on: the home, a room, a trade or a
   * component.
   */
  #observe(place: Row, text: string): number {
    return this.#rows.add('QN_VISIT_COMMENTS', { ...place, COMMENT: text, TYPE: 'N' });
  }

  #seen({ isDeparture }: Findings, state: 'good' | 'bad'): Row {
    return {
      ID_GENERAL_STATE: this.#states[state],
      ID_PREV_GENERAL_STATE: isDeparture ? this.#states.good : null,
      FINISHED: 1,
    };
  }

  /** A transfer knows a room by its kind, so a home has each kind once: a very large one needs more of them. */
  #addRoomKind(): number {
    const bedroom = this.#rows.first('QN_ROOMS', { CODE: 'CH1' });
    const number = this.#roomKinds.length + 1;
    const order = this.#rows.count('QN_ROOMS') + 1;
    // The copied bedroom brings its own ID along, but Rows.add writes the new number over it.
    const kind = this.#rows.add('QN_ROOMS', {
      ...bedroom,
      CODE: `CH${number}`,
      LABEL: `Chambre ${number}`,
      ORDER: order,
    });
    // Later homes take this kind again instead of adding another.
    this.#roomKinds.push(kind);
    return kind;
  }
}
