/*
 * Shows one room as a card: a head with facts and buttons, a tab of components grouped by trade,
 * and a tab of measures. A call to setVisitRoomDetails hands over the room, fills the trades and
 * draws the rest; later updates of the room or its lists redraw the card. Clicks do not change the
 * entities here: they leave as events carrying the room, one element or the current selection, and
 * the owner acts on them. The set of selected trades is shared by the item callbacks and has to
 * agree with the selections held in the component rows.
 */
import { Connected } from 'platform/toolkit/Connected';
import { setContent } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import formatMeasure from 'core/tool/formatMeasure';
import Button from 'core/widget/Button';
import { ignoreDoubleTap } from 'core/widget/pressed';
import TabContainer from 'core/widget/tab/TabContainer';
import type { Item } from 'observer/Linker';
import type Linker from 'observer/Linker';
import LinkerAware from 'observer/LinkerAware';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import { coded } from '../survey';
import { selectionIn, showSelected, type Selection } from './AbstractRowList';
import css from './design/VisitRoomDetails.css?inline';
import SurveyHead from './SurveyHead';
import template from './template/VisitRoomDetails.html?raw';
import tradeTemplate from './template/VisitRoomTrade.html?raw';
import VisitRoomComponentRows from './VisitRoomComponentRows';
import VisitRoomMeterRows from './VisitRoomMeterRows';

interface VisitRoomDetailsEvents {
  'visit-room-edit': [room: VisitRoom];
  'visit-room-deleted': [room: VisitRoom];
  'apply-model': [room: VisitRoom];
  'add-component': [room: VisitRoom];
  'add-meter': [room: VisitRoom];
  'visit-room-element-deleted': [
    components: Selection<VisitRoomComponent>,
    trades: Selection<VisitRoomBuildingTrade>,
  ];
  'visit-room-meters-deleted': [meters: Selection<VisitRoomMeter>];
  'visit-room-component-edit': [component: VisitRoomComponent];
  'visit-room-meter-edit': [meter: VisitRoomMeter];
}

interface Trade {
  i_trade: HTMLElement;
  i_mark: HTMLElement;
  i_title: HTMLElement;
  m_components: VisitRoomComponentRows;
}

/**
 * The keys are names of Button fields of the class below: changeResponsiveMode reaches the widgets
 * through them, so renaming a field means renaming its key.
 */
const ACTIONS = {
  m_deleteComponents: 'Supprimer les éléments sélectionnés',
  m_addComponent: 'Ajouter un composant',
  m_deleteMeters: 'Supprimer les métrés sélectionnés',
  m_addMeter: 'Ajouter un métré',
} as const;

/** For the trades of a room that has no second colour. */
const TRADE_COLOR = '#fce399';

