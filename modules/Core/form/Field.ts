/** An input on the page, as rules and filters know it, whichever widget shows it. */
export default interface Field {
  visible: boolean;
  getValue(): unknown;
  setValue(value: unknown): this;
  /** Whether the inspector has changed the value since the field last took the focus. Filters also run without that. */
  wasEdited(): boolean;
  getReadOnly(): boolean;
  setReadOnly(readOnly: boolean): this;
  /** Changes what the input offers, such as the entries of a select. */
  setOptions(options: Readonly<Record<string, unknown>>): this;
  /** Checks the value by the rules of the form, which show or take away the message. */
  isValid(): boolean;
  displayError(message: string): void;
  removeError(): void;
  clear(): void;
  /** The input itself, without the label that stands around it. */
  getInput(): Field;
}

/** Tells a dependent field from the other parameters of a rule. */
export function isField(value: unknown): value is Field {
  return typeof value === 'object' && value !== null && 'getValue' in value && 'displayError' in value;
}
