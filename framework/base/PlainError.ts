import CodedError from './CodedError';

/** A failure whose message is plain French: a screen shows it to the inspector as it stands. */
export default class PlainError<C extends string = string> extends CodedError<C> {
  override name = 'PlainError';

  /** The message, under the name by which the print screen knows a refusal. */
  get errorMessage(): string {
    return this.message;
  }
}
