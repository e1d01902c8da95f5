/*
 * Asks for a meter's location, reading, serial number and number of dial digits, in two columns.
 * The locations are turned into options while the form is being built, so they must be loaded
 * before it is created.
 */
import Block from 'core/form/Block';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import type { Choice } from 'core/form/InputTypes';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import type MeterLocation from 'invOfFix/model/entity/MeterLocation';

/** A select and a text box hand their numbers over as text. */
export type VisitMeterValues = {
  idMeterLocation: string | number | null;
  /**
   * The entity holds a number, so a reading that comes as text has to be converted before it goes
   * to VisitMeter.setCurrentValue.
   */
  currentValue: string | number | null;
  number: string | null;
  dialDigits: number | null;
};

/**
 * The outer group is optional, so an unread meter can be left blank. Otherwise it takes one to
 * seven digits, then perhaps a point and one to three decimals: 1234567.123 passes, while
 * 12345678, 1.2345, 5. and -1 do not.
 */
const INDEX = /^(\d{1,7}(\.\d{1,3})?)?$/;

/** Where a meter is, what it is called and what it shows. */
export default class VisitMeterForm extends Form<VisitMeterValues> {
  constructor(generator: ValidatorGenerator, locations?: readonly MeterLocation[] | null) {
    super('VisitMeterForm');
    const location = new Input('idMeterLocation', Input.TYPE.SELECT, 'Localisation : ', [], {
      size: 'large',
      defaultLabel: "Selection d'une localisation",
      options: this.generateMeterLocationOptions(locations),
    });
    // The two rules catch different mistakes. 12,5 is told that it is not numeric, while 0x1F gets
    // past that rule as a number and is stopped by the pattern.
    const index = new Input(
      'currentValue',
      Input.TYPE.TEXT_BOX,
      'Index Actuel : ',
      [
        new ValidatorSpecification('IsNumberValidator', "Erreur, l'index actuel doit être numérique."),
        new ValidatorSpecification(
          'RegExpValidator',
          "Erreur, l'index actuel doit être etre compris entre 0 et 9999999.999.",
          [INDEX],
        ),
      ],
      // An index is written with a point, and a French decimal pad may have none.
      { size: 'medium', selected: true, field: { inputMode: 'text', autocapitalize: 'off' } },
    );
    const serialNumber = new Input(
      'number',
      Input.TYPE.TEXT_BOX,
      'Numéro de série : ',
      [
        new ValidatorSpecification(
          'TextLengthValidator',
          'Doit être compris entre 0 et 15 caractères.',
          [15],
        ),
      ],
      { size: 'medium' },
    );
    const dialDigits = new Input('dialDigits', Input.TYPE.NUMBER_TEXT_BOX, 'Chiffre au cadran : ', [], {
      size: 'medium',
      constraints: { min: 0, max: 99, places: 0 },
    });
    this.setValidatorGenerator(generator).add(
      new Block('mainBlock1', Block.DIRECTION.HORIZONTAL).add(
        new Block('firstColumn').add(location, index),
        new Block('secondColumn').add(serialNumber, dialDigits),
      ),
    );
  }

  /**
   * Called from the constructor, so an override could not rely on fields of its own subclass,
   * which are not set yet. A missing list gives no options, and a location without a label gets a
   * blank one.
   */
  generateMeterLocationOptions(locations?: readonly MeterLocation[] | null): Choice[] {
    return (locations ?? []).map((location) => ({
      label: location.get('label') ?? '',
      value: location.get('id'),
    }));
  }
}
