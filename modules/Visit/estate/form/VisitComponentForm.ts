import type Localization from 'core/entity/Localization';
import Form from 'core/form/Form';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import type { SequenceArguments } from 'core/widget/form/input/SequenceInput';
import {
  columns,
  commissioningDate,
  decommissioningDate,
  generalStateBlock,
  localization,
  localizationOptions,
  pickerBlock,
  quantity,
  required,
  type DateValues,
  type StateValues,
} from './inputs';

/** A select takes an id as a number, and answers it as a text. */
export type VisitComponentValues = DateValues &
  StateValues & { quantity: number; idLocalization: string | number | null };

/** Since when a component is there, how many of it, where, and in what state. */
export default class VisitComponentForm extends Form<VisitComponentValues> {
  constructor(
    generator: ValidatorGenerator,
    options: { idGeneralState?: boolean } = { idGeneralState: true },
    localizations: readonly Localization[] = [],
    steps?: SequenceArguments,
  ) {
    super('VisitComponentForm');
    this.setValidatorGenerator(generator).add(
      pickerBlock('components', { steps }),
      columns(
        'mainBlock1',
        [commissioningDate({ size: 'medium' }, required()), quantity()],
        [decommissioningDate({ size: 'medium' }), localization(localizationOptions(localizations))],
      ),
    );
    if (options.idGeneralState) this.add(generalStateBlock());
  }
}
