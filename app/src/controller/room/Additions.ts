/*
 * Connects the popups and forms of the room screen to the writes that add rooms, building trades
 * and components to a visit. Candidates are read through the graph with a rule from the exclusions
 * module, a popup offers them, the choice becomes a fresh entity, and a form completes it before
 * it is saved. Room models skip the form and are applied directly. Reads and writes both run
 * inside the screen's attempt, whose boolean result decides whether a new trade or component is
 * revealed in the list.
 */
import type Time from 'orvane/benchmark/Time';
import type { Services } from 'orvane/manager/ServiceManager';
import type Localization from 'core/entity/Localization';
import type { FilterValues } from 'core/widget/list/FilterList';
import { unlessClosed } from 'core/widget/popup/closed';
import type { default as PopupSequence, SequenceTile } from 'core/widget/popup/PopupSequence';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type Room from 'estate/model/entity/Room';
import type RoomModel from 'estate/model/entity/RoomModel';
import type VisitGraph from 'visit/base/service/VisitInfoService';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type { RoomChild } from 'visit/invOfFix/widget/list/content/actions';
import { FAILURE, type default as AbstractVisitController } from 'visit/screen/AbstractVisitController';
import { TRADE_COLOR } from 'app/view/room/SelectionPopups';
import type RoomDetailView from 'app/view/RoomDetailView';
import {
  buildingTradeExcludeFunction,
  componentExcludeFunction,
  roomExcludeFunction,
  tradesOf,
} from './exclusions';

interface Needs {
  readonly graph: VisitGraph;
  readonly rooms: Services['visitRoom-store'];
  readonly trades: Services['visitRoomBuildingTrade-store'];
  readonly components: Services['visitRoomComponent-store'];
  readonly home: VisitEstate;
  /**
   * May be null, in which case a new component starts with a null localization.
   */
  readonly defaultLocalization: Localization | null;
  readonly time: Time;
}

/** Adds rooms, building trades and components to a visit: a choice, then a form, and only then a row. */
export default class Additions {
  /**
   * Narrowed to the two members used here, so the class can't come to depend on the rest of the
   * controller.
   */
  readonly #screen: Pick<AbstractVisitController, 'attempt' | 'connect'>;
  readonly #view: RoomDetailView;
  readonly #needs: Needs;

  constructor(
    screen: Pick<AbstractVisitController, 'attempt' | 'connect'>,
    view: RoomDetailView,
    needs: Needs,
  ) {
    this.#screen = screen;
    this.#view = view;
    this.#needs = needs;
  }

  /**
   * Rooms, models and trades are driven by events. Components differ: the view gets a callback
   * that fills a popup sequence with its steps.
   */
  start(): void {
    this.#offerRooms();
    this.#offerModels();
    this.#offerTrades();
    this.#view.m_selections.initPopupComponentSelection((popup) => this.#offerComponents(popup));
  }

