/*
 * Draws an element's present state as a button, with the previous state in a notch, and beside
 * them a tick that can be pressed. Setting either state redraws both through `drawWear`, while the
 * tick has its own setter and leaves the states alone. A touch on the tick flips it and is
 * announced as `checkedStateChanged`; setting `checked` from code changes the display without
 * emitting anything.
 */
import { ignoreDoubleTap } from 'core/widget/pressed';
import type { MaybeState } from 'invOfFix/tools/generalState';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/WearButton.css?inline';
import template from './template/WearButton.html?raw';
import { drawWear } from './wear';

interface WearButtonEvents {
  checkedStateChanged: [checked: boolean];
  /** The state was touched, read-only or not. */
  onClickGeneralState: [];
}

/** An element's present and previous state, with the tick that says it is finished. */
export default class WearButton extends AbstractWidget<WearButtonEvents> {
  override templateString = template;
  override css = css;
  i_generalStateStatus!: HTMLButtonElement;
  i_label!: HTMLElement;
  i_snick!: HTMLElement;
  i_checkedStatus!: HTMLButtonElement;
  #checked: unknown;
  #present: MaybeState;
  #previous: MaybeState;

  protected override init(): void {
    this.connect(this.i_generalStateStatus, 'click', 'onClickGeneralState');
    this.connect(this.i_checkedStatus, 'click', () => this.#toggle());
    this.#draw();
  }

  /** The tick ignores touches until this is made false. */
  get readonly(): boolean {
    return this.i_checkedStatus.disabled;
  }

  set readonly(readonly: boolean) {
    this.i_checkedStatus.disabled = readonly;
  }

  get checked(): unknown {
    return this.#checked;
  }

  set checked(checked: unknown) {
    // The value is kept as it was given, and only the display reduces it to true or false: 0 reads
    // back as 0, but shows as not pressed.
    this.#checked = checked;
    this.domNode.classList.toggle('validated', Boolean(checked));
    this.i_checkedStatus.ariaPressed = String(Boolean(checked));
  }

  get generalState(): MaybeState {
    return this.#present;
  }

  set generalState(state: MaybeState) {
    this.#present = state;
    this.#draw();
  }

  get prevGeneralState(): MaybeState {
    return this.#previous;
  }

  set prevGeneralState(state: MaybeState) {
    this.#previous = state;
    this.#draw();
  }

  #toggle(): void {
    // Negation always yields a boolean, so the first touch on a tick that was never set emits
    // true.
    const checked = !this.#checked;
    this.checked = checked;
    ignoreDoubleTap(this.i_checkedStatus);
    // Emitted after the setter has run, so a listener that reads `checked` already finds the new
    // value.
    this.emit('checkedStateChanged', checked);
  }

  #draw(): void {
    const nodes = {
      wearButton: this.domNode,
      generalStateColor: this.i_generalStateStatus,
      generalStateLabel: this.i_label,
      prevGeneralStateColor: this.i_snick,
    };
    drawWear(nodes, this.#present, this.#previous);
  }
}
