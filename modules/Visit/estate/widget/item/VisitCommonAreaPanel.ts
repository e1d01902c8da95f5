/*
 * Steps through a list of places and shows one at a time, with heading, code, label and town.
 * setElementItem takes the list and chooses where to start; the arrows then move by one and stop
 * at the ends. Showing a place announces it as selected, and a click on the panel announces it
 * again. The current element is shared state: the arrows, the click and the late floor suffix
 * depend on it.
 */
import { markup, setContent } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import { floorNumber } from 'visit/estate/helper/FloorAttrHelper';
import { streetOf, townOf } from '../survey';
import surveyCss from '../design/survey.css?inline';
import css from './design/VisitCommonAreaPanel.css?inline';
import template from './template/VisitCommonAreaPanel.html?raw';

interface VisitCommonAreaPanelEvents {
  'element-selected': [element: VisitEstate];
  /** Comes before another element is shown. */
  'refresh-common-area-panel': [element: VisitEstate, current: null, index: null];
}

/**
 * A type that is missing here keeps the heading that was shown before.
 */
const HEADINGS: Readonly<Record<string, string>> = {
  [ESTATE_TYPE.PROGRAM]: 'Programme',
  [ESTATE_TYPE.SLICE]: 'Tranche',
  [ESTATE_TYPE.BUILDING]: 'Ensemble',
  [ESTATE_TYPE.ADDRESS]: 'Adresse',
  [ESTATE_TYPE.FLOOR]: 'Etage',
};

/** The places of an estate that can have common areas, one at a time between two arrows. */
export default class VisitCommonAreaPanel extends AbstractWidget<VisitCommonAreaPanelEvents> {
  override templateString = template;
  override css = [surveyCss, css];
  i_previous!: HTMLElement;
  i_next!: HTMLElement;
  i_heading!: HTMLElement;
  i_code!: HTMLElement;
  i_label!: HTMLElement;
  i_town!: HTMLElement;
  #elements: readonly VisitEstate[] = [];
  #current: VisitEstate | undefined;

  protected override init(): void {
    this.connect(this.i_previous, 'click', () => this.#move(-1));
    this.connect(this.i_next, 'click', () => this.#move(1));
    this.connect(this.domNode, 'click', () => {
      if (this.#current) this.emit('element-selected', this.#current);
    });
  }

  /** Shows the element at an index of the list, or else the one given, or else the first. */
  setElementItem(
    elements: Iterable<VisitEstate>,
    current?: VisitEstate | null,
    index?: number | string | null,
  ): this {
    this.#elements = [...elements];
    // The index may be the text of a route: "2" becomes 2. Null, undefined and other words become
    // NaN, which finds no element, as does an index beyond the list; then the given element is
    // taken, and after it the first.
    const shown = this.#elements[Number.parseInt(String(index), 10)] ?? current ?? this.#elements[0];
    // Cleared first, so that after an empty list neither a click nor an arrow still works with the
    // old element.
    this.#current = undefined;
    // With an empty list nothing is shown, even when a current element was given.
    if (this.#elements.length > 0 && shown) this.#show(shown);
    else this.#draw(undefined);
    return this;
  }

  #move(step: -1 | 1): void {
    const position = this.#current ? this.#elements.indexOf(this.#current) : -1;
    const next = this.#elements[position + step];
    // The check for a current element is needed: without one the position is -1, and a step
    // forward would reach index 0. Past either end there is no next element, so the panel doesn't
    // wrap round.
    if (!this.#current || !next) return;
    this.emit('refresh-common-area-panel', next, null, null);
    this.#show(next);
  }

  #show(element: VisitEstate): void {
    // Set before drawing, because the suffix of a floor is written only if that floor is the
    // current one.
    this.#current = element;
    this.#draw(element);
    this.emit('element-selected', element);
  }

  #draw(element: VisitEstate | undefined): void {
    // In a list of three, index 0 disables the first arrow and index 2 the second; a single
    // element disables both. Without an element, position 0 disables the first and the last
    // condition the second.
    const position = element ? this.#elements.indexOf(element) : 0;
    disable(this.i_previous, position === 0);
    disable(this.i_next, position === this.#elements.length - 1 || !element);
    const estate = element?.get('estate');
    const type = estate?.get('type') ?? '';
    this.i_heading.textContent = HEADINGS[type] ?? this.i_heading.textContent;
    setContent(this.i_code, estate?.get('code'));
    const address = type === ESTATE_TYPE.ADDRESS ? estate?.get('address') : null;
    setContent(this.i_label, address ? streetOf(address) : estate?.get('libelle'));
    setContent(this.i_town, townOf(address));
    // Has to come after the label is written above, since it replaces that label with the floor
    // number.
    if (element && type === ESTATE_TYPE.FLOOR) this.#numberFloor(element);
  }

  #numberFloor(floor: VisitEstate): void {
    const number = floorNumber(floor);
    setContent(this.i_label, number);
    void this.helper('visit/estate/floor-attr', (suffix) => {
      // The number stands alone until the helper is there. If the panel has moved on by then, the
      // suffix is dropped instead of overwriting another element's label.
      if (floor === this.#current) setContent(this.i_label, markup`${number}<sup>${suffix(floor)}</sup>`);
    });
  }
}

/** A touch of it still says which element is shown. */
function disable(arrow: HTMLElement, disabled: boolean): void {
  // The arrow still receives clicks when disabled; at the ends #move finds no next element and
  // returns.
  arrow.classList.toggle('disabled', disabled);
  arrow.ariaDisabled = String(disabled);
}
