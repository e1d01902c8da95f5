import type Field from './Field';

/** Hears of every change of an input's value or read-only flag. */
export default interface InputModelObserver {
  notifyInputModelObserver(input: Pick<Field, 'getValue' | 'getReadOnly'>): void;
}
