import type { NumberConstraints } from 'core/form/InputTypes';
import { isRecord } from 'orvane/Config';
import { setContent, type Content } from 'platform/toolkit/markup';
import AbstractInput, { type InputEvents } from './AbstractInput';
import inputCss from './design/AbstractInput.css?inline';
import css from './design/NumberTextBoxInput.css?inline';
import { findNumberError, readNumber, selectAtTouch, usePoint, writeNumber } from './number';
import template from './template/NumberTextBoxInput.html?raw';

interface NumberInputEvents extends InputEvents {
  /** The number is another one: at once when it was typed, a moment later when the program wrote it. */
  change: [value: number | null];
  'addon-click': [];
}

/** A number within bounds, with its unit beside it. An empty field reads 0, unless `returnValueCanBeNull`. */
export default class NumberTextBoxInput extends AbstractInput<NumberInputEvents> {
  override templateString = template;
  override css = [inputCss, css];
  declare i_field: HTMLInputElement;
  i_addon!: HTMLElement;
  returnValueCanBeNull = false;
  #constraints: NumberConstraints = {};
  #reported: number | null = 0;

  protected override init(): void {
    super.init();
    selectAtTouch(this, this.i_field);
    this.connect(this.i_addon, 'click', 'addon-click');
  }

  get value(): number | null {
    const text = this.i_field.value;
    return text === '' && this.returnValueCanBeNull ? null : readNumber(text);
  }

  set value(value: string | number | null) {
    const text = String(value ?? '');
    const number = Number(text);
    const empty = Number.isNaN(number) || (text === '' && this.returnValueCanBeNull);
    this.i_field.value = empty ? '' : writeNumber(number);
    queueMicrotask(() => this.#report());
  }

  get constraints(): NumberConstraints {
    return this.#constraints;
  }

  set constraints(constraints: NumberConstraints) {
    if (!isRecord(constraints)) return;
    this.#constraints = constraints;
    this.i_field.inputMode = constraints.places === 0 ? 'numeric' : 'decimal';
  }

  get addon(): Content {
    return this.i_addon.textContent;
  }

  /** A unit, or a hint; nothing takes it away. */
  set addon(content: Content) {
    setContent(this.i_addon, content);
    this.i_addon.classList.toggle('ov-hidden', !content);
  }

  focus(): void {
    this.i_field.focus();
  }

  /** Writes a number in the inspector's place: all that follows from typing follows from it. */
  type(value: number): void {
    if (value === this.value) return;
    this.i_field.value = writeNumber(value);
    this.edited();
  }

  override clear(): void {
    this.addon = '';
    super.clear();
  }

  /** The rules of the form come first, then the bounds. */
  protected override check(): boolean {
    if (!super.check()) return false;
    const error = findNumberError(this.i_field.value, this.#constraints);
    if (error) this.displayError(error);
    else this.removeError();
    return !error;
  }

  protected override edited(): void {
    usePoint(this.i_field);
    super.edited();
    this.#report();
  }

  protected override focused(): void {
    this.review();
    super.focused();
  }

  #report(): void {
    const { value } = this;
    if (this.destroyed || Object.is(value, this.#reported)) return;
    this.#reported = value;
    this.emit('change', value);
  }
}
