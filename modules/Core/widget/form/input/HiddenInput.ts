import AbstractInput from './AbstractInput';

/** A value that travels with the form and shows nothing. */
export default class HiddenInput extends AbstractInput {
  override templateString = '<input type="hidden" data-ov-attach="i_field" />';
  value: unknown = null;

  /** The inspector could not mend it. */
  override isValid(): boolean {
    return true;
  }
}
