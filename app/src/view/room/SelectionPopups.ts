/*
 * Offers rooms, room models, building trades and components as pictograms, and reports what is
 * picked. Filters and searches are not applied here: they go out as events, and a popup shows
 * whatever list its update method is given next. The popups are reused, so private fields hold
 * what the current opening is about, and each display method sets them before it shows anything.
 * `popupManager`, `visitRoomForm` and `idCompany` have to be assigned before the first display.
 */
import lazy from 'platform/toolkit/lazy';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import ImageHelper from 'core/view/helper/ImageHelper';
import type { FilterValues } from 'core/widget/list/FilterList';
import PictogramSelectionPopup from 'core/widget/popup/PictogramSelectionPopup';
import type PopupManager from 'core/widget/popup/PopupManager';
import PopupSequence from 'core/widget/popup/PopupSequence';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Room from 'estate/model/entity/Room';
import type RoomModel from 'estate/model/entity/RoomModel';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomForm from 'visit/estate/form/VisitRoomForm';
import VisitRoomModelPopup from 'visit/estate/widget/popup/VisitRoomModelPopup';

/**
 * Those that end in `selectionUpdate` ask for a new list while a popup is open; the others tell
 * what was picked.
 */
interface SelectionPopupsEvents {
  'room-selectionUpdate': [filters: FilterValues];
  'room-selected': [room: Room];
  'room-selected-roomModels': [room: Room];
  'roomModelComponent-selectionUpdate': [room: Room, keywords: string];
  'buildingTrade-selectionUpdate': [visitRoom: VisitRoom, filters: FilterValues];
  'buildingTrade-selected': [visitRoom: VisitRoom, buildingTrade: BuildingTrade];
}

/** Behind the pictograms of trades and components, which have no colour of their own. */
export const TRADE_COLOR = '#ffd48c';
const ROOM_COLOR = 'grey';

/** What the room screen offers to pick from: rooms, their models, building trades and components. */
export default class SelectionPopups extends AbstractWidget<SelectionPopupsEvents> {
  override templateString = '<div></div>';

  /** Shared with the forms, which follow a choice under the same veil. */
  popupManager!: PopupManager;
  /**
   * Read once, when the popup of models is built; assigning another form later does not reach that
   * popup.
   */
  visitRoomForm!: VisitRoomForm;
  /** Of the visited home: the models of other companies are not offered. */
  idCompany: number | null = null;
  /**
   * Whether the filter for rooms with models was on when the popup last reported its filters. It
   * decides which event follows the choice of a room.
   */
  #wantsModel = false;
  /** What the popups of models and of trades were last opened for. */
  #room!: Room;
  #visitRoom!: VisitRoom;
  /**
   * Runs when the component popup is built, and not again.
   */
  #addSteps: ((popup: PopupSequence) => void) | undefined;

  readonly m_selectionPopup = lazy(() => {
    const popup = this.place(PictogramSelectionPopup.create()) as PictogramSelectionPopup<Room>;
    popup.addStandardFilter('roomModel', 'Modèles de pièce');
    this.connect(popup, 'onFilter', (filters) => {
      this.#wantsModel = Boolean(filters['roomModel']);
      this.emit('room-selectionUpdate', filters);
    });
    return popup;
  });

