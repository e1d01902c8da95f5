import type Button from 'core/widget/Button';
import type List from 'core/widget/List';
import type Pictogram from 'core/widget/Pictogram';
import AbstractWorkTypePopup, { empty, tileOf, type TypeEntry } from './AbstractWorkTypePopup';
import template from './template/PopupSelectWorkType.html?raw';

interface WorkTypeEvents<V> {
  'popupSelectWorkType-search': [keywords: string];
  'popupSelectWorkType-filter': [filter: boolean];
  'popupSelectWorkType-workTypeSelected': [entry: TypeEntry<V>];
}

/** The choice of a type of work in one row. The host fills it, filters it and hides it. */
export default class PopupSelectWorkType<V = unknown> extends AbstractWorkTypePopup<WorkTypeEvents<V>> {
  override templateString = template;
  m_filterButton!: Button;
  m_workTypes!: List<Pictogram<TypeEntry<V>>>;

  protected override init(): void {
    super.init();
    this.m_filterButton.clickTransition = false;
    this.connect(this.m_filterButton, 'clickButton', () =>
      this.emit('popupSelectWorkType-filter', this.filter),
    );
    this.connect(this.m_workTypes, 'onClickItem', ({ data }) => {
      if (data) this.emit('popupSelectWorkType-workTypeSelected', data);
    });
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

  show(): void {
    this.m_workTypes.reset();
    this.m_popup.show();
  }

  addWorkTypePictogram(entry: TypeEntry<V>): void {
    this.m_workTypes.addItem(tileOf(entry, entry));
  }

  clearWorkTypeList(): void {
    empty(this.m_workTypes);
  }

  protected search(keywords: string): void {
    this.emit('popupSelectWorkType-search', keywords);
  }
}
