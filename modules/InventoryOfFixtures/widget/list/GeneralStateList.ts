import type GeneralState from 'core/entity/GeneralState';
import type { MaybeState } from 'invOfFix/tools/generalState';
import { setContent, type Content } from 'platform/toolkit/markup';
import AbstractWidget from 'read-only/AbstractWidget';
import StateBoxItem from './StateBoxItem';
import template from './template/GeneralStateList.html?raw';

interface GeneralStateListEvents {
  /** Nothing when the chosen state was touched again. */
  'generalState-selected': [state: GeneralState | undefined];
  /** A state was touched while they are read-only. */
  'generalState-refused': [];
}

/** The states of one element, the worst first, with its present one checked and its previous one marked. */
export default class GeneralStateList extends AbstractWidget<GeneralStateListEvents> {
  override templateString = template;
  i_title!: HTMLElement;
  i_generalStates!: HTMLElement;
  #boxes: StateBoxItem[] = [];
  #chosen: StateBoxItem | undefined;
  #previous: StateBoxItem | undefined;

  set title(title: Content) {
    setContent(this.i_title, title);
  }

  /** Adds boxes to those that are there; `clear` removes them. */
  set generalStates(states: Iterable<GeneralState>) {
    for (const state of [...states].reverse()) this.addStateBoxItem(state);
  }

  set generalState(state: MaybeState) {
    this.deselect();
    this.#chosen = this.#boxOf(state);
    if (this.#chosen) this.#chosen.checked = true;
  }

  set prevGeneralState(state: MaybeState) {
    this.deselectPrevious();
    this.#previous = this.#boxOf(state);
    if (this.#previous) this.#previous.previous = true;
  }

  addStateBoxItem(state: GeneralState): void {
    const box = StateBoxItem.create({ state, disable: Boolean(this.getReadOnly()) });
    box.own(box.on('stateBoxItem-clicked', () => this.#touched(box)));
    box.own(box.on('stateBoxItem-refused', () => this.emit('generalState-refused')));
    this.#boxes.push(this.place(box, this.i_generalStates));
  }

  deselect(): void {
    if (this.#chosen) this.#chosen.checked = false;
    this.#chosen = undefined;
  }

  deselectPrevious(): void {
    if (this.#previous) this.#previous.previous = false;
    this.#previous = undefined;
  }

  clear(): void {
    for (const box of this.#boxes.splice(0)) box.destroy();
    this.#chosen = this.#previous = undefined;
  }

  protected override readOnly(state: unknown): void {
    for (const box of this.#boxes) box.disable = Boolean(state);
  }

  #touched(box: StateBoxItem): void {
    const state = box === this.#chosen ? undefined : box.state;
    this.generalState = state;
    this.emit('generalState-selected', state);
  }

  /** By its id: the screen's states are copies of those that the elements link. */
  #boxOf(state: MaybeState): StateBoxItem | undefined {
    return state ? this.#boxes.findLast((box) => box.state?.get('id') === state.get('id')) : undefined;
  }
}
