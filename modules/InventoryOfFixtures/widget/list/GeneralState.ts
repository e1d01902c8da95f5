import type State from 'core/entity/GeneralState';
import { isActive, type MaybeState } from 'invOfFix/tools/generalState';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import StateBoxItem from './StateBoxItem';
import template from './template/GeneralState.html?raw';

interface GeneralStateEvents {
  /** Nothing when the checked box was touched. */
  'generalState-selected': [box: StateBoxItem | undefined];
}

/**
 * Offers the active states, the worst first. A touch only proposes one: its box is checked once the owner has
 * done what the choice means, and calls `showNewStateBox`.
 */
export default class GeneralState extends AbstractWidget<GeneralStateEvents> {
  override templateString = template;
  i_title!: HTMLElement;
  /** Taken by the boxes that are made from now on. */
  readOnly = false;
  #boxes: StateBoxItem[] = [];
  #held: StateBoxItem | undefined;
  #pending: StateBoxItem | undefined;

  set title(title: Content) {
    setContent(this.i_title, title);
  }

  set states(states: Iterable<State>) {
    this.setStates(states);
  }

  /** Proposes the state of that id, as a touch does, and tells nobody. */
  set state(id: number | null | undefined) {
    this.#pending = this.#boxOf(id) ?? this.#pending;
  }

  /** What is shown as chosen. */
  get held(): State | undefined {
    return this.#held?.state;
  }

  get display(): boolean {
    return this.visible;
  }

  set display(display: boolean) {
    this.visible = display;
  }

  setStates(states: Iterable<State>, previous?: MaybeState): void {
    for (const box of this.#boxes) box.destroy();
    this.#held = this.#pending = undefined;
    this.#boxes = [...states]
      .filter(isActive)
      .reverse()
      .map((state) => this.#addBox(state, state.get('id') === previous?.get('id')));
  }

  presetGeneralStateById(id: unknown): void {
    this.#hold(this.#boxOf(id));
  }

  /** Checks the boxes of an order, beside what is checked already. */
  presetGeneralState(order: number): void {
    for (const box of this.#boxes.filter(({ state }) => state?.get('order') === order)) {
      box.checked = true;
      this.#held = box;
    }
  }

  /** Shows an order as the answer, which can't be changed. */
  switchReadOnly(order: number): void {
    for (const box of this.#boxes) {
      box.disable = true;
      if (box.state?.get('order') === order) box.checked = true;
      else box.thin = true;
    }
  }

  /** Checks the proposed box; without one, none is checked any more. */
  showNewStateBox(): void {
    this.#hold(this.#pending);
    this.#pending = undefined;
  }

  clear(): void {
    if (this.#held) this.#pending = undefined;
    this.#hold(undefined);
  }

  #addBox(state: State, previous: boolean): StateBoxItem {
    const box = this.place(StateBoxItem.create({ state, previous, readOnly: this.readOnly }));
    box.own(box.on('stateBoxItem-clicked', () => this.#touched(box)));
    return box;
  }

  /** A proposal that came to nothing never answers for a later touch on the checked box. */
  #touched(box: StateBoxItem): void {
    this.#pending = box === this.#held ? undefined : box;
    this.emit('generalState-selected', this.#pending);
  }

  #hold(box: StateBoxItem | undefined): void {
    if (this.#held) this.#held.checked = false;
    this.#held = box;
    if (box) box.checked = true;
  }

  #boxOf(id: unknown): StateBoxItem | undefined {
    return this.#boxes.find(({ state }) => state?.get('id') === id);
  }
}