  readonly m_roomModelSelectionPopup = lazy(() => {
    const popup = this.place(VisitRoomModelPopup.create());
    popup.visitRoomForm = this.visitRoomForm;
    // `#room` is read at each search and not when the popup is built, so the event names the room
    // of the current opening.
    this.connect(popup, 'onSearch', (keywords) =>
      this.emit('roomModelComponent-selectionUpdate', this.#room, keywords),
    );
    return popup;
  });

  readonly m_buildingTradeSelectionPopup = lazy(() => {
    const popup = this.place(PictogramSelectionPopup.create()) as PictogramSelectionPopup<BuildingTrade>;
    this.connect(popup, 'onFilter', (filters) =>
      this.emit('buildingTrade-selectionUpdate', this.#visitRoom, filters),
    );
    return popup;
  });

  readonly m_componentSelectionPopup = lazy(() => {
    const popup = this.place(PopupSequence.create({ title: 'ajouter un composant' }));
    popup.domNode.classList.add('componentSelection');
    popup.addSearchBoxFilter('keywords');
    // Comes after the search box has been added. Without steps given beforehand, the popup is
    // built with the search box alone.
    this.#addSteps?.(popup);
    return popup;
  });

  async displayRoomSelectionPopup(rooms: readonly Room[]): Promise<void> {
    this.updateRoomSelectionPopup(rooms);
    // Cleared before the popup opens, so that a filter from the last opening does not send a plain
    // choice on to the models.
    this.#wantsModel = false;
    const room = await this.popupManager.show(this.m_selectionPopup(), 'Ajouter une pièce');
    this.popupManager.hide();
    // Read only after the choice, when the flag holds the last filter reported. With the filter
    // on, the listener goes on to the room's models; with it off, the room is taken as it is.
    this.emit(this.#wantsModel ? 'room-selected-roomModels' : 'room-selected', room);
  }

  updateRoomSelectionPopup(rooms: readonly Room[]): void {
    // A room whose `roomModels` is null gets no number. One that has models, but none of this
    // company, gets "0 modèle".
    const tiles = rooms.map((room) => ({
      label: room.get('label'),
      color: room.get('color1'),
      image: room.get('pictogram'),
      ...count('modèle', room.get('roomModels') && this.#ofCompany(room.get('roomModels'))),
      value: room,
    }));
    this.m_selectionPopup().setData(tiles, ROOM_COLOR);
  }

  displayRoomModelSelectionPopup(room: Room, visitRoom: VisitRoom): Promise<RoomModel> {
    return this.#displayModels(room, visitRoom, 'Créer');
  }

  /** All of the form is written into the room, so it starts with what the room has. */
  displayRoomModelSelectionPopup_visitRoom(room: Room, visitRoom: VisitRoom): Promise<RoomModel> {
    // Not awaited on purpose of order: `#displayModels` clears the form before it returns its
    // promise, and the loop then fills it while the popup waits. Awaiting here would leave the
    // form blank until a model is picked.
    const model = this.#displayModels(room, visitRoom, 'Valider');
    const form = this.m_roomModelSelectionPopup().formWidget;
    for (const [name, value] of Object.entries(visitRoom.toArray())) form.setValue(name, value);
    return model;
  }

  /**
   * The default stands in only when `models` is left out; a null gives an empty list. The picture
   * is the room's, so it is worked out once for all tiles.
   */
  updateRoomModelSelectionPopup(room: Room, models = room.get('roomModels')): void {
    const image = new ImageHelper().process(room.get('pictogram'));
    const tiles = this.#ofCompany(models).map((model) => ({
      label: model.get('label'),
      color: room.get('color1'),
      image,
      ...count('composant', model.get('roomModelComponents')),
      value: model,
    }));
    this.m_roomModelSelectionPopup().setData(tiles, ROOM_COLOR);
  }

  /** The veil stays for the trade's form. */
  async displayBuildingTradeSelectionPopup(
    trades: readonly BuildingTrade[],
    visitRoom: VisitRoom,
  ): Promise<void> {
    // Set before the popup opens, since its filter handler reports for this room.
    this.#visitRoom = visitRoom;
    this.updateBuildingTradeSelectionPopup(trades);
    const trade = await this.popupManager.show(
      this.m_buildingTradeSelectionPopup(),
      "Ajouter un corps d'état",
    );
    this.emit('buildingTrade-selected', visitRoom, trade);
  }

  updateBuildingTradeSelectionPopup(trades: readonly BuildingTrade[]): void {
    const tiles = trades.map((trade) => ({
      label: trade.get('label'),
      image: trade.get('pictogram'),
      value: trade,
    }));
    this.m_buildingTradeSelectionPopup().setData(tiles, TRADE_COLOR);
  }

  /**
   * Has to be called before the component popup is first asked for. Later steps would be stored
   * but not added to the popup already built.
   */
  initPopupComponentSelection(addSteps: (popup: PopupSequence) => void): void {
    this.#addSteps = addSteps;
  }

  /** With a trade that still has components to offer, it opens on those. */
  async displayComponentSelectionPopup(visitRoom: VisitRoom, trade?: VisitRoomBuildingTrade): Promise<void> {
    const popup = this.m_componentSelectionPopup();
    await this.popupManager.show(popup, visitRoom);
    if (trade) popup.selectPictogramByBuldingTradeId(trade.get('buildingTrade.id'));
  }

  #displayModels(room: Room, visitRoom: VisitRoom, submitLabel: string): Promise<RoomModel> {
    const popup = this.m_roomModelSelectionPopup();
    // Read again at each opening, from a class on this widget's node or one above it.
    const upright = this.domNode.closest('.ORVANE-Portrait') !== null;
    const label = room.get('label') ?? '';
    this.#room = room;
    this.updateRoomModelSelectionPopup(room);
    // The form would otherwise still hold what was typed for the room before.
    popup.clearVisitRoomForm();
    popup.upright = upright;
    const title = upright ? label : `Sélection d'un modèle pour ${label}`;
    return popup.show(title, "Chercher le nom ou le code d'un modèle de pièce :", submitLabel, visitRoom);
  }

  #ofCompany(models: readonly RoomModel[] | null): RoomModel[] {
    // `Number` never gives null, so as long as `idCompany` is null no model passes, not even one
    // without a company.
    return (models ?? []).filter((model) => Number(model.get('idSociete')) === this.idCompany);
  }
}

/** The number in the corner of a tile. As a text, since a tile shows no number 0. */
function count(what: string, counted: { readonly length: number } | null | undefined) {
  // Nothing to count leaves the tile without a number, which differs from a count of 0. For
  // "modèle", a length of 0 gives "0 modèle", 1 gives "1 modèle" and 3 gives "3 modèles".
  if (!counted) return {};
  const number = String(counted.length);
  return { numericInsert: number, counted: `${number} ${what}${counted.length > 1 ? 's' : ''}` };
}
