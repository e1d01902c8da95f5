import type { PictureFile } from 'core/view/helper/ImageHelper';
import type { Content } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Breadcrumb from '../Breadcrumb';
import type Button from '../Button';
import FilterList, { type FilterValues } from '../list/FilterList';
import type { PictogramRecord } from '../PictogramList';
import PictogramStrip from '../selection/PictogramStrip';
import Popup from './Popup';
import template from './template/PopupSequence.html?raw';

/** How an element is drawn, and the data that its choice hands on: as a rule the element itself. */
export interface SequenceTile {
  readonly label: string;
  readonly color?: string | null;
  readonly pictogram?: PictureFile | null;
  readonly structData: unknown;
}

type Elements<T> = readonly T[] | null | undefined;

/**
 * The functions of a step. `previous` is the data of the tile chosen before, `parameter` what `show` was given.
 * Written as methods, so that each step may name its own types.
 */
export interface SequenceFunctions<T> {
  /** There are no filters until the inspector uses one. */
  list(
    filters: FilterValues | undefined,
    previous: never,
    parameter: never,
  ): Elements<T> | Promise<Elements<T>>;
  display(element: T, parameter: never): SequenceTile | Promise<SequenceTile>;
  /** Ends the choice: the step is the last one. */
  result(data: never, parameter: never): unknown;
  /** Labels the button beside the tiles and registers what it does. */
  control(previous: never, button: Button, register: (action: () => unknown) => void, parameter: never): void;
}

type SequenceStep = Partial<SequenceFunctions<unknown>>;

interface PopupSequenceEvents {
  'popup-discard': [];
}

/**
 * A choice made step by step, whose steps are added one by one. The last step has a result function:
 *
 *     this.m_components.addStep<BuildingTrade>((filters, _, room: VisitRoom) => …, (trade) => …);
 *     this.m_components.addStep<Component>((filters, trade: BuildingTrade) => …, (component) => …, this.#add);
 *     await this.m_components.show(visitRoom);
 */
export default class PopupSequence extends AbstractWidget<PopupSequenceEvents> {
  override templateString = template;
  override widgets = { Popup, Breadcrumb, FilterList, PictogramStrip };
  m_popupSequence!: Popup<'controlButton'>;
  m_breadcrumb!: Breadcrumb;
  m_filters!: FilterList;
  m_strip!: PictogramStrip;
  m_controlButton!: Button;

  #steps: SequenceStep[] = [];
  #position = 0;
  /** The data of the tile that led to the step in sight. */
  #previous: unknown;
  #parameter: unknown;
  #filters: FilterValues | undefined;
  /** The steps at which a filter is of no use, by its name. */
  readonly #inactive = new Map<string, readonly number[]>();
  #action: (() => unknown) | undefined;

