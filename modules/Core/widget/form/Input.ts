import type AbstractInput from './input/AbstractInput';
import CheckIconInput from './input/CheckIconInput';
import DatePickerInput from './input/DatePickerInput';
import HiddenInput from './input/HiddenInput';
import ListInput from './input/ListInput';
import NumberTextBoxInput from './input/NumberTextBoxInput';
import SelectInput from './input/SelectInput';
import SequenceInput from './input/SequenceInput';
import TextAreaInput from './input/TextAreaInput';
import TextBoxInput from './input/TextBoxInput';

export interface InputClass {
  create(): AbstractInput;
}

interface InputClasses {
  readonly TYPE: Readonly<Record<string, InputClass>>;
}

/**
 * The widget of each type of input. A package adds its own under a name of its own, before its forms are shown:
 *
 *     Object.assign(Input, { IF: { TYPE: { GENERAL_STATE: GeneralStateInput } } });      // for "IF.GENERAL_STATE"
 */
const Input: InputClasses = {
  TYPE: {
    TEXT_BOX: TextBoxInput,
    NUMBER_TEXT_BOX: NumberTextBoxInput,
    TEXT_AREA: TextAreaInput,
    SEQUENCE: SequenceInput,
    HIDDEN: HiddenInput,
    SELECT: SelectInput,
    LIST: ListInput,
    CHECK_ICON_INPUT: CheckIconInput,
    DATE_PICKER: DatePickerInput,
  },
};

export default Input;