/** A room of a census, with the components and the measures that were counted in it. */
export default class VisitRoomDetails extends AbstractWidget<VisitRoomDetailsEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Button, SurveyHead, TabContainer, VisitRoomComponentRows, VisitRoomMeterRows };
  m_head!: SurveyHead;
  m_tabs!: TabContainer;
  m_deleteComponents!: Button;
  m_addComponent!: Button;
  m_deleteMeters!: Button;
  m_addMeter!: Button;
  m_meters!: VisitRoomMeterRows;
  i_trades!: HTMLElement;
  #room: VisitRoom | undefined;
  #trades: Linker<VisitRoomBuildingTrade, Trade, VisitRoomDetailsEvents> | undefined;
  /**
   * Kept by entity and not in the nodes, so that #fillTrade can draw the right mark when an item
   * is filled.
   */
  readonly #selectedTrades = new Set<VisitRoomBuildingTrade>();
  readonly #linkers = LinkerAware.of<VisitRoomDetailsEvents>(this);
  /**
   * Subscriptions to the current room, held apart from the other connections so that #follow can
   * drop them when another room comes.
   */
  readonly #following = new Connected().endWith(this);

  protected override init(): void {
    this.visible = false;
    const buttons = [
      [this.m_head.m_edit, 'visit-room-edit'],
      [this.m_head.m_delete, 'visit-room-deleted'],
      [this.m_head.m_model, 'apply-model'],
      [this.m_addComponent, 'add-component'],
      [this.m_addMeter, 'add-meter'],
    ] as const;
    // The handlers read the room at the time of the click, so connecting them once is enough for
    // every room that follows; with no room yet, nothing is emitted.
    for (const [button, event] of buttons)
      this.connect(button, 'clickButton', () => this.#room && this.emit(event, this.#room));
    // The pair from #selection is spread into two arguments, components first and trades second.
    // The event leaves even when both are empty.
    this.connect(this.m_deleteComponents, 'clickButton', () =>
      this.emit('visit-room-element-deleted', ...this.#selection()),
    );
    this.connect(this.m_deleteMeters, 'clickButton', () =>
      this.emit('visit-room-meters-deleted', this.m_meters.selection),
    );
    this.connect(this.m_meters, 'opened', (meter) => this.emit('visit-room-meter-edit', meter));
  }

  /** Narrow, its buttons show their icons alone. */
  setVisitRoomDetails(room: VisitRoom, responsive = false): void {
    this.#room = room;
    this.visible = true;
    this.changeResponsiveMode(responsive);
    this.m_tabs.showTab(0);
    // Has to be emptied before the linker is given the trades, since #fillTrade reads this set: a
    // room shown a second time would otherwise come back with its old trades marked.
    this.#selectedTrades.clear();
    // One widget serves the measures of successive rooms, so its selection is emptied by hand.
    this.m_meters.selectAll(false);
    this.#trades = this.#linkers.addLinker<VisitRoomBuildingTrade, Trade>(
      room.get('visitRoomBuildingTrades') ?? [],
      this.i_trades,
      (trade, item) => this.#fillTrade(trade, item),
      tradeTemplate,
      { touch: (trade, _node, _position, item) => this.#touchTrade(trade, item) },
    );
    this.#draw(room);
    this.#follow(room);
  }

  changeResponsiveMode(responsive: boolean): void {
    // Narrow, the label is false and the text stays in the description; wide, both carry it.
    for (const [name, text] of Object.entries(ACTIONS))
      this[name as keyof typeof ACTIONS].apply({ label: !responsive && text, description: text });
  }

  /** Says how much there is in the room now, and offers a model as long as it holds nothing. */
  refresh(): void {
    // Components hang under the trades, so they are counted across them: trades of 2 and 3
    // components give "composants [5]". Without a room, the counts are 0.
    const trades = [...(this.#room?.get('visitRoomBuildingTrades') ?? [])];
    const components = trades.flatMap((trade) => [...(trade.get('visitRoomComponents') ?? [])]);
    this.m_tabs.setTitle(0, `composants [${components.length}]`);
    this.m_tabs.setTitle(1, `métrés [${this.#room?.get('visitRoomMeters')?.length ?? 0}]`);
    const models = this.#room?.get('room.roomModels') ?? [];
    // Takes both conditions: the room has at least one model, and no trade has been counted in it.
    // Measures play no part in this test.
    this.m_head.m_model.visible = models.length > 0 && trades.length === 0;
  }

  #follow(room: VisitRoom): void {
    // The handlers below hold on to the room they were made for. Without this release, an update
    // of an earlier room would draw that room over the current one.
    this.#following.release();
    this.#following.connect(room, 'update', () => {
      this.#draw(room);
      // The trades take their colour from the room, so an update of the room has to reach their
      // items too.
      this.#trades?.refresh();
    });
    this.#following.connect(room, 'delete', () => (this.visible = false));
    // Adding or removing a trade or a measure changes the counts and perhaps the offer of a model,
    // which refresh works out again. A room may lack either list.
    for (const list of [room.get('visitRoomBuildingTrades'), room.get('visitRoomMeters')])
      if (list) this.#following.connect(list, 'update', () => this.refresh());
  }

  #draw(room: VisitRoom): void {
    const finished = Boolean(room.get('finished'));
    this.domNode.classList.toggle('ov-green-border', finished);
    this.m_head.finished = finished;
    // A finished room can still be read, but its edit and delete buttons go. The model button is
    // settled apart, in refresh.
    this.m_head.m_edit.visible = this.m_head.m_delete.visible = !finished;
    this.m_head.describe({
      title: coded(room.get('room.code'), room.get('room.label')),
      color: room.get('room.color1'),
      pictogram: room.get('room.pictogram'),
      facts: {
        'Surface réelle :': formatMeasure(room.get('floorArea'), 'm²'),
        'Surface habitable :': formatMeasure(room.get('livingArea'), 'm²'),
        'Hauteur :': formatMeasure(room.get('height'), 'm'),
      },
      dates: {
        'Mise en service:': room.get('commissioningDate'),
        'Mise hors service:': room.get('decommissioningDate'),
      },
    });
    this.m_meters.meters = room.get('visitRoomMeters') ?? [];
    // Comes with each drawing, so the tab titles and the model button follow the room just drawn.
    this.refresh();
  }

  #fillTrade(trade: VisitRoomBuildingTrade, item: Item<Trade, VisitRoomDetailsEvents>): void {
    const components = trade.get('visitRoomComponents');
    setContent(item.i_title, coded(trade.get('buildingTrade.code'), trade.get('buildingTrade.label')));
    // The colour is passed to the stylesheet as a custom property; an empty string falls back to
    // the default as a missing one does.
    item.i_trade.style.setProperty('--trade', trade.get('visitRoom.room.color2') || TRADE_COLOR);
    item.m_components.components = components ?? [];
    showSelected(item.i_trade, item.i_mark, this.#selectedTrades.has(trade));
    item.connect(item.m_components, 'opened', (component) =>
      this.emit('visit-room-component-edit', component),
    );
    item.connect(item.m_components, 'touched', () => this.#keepWhole(trade, item));
    if (components)
      item.connect(components, 'update', () => {
        // A component added to a selected trade is not selected itself: with 3 selected out of a
        // new total of 4, the trade leaves the selection while the 3 components stay in it.
        this.#keepWhole(trade, item);
        this.refresh();
      });
  }

  /**
   * Turns the trade over and takes its rows along, so that a selected trade starts with all its
   * components selected.
   */
  #touchTrade(trade: VisitRoomBuildingTrade, item: Trade): void {
    const selected = !this.#selectedTrades.has(trade);
    ignoreDoubleTap(item.i_mark);
    this.#selectTrade(trade, item, selected);
    item.m_components.selectAll(selected);
  }

  /** Whoever deletes a trade deletes all of it: one that holds a component to keep is not selected. */
  #keepWhole(trade: VisitRoomBuildingTrade, item: Trade): void {
    const count = trade.get('visitRoomComponents')?.length ?? 0;
    // Only ever takes a trade out: selecting its components one by one does not select the trade.
    // An empty trade stays as it is, since 0 < 0 is false.
    if (item.m_components.selection.size < count) this.#selectTrade(trade, item, false);
  }

  #selectTrade(trade: VisitRoomBuildingTrade, { i_trade, i_mark }: Trade, selected: boolean): void {
    if (selected) this.#selectedTrades.add(trade);
    else this.#selectedTrades.delete(trade);
    showSelected(i_trade, i_mark, selected);
  }

  #selection(): VisitRoomDetailsEvents['visit-room-element-deleted'] {
    const items = this.#trades?.getSubNodePrototypes() ?? [];
    // The component selections are read from the rows at the time of the call, and their entries
    // are joined into a single Map, in which an equal key would keep the last value.
    const components = items.flatMap(({ attachPoint }) => [...attachPoint.m_components.selection]);
    return [new Map(components), selectionIn(this.#trades?.getList() ?? [], this.#selectedTrades)];
  }
}
