interface InputOptions {
  /** Width of the field: for a count, for a date or an amount, for a name, or all that there is. */
  size?: 'small' | 'medium' | 'large' | 'fullWidth';
  visible?: boolean;
}

interface TextOptions extends InputOptions {
  /**
   * Attributes of the field itself, by which the device offers the right keyboard and the right proposals. With the
   * input mode "decimal", a typed comma becomes the point with which numbers are written here.
   */
  field?: Partial<
    Pick<HTMLInputElement, 'type' | 'inputMode' | 'autocomplete' | 'autocapitalize' | 'enterKeyHint'>
  >;
  /** A touch selects the whole text, as it does in a field of numbers. */
  selected?: boolean;
}

/** One entry of a select or of a list. */
export interface Choice {
  readonly label: string;
  readonly value?: string | number | null;
  /** Chosen from the start; selects only. */
  readonly selected?: boolean;
}

interface ChoiceOptions extends InputOptions {
  /** A first entry that stands for no choice. Give it before `options`. */
  defaultLabel?: string;
  options?: readonly Choice[];
}

export interface NumberConstraints {
  readonly min?: number;
  readonly max?: number;
  /** Number of decimals; 0 asks for a whole number. */
  readonly places?: number;
}

interface NumberOptions extends InputOptions {
  constraints?: NumberConstraints;
  /** A unit beside the number. */
  addon?: string;
  /** An empty field reads as nothing instead of 0. */
  returnValueCanBeNull?: boolean;
}

/**
 * The types of input, each with the options that it takes. An input whose options speak of widgets (`SEQUENCE`) adds
 * its type from its own file. So does a package, which also adds its widget to the table in `core/widget/form/Input`:
 *
 *     declare module 'core/form/InputTypes' {
 *       interface InputTypes { 'IF.GENERAL_STATE': { states?: readonly GeneralState[] } }
 *     }
 */
export interface InputTypes {
  TEXT_BOX: TextOptions;
  SELECT: ChoiceOptions;
  TEXT_AREA: InputOptions & { rows?: number };
  DATE_PICKER: InputOptions;
  NUMBER_TEXT_BOX: NumberOptions;
  LIST: ChoiceOptions & { height?: string };
  HIDDEN: object;
  CHECK_ICON_INPUT: InputOptions;
}

export type InputType = keyof InputTypes;
