import type GeneralState from 'core/entity/GeneralState';
import { ignoreDoubleTap } from 'core/widget/pressed';
import { isActive, paintState } from 'invOfFix/tools/generalState';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/StateBoxItem.css?inline';
import template from './template/StateBoxItem.html?raw';

interface StateBoxEvents {
  'stateBoxItem-clicked': [box: StateBoxItem];
  /** It was touched while it is disabled, and can tell why. */
  'stateBoxItem-refused': [];
}

/** One general state to be touched. One that is no longer offered is seen only while it is marked. */
export default class StateBoxItem extends AbstractWidget<StateBoxEvents> {
  override templateString = template;
  override css = css;
  i_wrapper!: HTMLButtonElement;
  i_label!: HTMLElement;
  i_radioBox!: HTMLElement;
  i_prevState!: HTMLElement;
  #state: GeneralState | undefined;
  #disable = false;

  protected override init(): void {
    this.connect(this.i_wrapper, 'click', () => {
      if (this.#disable) return this.emit('stateBoxItem-refused');
      // The second touch would take the choice back.
      ignoreDoubleTap(this.i_wrapper);
      this.emit('stateBoxItem-clicked', this);
    });
  }

  get state(): GeneralState | undefined {
    return this.#state;
  }

  set state(state: GeneralState) {
    this.#state = state;
    this.i_label.textContent = state.get('label');
    paintState(this.domNode, state);
    this.#refresh();
  }

  get checked(): boolean {
    return !this.domNode.classList.contains('unchecked');
  }

  set checked(checked: boolean) {
    this.domNode.classList.toggle('unchecked', !checked);
    this.i_wrapper.ariaPressed = String(checked);
    this.#refresh();
  }

  /** Marks the state that the element had at the previous visit. */
  get previous(): boolean {
    return this.domNode.classList.contains('withPrevious');
  }

  set previous(previous: boolean) {
    this.domNode.classList.toggle('withPrevious', previous);
    this.i_prevState.classList.toggle('ov-hidden', !previous);
    this.#refresh();
  }

  get disable(): boolean {
    return this.#disable;
  }

  set disable(disable: boolean) {
    this.#disable = disable;
    this.#refresh();
  }

  set readOnly(readOnly: boolean) {
    this.disable = readOnly;
  }

  /** Leaves the label to screen readers. */
  get thin(): boolean {
    return this.i_label.classList.contains('ov-visually-hidden');
  }

  set thin(thin: boolean) {
    this.i_label.classList.toggle('ov-visually-hidden', thin);
  }

  #refresh(): void {
    const offered = !this.#state || isActive(this.#state);
    this.i_wrapper.disabled = !offered;
    this.i_wrapper.ariaDisabled = String(this.#disable);
    this.visible = offered || this.previous || this.checked;
  }
}
