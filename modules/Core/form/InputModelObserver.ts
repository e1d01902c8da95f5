import type Input from './Input';

/** Hears of every change of an input's value or read-only flag. */
export default interface InputModelObserver {
  notifyInputModelObserver(input: Input): void;
}
