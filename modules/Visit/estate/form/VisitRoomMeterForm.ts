/*
 * Builds the measure form from the shared quantity and localization inputs plus a select of units.
 * The caller supplies the units and localizations, which are turned into options once, in the
 * constructor, so entities added to the arrays later don't show up.
 */
import type Localization from 'core/entity/Localization';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import Block from 'core/form/Block';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import type { Choice } from 'core/form/InputTypes';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { localization, localizationOptions, quantity, required } from './inputs';

/** One measure of a room: how much, in which unit, and where. */
export default class VisitRoomMeterForm extends Form {
  constructor(
    generator: ValidatorGenerator,
    units: readonly MeasurementUnit[],
    localizations: readonly Localization[],
  ) {
    super('VisitRoomMeterForm');
    // A unit with the label "Mètre" and the code "M" is offered as "Mètre [M]"; a missing label or
    // code leaves its part blank. The unit needs an answer, and an id of 0 isn't one.
    this.setValidatorGenerator(generator).add(
      new Block('mainBlock').add(
        quantity(),
        new Input('idMeasurementUnit', Input.TYPE.SELECT, 'Unité de mesure : ', [required()], {
          size: 'large',
          defaultLabel: "Selection d'une unité de mesure",
          options: units.map((unit) => ({
            value: unit.get('id'),
            label: `${unit.get('label') ?? ''} [${unit.get('code') ?? ''}]`,
          })),
        }),
        localization(this.generateLocalizationOptions(localizations)),
      ),
    );
  }

  generateLocalizationOptions(localizations: readonly Localization[]): Choice[] {
    return localizationOptions(localizations);
  }
}
