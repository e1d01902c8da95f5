import AbstractInput from './AbstractInput';

/** A value that travels with the form and shows nothing. */
export default class HiddenInput extends AbstractInput {
  override templateString = '<input type="hidden" data-ov-attach="i_field" />';
  value: unknown = null;

  /** Its rules tell whoever asks, and no one else. */
  override displayError(): void {}

  override removeError(): void {}
}
