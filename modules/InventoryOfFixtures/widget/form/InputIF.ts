import type GeneralState from 'core/entity/GeneralState';
import Input from 'core/widget/form/Input';
import GeneralStateInput from '../input/GeneralStateInput';

declare module 'core/form/InputTypes' {
  interface InputTypes {
    'IF.GENERAL_STATE': { states?: readonly GeneralState[]; floatingLabel?: boolean };
  }
}

/** The table of input widgets, with those of an inspection. A form that has one of them imports this module. */
export default Object.assign(Input, { IF: { TYPE: { GENERAL_STATE: GeneralStateInput } } });
