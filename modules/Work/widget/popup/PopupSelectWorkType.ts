/*
 * Shows types of work as a row of tiles, with a filter button next to the search. Searches, clicks
 * on the filter and choices all leave as events, and nothing here changes the tiles in response.
 * The filter's state is kept nowhere but in the button's highlight.
 */
import Button from 'core/widget/Button';
import AbstractAddingPopup, { type Addable } from 'core/widget/popup/AbstractAddingPopup';

interface WorkTypeEvents<T> {
  'popupSelectWorkType-search': [keywords: string];
  'popupSelectWorkType-filter': [filter: boolean];
  'popupSelectWorkType-workTypeSelected': [entry: T];
}

/** The choice of a type of work among all. The host fills it, filters it and hides it. */
export default class PopupSelectWorkType<T extends Addable = Addable> extends AbstractAddingPopup<
  T,
  WorkTypeEvents<T>
> {
  m_filterButton!: Button;

  /**
   * The button has to be in place before `init` listens to it.
   */
  protected override _initDefault(): void {
    const filter = Button.create({ label: 'Filtrer', color: Button.COLOR.WHITE, clickTransition: false });
    this.m_filterButton = this.place(filter, this.m_search.domNode);
  }

  protected override init(): void {
    super.init();
    this.m_popup.title = 'Choisir un type de travaux';
    this.m_search.directive = "Chercher le nom ou le code d'un type de travaux :";
    // Tells the state as it stands, without toggling it: a host that wants the filter switched
    // sets `filter` to the opposite, or the next click tells the same again.
    this.connect(this.m_filterButton, 'clickButton', () =>
      this.emit('popupSelectWorkType-filter', this.filter),
    );
  }

  get displayFilter(): boolean {
    return this.m_filterButton.visible;
  }

  set displayFilter(display: boolean) {
    this.m_filterButton.visible = display;
  }

  get filter(): boolean {
    return this.m_filterButton.highlight;
  }

  set filter(filter: boolean) {
    this.m_filterButton.highlight = filter;
  }

  /** Attributes of the filter's button. */
  set filterButton(settings: Readonly<Record<string, unknown>>) {
    this.m_filterButton.apply(settings);
  }

  addWorkTypePictogram(entry: T): void {
    this.addPictogram(entry);
  }

  clearWorkTypeList(): void {
    this.clear();
  }

  protected override searched(keywords: string): void {
    this.emit('popupSelectWorkType-search', keywords);
  }

  protected override chosen(entry: T): void {
    this.emit('popupSelectWorkType-workTypeSelected', entry);
  }
}