  #offerRooms(): void {
    const [screen, popups] = [this.#screen, this.#view.m_selections];
    // The void drops what the display call returns. Without it #list would hand that back to the
    // attempt, and a promise would keep the attempt waiting on the popup rather than on the
    // reading alone.
    screen.connect(this.#view, 'room-selection', () =>
      this.#list(this.#rooms(), (rooms) => void popups.displayRoomSelectionPopup(rooms)),
    );
    screen.connect(popups, 'room-selectionUpdate', (filters) =>
      this.#list(this.#rooms(filters), (rooms) => popups.updateRoomSelectionPopup(rooms)),
    );
    // The room that is saved is the one the form resolves with. If the form's promise rejects, the
    // save is never reached.
    screen.connect(popups, 'room-selected', async (kind) => {
      const room = await this.#view.m_forms.displayVisitRoomDetailPopup(this.#newRoom(kind));
      await screen.attempt(() => this.#needs.graph.saveVisitRoom(room));
    });
  }

  #offerModels(): void {
    const [screen, popups] = [this.#screen, this.#view.m_selections];
    // The room made here goes both to the popup and to #applyModel, so the model is applied to the
    // very room for which it was chosen.
    screen.connect(popups, 'room-selected-roomModels', (kind) => {
      const room = this.#newRoom(kind);
      return this.#applyModel(popups.displayRoomModelSelectionPopup(kind, room), room);
    });
    // The room exists already, so none is created. Without a kind the guard returns early and no
    // popup opens.
    screen.connect(this.#view, 'visitRoom-selected-roomModels', (room) => {
      const kind = room.get('room');
      return kind && this.#applyModel(popups.displayRoomModelSelectionPopup_visitRoom(kind, room), room);
    });
    screen.connect(popups, 'roomModelComponent-selectionUpdate', (kind, keywords) => {
      // True means left out, as with the exclusion functions. Number() lets an idRoom held as text
      // match: for a kind with id 4, '4' stays and 5 goes. An undefined idRoom becomes NaN, which
      // equals nothing, so that model goes too.
      const isOfOtherRoom = (model: RoomModel) => Number(model.get('idRoom')) !== kind.get('id');
      return this.#list(this.#needs.graph.listRoomModels(keywords, isOfOtherRoom), (models) =>
        popups.updateRoomModelSelectionPopup(kind, models),
      );
    });
  }

  #offerTrades(): void {
    const [screen, popups] = [this.#screen, this.#view.m_selections];
    screen.connect(this.#view, 'buildingTrade-selection', (room) =>
      this.#list(
        this.#trades(room),
        (trades) => void popups.displayBuildingTradeSelectionPopup(trades, room),
      ),
    );
    screen.connect(popups, 'buildingTrade-selectionUpdate', (room, filters) =>
      this.#list(this.#trades(room, filters), (trades) => popups.updateBuildingTradeSelectionPopup(trades)),
    );
    // The entity from the form is both saved and revealed, so the list is asked for the same
    // object that was stored.
    screen.connect(popups, 'buildingTrade-selected', async (room, kind) => {
      const trade = await this.#view.m_forms.displayVisitRoomBuildingTradeDetailPopup(
        this.#newTrade(room, kind),
      );
      await this.#add(trade, () => this.#needs.graph.saveVisitRoomBuildingTrade(trade));
    });
  }

  /** The trades that still have something to offer, then the components of the chosen one. */
  #offerComponents(popup: PopupSequence): void {
    const { graph, home } = this.#needs;
    const company = home.get('estate.companyEstate');
    // The order of the steps matters: the trade chosen here is the second argument of the next
    // step. This step has no earlier choice to use and ignores that argument.
    popup.addStep<BuildingTrade>(
      (filters, _, room: VisitRoom) =>
        this.#timed('building trades', () =>
          graph.listBuildingTradeWithComponents(company, keywordsOf(filters), (component) =>
            componentExcludeFunction(component, room),
          ),
        ),
      (trade) => tile(trade, trade),
    );
    // Trades are compared as objects, not by id, so the chosen trade and the component's main
    // trade must be the same instance. A component without a main trade is left out under every
    // choice.
    popup.addStep<Component>(
      (filters, trade: BuildingTrade, room: VisitRoom) =>
        this.#timed('components', () =>
          graph.listComponents(
            company,
            keywordsOf(filters),
            (component) => mainTradeOf(component) !== trade || componentExcludeFunction(component, room),
          ),
        ),
      (component) => tile(component, mainTradeOf(component)),
      (component: Component, room: VisitRoom) => this.#addComponent(room, component),
    );
  }

  async #rooms(filters?: FilterValues): Promise<Room[]> {
    const { graph, home } = this.#needs;
    const rooms = await graph.listRooms(keywordsOf(filters), (room) => roomExcludeFunction(room, home));
    // The model filter is applied to the rooms already read. Of three rooms with two models, an
    // empty list and no list, only the first stays.
    return filters?.['roomModel'] ? rooms.filter((room) => room.get('roomModels')?.length) : rooms;
  }

  #trades(room: VisitRoom, filters?: FilterValues): Promise<BuildingTrade[]> {
    return this.#needs.graph.listBuildingTrades(keywordsOf(filters), (trade) =>
      buildingTradeExcludeFunction(trade, room),
    );
  }

  /**
   * Takes the popup's promise rather than its result, so that unlessClosed can deal with a popup
   * closed without a choice. No model means that nothing is attempted.
   */
  async #applyModel(choice: Promise<RoomModel>, room: VisitRoom): Promise<void> {
    const model = await unlessClosed(choice);
    if (!model) return;
    const apply = () => this.#needs.graph.applyRoomModel(model, room);
    await this.#screen.attempt(apply, { restore: room, covered: true });
  }

  /** The trade comes first: a component is shown under it. */
  async #addComponent(room: VisitRoom, kind: Component): Promise<void> {
    const { graph, components, defaultLocalization } = this.#needs;
    const component = await this.#view.m_forms.displayVisitRoomComponentDetailPopup(
      components.create().fromArray({
        ...this.#beginning(),
        visitRoom: room,
        component: kind,
        quantity: 1,
        localization: defaultLocalization,
      }),
    );
    // The room's trades are checked after the form, so one added meanwhile counts. If the main
    // trade has id 7 and the room's rows have 3 and 5, a row for 7 is saved first; if 7 is there,
    // only the component is. A failed trade save stops the component's.
    await this.#add(component, async () => {
      const main = mainTradeOf(kind);
      if (main && !tradesOf(room).some((trade) => trade.get('idBuildingTrade') === main.get('id')))
        await graph.saveVisitRoomBuildingTrade(this.#newTrade(room, main));
      await graph.saveVisitRoomComponent(component);
    });
  }

  /**
   * Reveals the element only after a successful save, so the list is never sent to something that
   * was not stored.
   */
  async #add(element: RoomChild, save: () => Promise<unknown>): Promise<void> {
    if (await this.#screen.attempt(save)) this.#view.m_visitRoomContentList.reveal(element);
  }

  /**
   * Saves nothing itself: the caller passes the room on to saveVisitRoom or to applyRoomModel.
   */
  #newRoom(room: Room): VisitRoom {
    const { rooms, home } = this.#needs;
    return rooms.create().fromArray({ ...this.#beginning(), visitEstate: home, room });
  }

  #newTrade(room: VisitRoom, buildingTrade: BuildingTrade): VisitRoomBuildingTrade {
    return this.#needs.trades.create().fromArray({ visitRoom: room, buildingTrade, finished: 0 });
  }

  /** Until the inspector says otherwise, a thing is as old as the home. */
  #beginning() {
    return { finished: 0, commissioningDate: this.#needs.home.get('estate.commissioningDate') };
  }

  /**
   * The listing has already begun when it is passed in, but it is awaited inside the attempt, so
   * its rejection is handled there as a failed read. An error thrown by show counts as one too.
   */
  #list<T>(listing: Promise<T>, show: (list: T) => void): Promise<boolean> {
    return this.#screen.attempt(async () => show(await listing), { failure: FAILURE.READ });
  }

  /**
   * The closing message is sent only on success; a rejection goes straight to the caller.
   */
  async #timed<T>(what: string, list: () => Promise<T>): Promise<T> {
    this.#needs.time.message(`starting searching ${what}`);
    const found = await list();
    this.#needs.time.message('load finished');
    return found;
  }
}

/**
 * Missing filters, a missing entry and a value that is not text all give undefined; an empty text
 * is passed on unchanged.
 */
function keywordsOf(filters: FilterValues | undefined): string | undefined {
  const keywords = filters?.['keywords'];
  return typeof keywords === 'string' ? keywords : undefined;
}

function mainTradeOf(component: Component): BuildingTrade | undefined {
  return component.get('buildingTrade')?.main;
}

/**
 * A component has its own label but borrows the pictogram of its main trade, hence the two
 * arguments. A missing label becomes an empty text, and a missing trade leaves the pictogram
 * undefined.
 */
function tile(shown: BuildingTrade | Component, pictured: BuildingTrade | undefined): SequenceTile {
  const label = shown.toArray().label ?? '';
  return { label, color: TRADE_COLOR, pictogram: pictured?.get('pictogram'), structData: shown };
}