  protected override init(): void {
    this.m_popupSequence.disableActionBar(true);
    this.m_controlButton = this.m_popupSequence.addActionButtonRight({ signal: 'controlButton' });
    this.connect(this.m_popupSequence, 'controlButton', () => this.#control());
    this.connect(this.m_popupSequence, 'popup-shown', () => this.m_strip.scrollToStart());
    this.connect(this.m_popupSequence, 'popup-discard', 'popup-discard');
    this.connect(this.m_filters, 'onFilter', (filters, callback) => this.#filter(filters, callback));
    this.connect(this.m_strip, 'onClickPictogram', (pictogram) => this.#choose(pictogram));
  }

  get title(): Content {
    return this.m_popupSequence.title;
  }

  set title(title: Content) {
    this.m_popupSequence.title = title;
  }

  addStep<T>(
    list?: SequenceFunctions<T>['list'],
    display?: SequenceFunctions<T>['display'],
    result?: SequenceFunctions<T>['result'],
    control?: SequenceFunctions<T>['control'],
  ): void {
    this.#steps.push({ list, display, result, control });
    if (control) this.disableActionBar(false);
  }

  resetSteps(): void {
    this.#steps = [];
    this.disableActionBar(true);
    void this.clear();
  }

  /** Begins at the first step, without filters; resolves when its tiles stand. */
  show(parameter?: unknown): Promise<void> {
    this.#parameter = parameter;
    const displayed = this.clear();
    this.m_breadcrumb.visible = this.#steps.length !== 1;
    this.m_popupSequence.show();
    return displayed;
  }

  clear(): Promise<void> {
    this.m_filters.clear();
    this.#filters = undefined;
    this.m_strip.clear();
    this.m_breadcrumb.clear();
    if (this.#steps.length > 0) this.m_breadcrumb.forward('Accueil', () => this.#goTo(0));
    return this.#goTo(0);
  }

  hide(): void {
    this.m_popupSequence.hide();
  }

  /** Chooses the tile in sight whose data has this id, as a touch does. */
  selectPictogramByBuldingTradeId(id: unknown): void {
    const pictogram = this.m_strip.m_pictograms.findPictogramByBuildingTradeId(id);
    if (pictogram) this.#choose(pictogram);
  }

  addSearchBoxFilter(name: string, size?: string, directive?: string): void {
    this.m_filters.addSearchBoxFilter(name, size, directive);
  }

  /** The filter is disabled at the inactive steps, counted from 0. */
  addStandardFilter(
    name: string,
    label: Content,
    color?: string | null,
    excluded?: readonly string[],
    inactive?: readonly number[],
  ): void {
    this.m_filters.addStandardFilter(name, label, color, excluded);
    if (inactive) this.#inactive.set(name, inactive);
  }

  /** The callback runs once the tiles follow the filter. */
  setFilterCheckboxChecked(name: string, checked: boolean, callback?: () => void): void {
    this.m_filters.setCheckboxChecked(name, checked, callback);
  }

  setFilterVisible(name: string, visible: boolean): void {
    this.m_filters.setFilterVisible(name, visible);
  }

  disableActionBar(disabled: boolean): void {
    this.m_popupSequence.disableActionBar(disabled);
  }

  removeBlackLayer(): void {
    this.m_popupSequence.removeBlackLayer();
  }

  restoreBlackLayer(): void {
    this.m_popupSequence.restoreBlackLayer();
  }

  #goTo(position: number, previous?: unknown): Promise<void> {
    this.#position = position;
    this.#previous = previous;
    const step = this.#steps[position] ?? {};
    this.#offerControl(step);
    for (const [name, inactive] of this.#inactive) this.m_filters.enable(name, !inactive.includes(position));
    return this.m_strip.load(this.#list(step), position);
  }

  async #list({ list, display }: SequenceStep): Promise<PictogramRecord[]> {
    const parameter = this.#parameter as never;
    const elements = await list?.(this.#filters, this.#previous as never, parameter);
    if (!display) return [];
    const tiles = await Promise.all([...(elements ?? [])].map(async (each) => display(each, parameter)));
    return tiles.map(({ pictogram, structData, ...tile }) => ({
      ...tile,
      image: pictogram,
      data: structData,
    }));
  }

  #choose({ label, data }: PictogramRecord): void {
    const result = this.#steps[this.#position]?.result;
    if (result) {
      this.hide();
      result(data as never, this.#parameter as never);
      return;
    }
    const next = this.#position + 1;
    this.m_breadcrumb.forward(String(label), () => this.#goTo(next, data));
    void this.#goTo(next, data);
  }

  /** What was typed just before the last choice is reported after it, and would have it made twice. */
  async #filter(filters: FilterValues, callback?: () => void): Promise<void> {
    if (!this.m_popupSequence.shown) return;
    this.#filters = filters;
    await this.#goTo(this.#position, this.#previous);
    callback?.();
  }

  #offerControl({ control }: SequenceStep): void {
    this.#action = undefined;
    // A step without a button keeps its room, so that nothing moves from one step to the next.
    this.m_controlButton.domNode.style.visibility = control ? '' : 'hidden';
    const register = (action: () => unknown) => void (this.#action = action);
    control?.(this.#previous as never, this.m_controlButton, register, this.#parameter as never);
  }

  #control(): void {
    const action = this.#action;
    if (!action) return;
    this.hide();
    action();
  }
}
