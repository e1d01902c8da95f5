/*
 * Makes the inputs and blocks that the visit forms put together, so that names, labels and rules
 * agree between them. Several rules read another input by its name, so a form that uses one of
 * these must also hold the input it refers to.
 */
import 'invOfFix/widget/form/InputIF';
import Block from 'core/form/Block';
import { isField } from 'core/form/Field';
import Input from 'core/form/Input';
import type { Choice, InputTypes } from 'core/form/InputTypes';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import type Localization from 'core/entity/Localization';

export { default as columns } from 'core/form/columns';

// What the forms of rooms, building trades, components and equipment have in common.

export type DateValues = { commissioningDate: string | null; decommissioningDate: string | null };

export type StateValues = { idGeneralState: number | null };

type Size = InputTypes['DATE_PICKER'];

const { VERTICAL, HORIZONTAL } = Block.DIRECTION;

export function required(message = 'Cette valeur est requise.'): ValidatorSpecification {
  return new ValidatorSpecification('RequiredValidator', message);
}

/**
 * The rules in `before` are put ahead of the date order, as `required()` is in the component form.
 * The order rule reads `decommissioningDate` by name, and equal dates pass because of `<=`.
 */
export function commissioningDate(size: Size = {}, ...before: ValidatorSpecification[]): Input {
  const message = 'La date MES doit être inferieure à la date MHS.';
  const inOrder = new ValidatorSpecification(
    'DateCompareValidator',
    message,
    ['<='],
    ['decommissioningDate'],
  );
  return new Input('commissioningDate', Input.TYPE.DATE_PICKER, 'Date MES : ', [...before, inOrder], size);
}

/**
 * Mirrors the rule of the commissioning date, so a wrong order is reported at both: 2020-03-02
 * followed by 2020-03-01 gives two messages.
 */
export function decommissioningDate(size: Size = {}): Input {
  const message = 'La date MHS doit être superieure à la date MES.';
  const inOrder = new ValidatorSpecification('DateCompareValidator', message, ['>='], ['commissioningDate']);
  return new Input('decommissioningDate', Input.TYPE.DATE_PICKER, 'Date MHS : ', [inOrder], size);
}

/**
 * A caller's `rules` replace the default ones instead of adding to them, so they must include
 * `required` again where an answer is needed.
 */
export function quantity(label = 'Quantité : ', rules = quantityRules()): Input {
  return new Input('quantity', Input.TYPE.NUMBER_TEXT_BOX, label, rules, { size: 'small' });
}

export function localization(options: readonly Choice[]): Input {
  return new Input('idLocalization', Input.TYPE.SELECT, 'Localisation : ', [required()], {
    size: 'large',
    defaultLabel: "Selection d'une localisation",
    options,
  });
}

/**
 * A localization without a label stays in the list, with an empty text.
 */
export function localizationOptions(localizations: readonly Localization[]): Choice[] {
  return localizations.map((each) => ({ value: each.get('id'), label: each.get('label') ?? '' }));
}

/** The screen gives the input its `states`. */
export function generalStateBlock(options: InputTypes['IF.GENERAL_STATE'] = {}): Block {
  return new Block('genStateColumn', VERTICAL, { floatingLabel: false }).add(
    new Input('idGeneralState', Input.TYPE.IF.GENERAL_STATE, 'Etat général : ', [], options),
  );
}

/** A choice of several elements, hidden at first, which is asked for only while `modeInsertInput` says "insert". */
export function pickerBlock(name: string, options: InputTypes['SEQUENCE'], canBeAsked = true): Block {
  // With `canBeAsked` false the rule doesn't apply in any mode. Otherwise it applies when the
  // hidden input of this same block holds "insert"; an empty mode leaves the picker optional.
  const isAsked = (mode: unknown) => canBeAsked && isField(mode) && mode.getValue() === 'insert';
  // The caller's options are spread last and may override the defaults, `visible` included.
  return new Block('topBlock', HORIZONTAL).add(
    new Input('modeInsertInput', Input.TYPE.HIDDEN),
    new Input(
      name,
      Input.TYPE.SEQUENCE,
      null,
      [new ValidatorSpecification('RequiredValidator', 'Element requis', [isAsked], ['modeInsertInput'])],
      {
        pictogramSmall: true,
        lastOnly: true,
        showSelected: true,
        multiselection: true,
        searchBox: true,
        visible: false,
        ...options,
      },
    ),
  );
}

/**
 * Called anew for each input that is given no rules. With these, 0.5 passes and 100 is refused.
 */
function quantityRules(): ValidatorSpecification[] {
  const message = 'La valeur doit être supérieur à 0 et inférieur à 100';
  const bounds = { operator: '[]', min: 0, max: 100 };
  return [required(), new ValidatorSpecification('NumberValidator', message, [bounds])];
}
