/*
 * Collects errors by code and gives subclasses checks for single values. A check only returns its
 * verdict: it counts for `hasErrors` once the subclass has passed a code to `_addError`. Errors
 * stay until `clearErrors`, so an instance that judges a second entity still holds those of the
 * first unless it is cleared in between.
 */
import type { EntityErrors } from './AbstractEntity';

type Bound = number | null | undefined;

/** Judges an entity before it is saved: a subclass adds an error for everything that is wrong. */
export default abstract class AbstractValidator {
  #errors: Record<string, string | true> = {};

  /** Takes the entity's attributes. The errors that it adds are what counts. */
  isValid(_record: Readonly<Record<string, unknown>>): boolean {
    return false;
  }

  clearErrors(): void {
    this.#errors = {};
  }

  getErrors(): EntityErrors {
    return this.#errors;
  }

  hasErrors(): boolean {
    return Object.keys(this.#errors).length > 0;
  }

  protected _addError(code: string, message?: string): void {
    // A code added twice keeps its last message; without a message, `true` marks the error.
    if (typeof code === 'string') this.#errors[code] = message ?? true;
    else console.warn('AbstractValidator._addError: code must be a string');
  }

  protected _isNull(value: unknown): value is null | undefined {
    return value === undefined || value === null;
  }

  protected _isFloat(value: unknown, min?: Bound, max?: Bound): boolean {
    return within(Number(value), min, max);
  }

  protected _isInt(value: unknown, min?: Bound, max?: Bound): boolean {
    // 12.5 % 1 is 0.5, and Infinity % 1 is NaN, so an infinite value fails here even without
    // bounds.
    return this._isFloat(value, min, max) && Number(value) % 1 === 0;
  }

  /** Bounds are for the length. */
  protected _isString(
    value: string | number | boolean | null | undefined,
    min?: Bound,
    max?: Bound,
  ): boolean {
    return value !== undefined && within(String(value).length, min, max);
  }

  protected _isDate(
    value: unknown,
    min?: Date | string | number | null,
    max?: Date | string | number | null,
  ): boolean {
    return value instanceof Date && within(value.getTime(), instant(min), instant(max));
  }
}

function within(value: number, min: Bound, max: Bound): boolean {
  // Both bounds are included, and an absent one is open. A bound that is NaN, as from an
  // unreadable date, refuses every value, because comparisons with NaN are false.
  return !Number.isNaN(value) && value >= (min ?? -Infinity) && value <= (max ?? Infinity);
}

function instant(date: Date | string | number | null | undefined): number | undefined {
  return date === undefined || date === null ? undefined : new Date(date).getTime();
}
