/*
 * Gathers the observations of a visit as nested records: the home, its rooms, their trades and the
 * components of these. From the home's row, one path climbs to the estates above it while another
 * goes down through the rooms, and the two run side by side. On the way down each row is paired
 * with what it refers to and with its current and previous state. Trades, components and states
 * are looked up by id through caches, as the same ones can recur in many rooms.
 */
import Cache from 'orvane/base/Cache';
import { among } from 'orvane/db/condition';
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import ESTATE_TYPE, { type EstateType } from 'estate/const/ESTATE_TYPE';
import type Estate from 'estate/model/entity/Estate';
import type Visit from 'visit/base/entity/Visit';
import type { VisitChildElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

type Needs = Pick<
  Services,
  | 'visitEstate-store'
  | 'visitRoom-store'
  | 'visitRoomBuildingTrade-store'
  | 'visitRoomComponent-store'
  | 'estate-store'
  | 'room-store'
  | 'buildingTrade-store'
  | 'component-store'
  | 'generalState-store'
>;

/**
 * These names become the keys of estateInfo. The `satisfies` clause demands one for each estate
 * type, so a new type does not compile until it is named here.
 */
const LEVELS = {
  [ESTATE_TYPE.MODULE]: 'logement',
  [ESTATE_TYPE.FLOOR]: 'etage',
  [ESTATE_TYPE.ADDRESS]: 'adresse',
  [ESTATE_TYPE.BUILDING]: 'ensemble',
  [ESTATE_TYPE.SLICE]: 'tranche',
  [ESTATE_TYPE.PROGRAM]: 'programme',
  [ESTATE_TYPE.MANAGEMENT_UNIT]: 'uniteDeGestion',
  [ESTATE_TYPE.COMPANY]: 'societe',
} as const satisfies Record<EstateType, string>;

/** The observations of a home as plain records, each row beside what it names. `AllPrintAdapter` has taken its place. */
export default class ConstatEdition {
  readonly #stores: Needs;
  /**
   * The three caches belong to the instance, not to one call of generate, so a second visit
   * described by the same instance goes through them too.
   */
  readonly #trades = new Cache((id: number) => this.#stores['buildingTrade-store'].get({ id }));
  readonly #components = new Cache((id: number) => this.#stores['component-store'].get({ id }));
  readonly #states = new Cache((id: number) => this.#stores['generalState-store'].get({ id }));

  constructor(stores: Needs) {
    this.#stores = stores;
  }

  async generate(visit: Visit) {
    // Everything else starts from this row, so its absence ends the work here, reported under the
    // name 'Logement'.
    const home = required(
      await this.#stores['visitEstate-store'].first({ idVisit: among([visit.get('id')]) }),
      'Logement',
    );
    const [estateInfo, visitEstateInfo] = await Promise.all([this.#climb(home), this.#describeHome(home)]);
    return { visit, estateInfo, visitEstateInfo };
  }

  /** The levels from the housing up to its company, as far as the rows go. */
  async #climb(home: VisitEstate): Promise<Partial<Record<(typeof LEVELS)[EstateType], Estate>>> {
    const estates = this.#stores['estate-store'];
    const housing = await estates.get({ id: among([home.get('idPatrimoine')]) });
    if (!housing) return {};
    const nodes = [housing, ...(await estates.listAncestors(housing))];
    // The node that ends the climb is itself kept: found at index 2, it leaves slice(0, 3), the
    // housing and two levels above it. If no node ends the climb, findIndex gives -1 and all nodes
    // stay.
    const top = nodes.findIndex((node) => node.endsClimbTo(ESTATE_TYPE.COMPANY));
    const met = top < 0 ? nodes : nodes.slice(0, top + 1);
    // Each level has one key, so of two nodes with the same type the later in the list replaces
    // the earlier.
    return Object.fromEntries(met.map((node) => [LEVELS[node.get('type') as EstateType], node]));
  }

  async #describeHome(visitEstate: VisitEstate) {
    const rooms = await this.#stores['visitRoom-store'].list({ idVisitEstate: visitEstate.get('id') });
    const visitRoomInfo = await Promise.all(rooms.map((room) => this.#describeRoom(room)));
    return { visitEstate, visitRoomInfo };
  }

  async #describeRoom(visitRoom: VisitRoom) {
    const [room, states, trades] = await Promise.all([
      this.#stores['room-store'].get({ id: among([visitRoom.get('idRoom')]) }),
      this.#statesOf(visitRoom),
      this.#stores['visitRoomBuildingTrade-store'].list({ idVisitRoom: visitRoom.get('id') }),
    ]);
    // The trades have to be listed before they can be described, hence a second wait; Promise.all
    // keeps them in the order of the list.
    const visitRoomBuildingTradeInfo = await Promise.all(trades.map((trade) => this.#describeTrade(trade)));
    // Spreading the states puts generalState and prevGeneralState directly on the record, beside
    // the row.
    return { visitRoom, room, ...states, visitRoomBuildingTradeInfo };
  }

  /** With the components of its sub-trades, also where these have a row of their own. */
  async #describeTrade(visitRoomBuildingTrade: VisitRoomBuildingTrade) {
    const idTrade = visitRoomBuildingTrade.get('idBuildingTrade');
    const [buildingTrade, states, components] = await Promise.all([
      this.#trades.get(idTrade),
      this.#statesOf(visitRoomBuildingTrade),
      this.#stores['visitRoomComponent-store'].getVisitRoomComponents(
        visitRoomBuildingTrade.get('idVisitRoom'),
        idTrade,
      ),
    ]);
    // A component can be described under two trades: in the model's test the kitchen's 'Robinet'
    // stands under 'Robinetterie' and again under 'Plomberie'.
    const visitRoomComponentInfo = await Promise.all(components.map((each) => this.#describeComponent(each)));
    return { visitRoomBuildingTrade, buildingTrade, ...states, visitRoomComponentInfo };
  }

  async #describeComponent(visitRoomComponent: VisitRoomComponent) {
    const component = await this.#components.get(visitRoomComponent.get('idComponent'));
    return { visitRoomComponent, component, ...(await this.#statesOf(visitRoomComponent)) };
  }

  /**
   * Shared by rooms, trades and components, so that all three carry their states under the same
   * two names.
   */
  async #statesOf(element: VisitChildElement) {
    const [generalState, prevGeneralState] = await Promise.all([
      this.#states.get(element.get('idGeneralState')),
      this.#states.get(element.get('idPrevGeneralState')),
    ]);
    return { generalState, prevGeneralState };
  }
}
