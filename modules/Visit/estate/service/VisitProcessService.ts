import PlainError from 'orvane/base/PlainError';
import repeat from 'orvane/base/repeat';
import { among } from 'orvane/db/condition';
import type { Services } from 'orvane/manager/ServiceManager';
import List from 'observer/List';
import type { Observable } from 'observer/Observable';
import type GeneralState from 'core/entity/GeneralState';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type RoomModel from 'estate/model/entity/RoomModel';
import type RoomModelComponent from 'estate/model/entity/RoomModelComponent';
import { PREVIOUS } from 'invOfFix/tools/generalState';
import type { Inspected, VisitChildElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

type Needs = Pick<
  Services,
  | 'visitRoom-store'
  | 'visitRoomBuildingTrade-store'
  | 'visitRoomComponent-store'
  | 'buildingTrade-store'
  | 'component-store'
  | 'generalState-store'
  | 'visit-copy-service'
  | 'visit-info-service'
  | 'visit/visit-info-service'
>;

type Trade = VisitRoomBuildingTrade;
type State = GeneralState | null | undefined;

/** How deep a state is given, each level with those above it, and whether only to elements that have none. */
const INFO = {
  VISIT_ROOM: 1,
  VISIT_ROOM_BUILDING_TRADE: 2,
  VISIT_ROOM_COMPONENT: 4,
  WITHOUT_STATE: 8,
} as const;

const TO_TRADES = INFO.VISIT_ROOM_BUILDING_TRADE | INFO.VISIT_ROOM_COMPONENT;
const TO_ROOMS = INFO.VISIT_ROOM | TO_TRADES;

/**
 * Gives one general state to many elements of the graph at once. They are saved one after another from the top down; an
 * operation ends with its last save, or fails with the first that does.
 */
export default class VisitProcessService {
  static readonly INFO = INFO;
  readonly INFO = INFO;
  readonly #services: Needs;
  #previous: GeneralState | undefined;

  constructor(services: Needs) {
    this.#services = services;
  }

  /** Stands for each element's own previous state. It is known as this very object, and belongs in no shared list. */
  getPrevStatePrototype(): GeneralState {
    const states = this.#services['generalState-store'];
    return (this.#previous ??= states.create().fromArray({ ...PREVIOUS }));
  }

  async visitEstateChildsGeneralStateInit(home: VisitEstate, state: State, info?: number): Promise<void> {
    const flags = info || INFO.VISIT_ROOM;
    if (!(flags & TO_ROOMS)) return;
    const inHome = { idVisitEstate: among([home.get('id')]) };
    const rooms = home.get('visitRooms') ?? (await this.#services['visitRoom-store'].list(inHome));
    await repeat([...rooms], (room) => this.visitRoomGeneralStateInit(room, state, flags));
  }

  async visitRoomGeneralStateInit(room: VisitRoom, state: State, flags = 0): Promise<void> {
    const trades =
      flags & TO_TRADES ? [...(room.get('visitRoomBuildingTrades') ?? (await this.#tradesOf(room)))] : [];
    await this.#give(room, state, flags);
    await repeat(trades, (trade) => this.visitRoomBuildingTradeGeneralStateInit(trade, state, flags));
  }

  /** The graph passes the state on to the sub-trades that are folded under this one. */
  async visitRoomBuildingTradeGeneralStateInit(trade: Trade, state: State, flags = 0): Promise<void> {
    const components =
      flags & INFO.VISIT_ROOM_COMPONENT
        ? [...(trade.get('visitRoomComponents') ?? (await this.#componentsOf(trade)))]
        : [];
    await this.#give(trade, state, flags);
    await repeat(components, (component) => this.#give(component, state, flags));
  }

  visitRoomComponentGeneralStateInit(component: VisitRoomComponent, state: State, flags = 0): Promise<void> {
    return this.#give(component, state, flags);
  }

  /** Passes the room's state down in the database; the graph hears nothing of it. */
  async visitRoomChildsGeneralStateInit(room: VisitRoom): Promise<void> {
    await repeat(await this.#tradesOf(room), async (trade) => {
      await trade.set('idGeneralState', room.get('idGeneralState')).save();
      await this.visitRoomBuildingTradeChildsGeneralStateInit(trade);
    });
  }

  async visitRoomBuildingTradeChildsGeneralStateInit(trade: Trade): Promise<void> {
    await repeat(await this.#componentsOf(trade), (component) =>
      component.set('idGeneralState', trade.get('idGeneralState')).save(),
    );
  }

  /** Saves a new room with the model's components under their main trades, and gives it as the deep loader reads it. */
  async visitRoomGeneration(room: VisitRoom, home: VisitEstate, model: RoomModel): Promise<VisitRoom> {
    const lines = model.get('roomModelComponents');
    if (!lines)
      throw new PlainError('NO_COMPONENTS', 'Les composants de ce modèle de pièce sont introuvables.');
    const [components, trades] = await Promise.all([
      this.#services['component-store'].find(lines.map((line) => line.get('idComponent'))),
      this.#services['buildingTrade-store'].listAll('id'),
    ]);
    for (const line of lines) {
      const trade = trades[components.get(line.get('idComponent'))?.get('idBuildingTrade') ?? ''];
      if (trade)
        this._buildVisitRoomBuildingTrade(
          trades[trade.get('idBuildingTradeParent') ?? ''] ?? trade,
          line,
          room,
        );
      else console.warn(`Line ${line.get('id')} of a room model has no known component or building trade`);
    }
    const saved = await this.#services['visit-copy-service'].copyVisitRoom(room, home);
    return this.#services['visit-info-service'].getVisitRoomInfo(saved);
  }

  /** Adds a model's component to the room, under that trade. Nothing is saved. */
  _buildVisitRoomBuildingTrade(kind: BuildingTrade, line: RoomModelComponent, room: VisitRoom): void {
    const idBuildingTrade = kind.get('id');
    const trades = room.get('visitRoomBuildingTrades') ?? new List<Trade>();
    room.set('visitRoomBuildingTrades', trades);
    let trade = trades.valueOf().find((each) => each.get('idBuildingTrade') === idBuildingTrade);
    if (!trade) {
      trade = this.#services['visitRoomBuildingTrade-store']
        .create()
        .fromArray({ idBuildingTrade, finished: 0 });
      trades.push(trade);
    }
    const { idComponent, quantity, idLocalization } = line.toArray();
    const facts = { idComponent, quantity, idLocalization, commissioningDate: room.get('commissioningDate') };
    const components = trade.get('visitRoomComponents') ?? new List<VisitRoomComponent>();
    components.push(this.#services['visitRoomComponent-store'].create().fromArray({ ...facts, finished: 0 }));
    trade.set('visitRoomComponents', components);
  }

  /** An element whose row could not be written goes back to the state that is stored. */
  async #give(child: VisitChildElement, state: State, flags: number): Promise<void> {
    const element: Inspected & Observable = child;
    const [id, link] = [element.get('idGeneralState'), element.get('generalState')];
    if (!(flags & INFO.WITHOUT_STATE && id)) element.set('idGeneralState', this.#idOf(state, element));
    let isSaved = false;
    const watch = element.on('update', () => (isSaved = true));
    try {
      await this.#services['visit/visit-info-service'].saveVisitChildElement(child);
    } catch (error) {
      if (!isSaved) element.set('idGeneralState', id).attach('generalState', link);
      throw error;
    } finally {
      watch.remove();
    }
  }

  #idOf(state: State, element: Inspected): number | null {
    if (!state) return null;
    return state === this.#previous ? element.get('idPrevGeneralState') : state.get('id');
  }

  #tradesOf(room: VisitRoom): Promise<Trade[]> {
    return this.#services['visitRoomBuildingTrade-store'].list({ idVisitRoom: among([room.get('id')]) });
  }

  #componentsOf(trade: Trade): Promise<VisitRoomComponent[]> {
    const store = this.#services['visitRoomComponent-store'];
    return store.getVisitRoomComponents(trade.get('idVisitRoom'), trade.get('idBuildingTrade'));
  }
}
