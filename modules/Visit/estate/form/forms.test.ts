/*
 * Runs the visit forms in a browser page with the real validators. A table of cases overrides one
 * correct set of values, fills a fresh form and compares its validity and error messages; a
 * separate test follows how the floor area is copied into the living area. `show` serves both: it
 * mounts a form, fills it and has it destroyed after the test.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import Localization from 'core/entity/Localization';
import MeasurementUnit from 'core/entity/MeasurementUnit';
import type FormModel from 'core/form/Form';
import DateCompareValidator from 'core/validator/DateCompareValidator';
import NumberValidator from 'core/validator/NumberValidator';
import RequiredValidator from 'core/validator/RequiredValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import FormHelper from 'core/view/helper/FormHelper';
import VisitComponentForm from './VisitComponentForm';
import VisitComponentModifyForm from './VisitComponentModifyForm';
import VisitEquipmentForm from './VisitEquipmentForm';
import VisitRoomForm from './VisitRoomForm';
import VisitRoomMeterForm from './VisitRoomMeterForm';

/**
 * The keys are the names by which the forms' specifications ask for a validator, so a form that
 * gets a new kind of rule needs its validator added here.
 */
const generator = new ValidatorGenerator({
  DateCompareValidator: new DateCompareValidator(),
  NumberValidator: new NumberValidator(),
  RequiredValidator: new RequiredValidator(),
});
const wall = new Localization().fromArray({ id: 4, label: 'Mur' });
const metre = new MeasurementUnit().fromArray({ id: 2, label: 'Mètre', code: 'M' });

/**
 * Factories, because a shared model would carry values from one case into the next.
 */
const FORMS = {
  room: () => new VisitRoomForm(generator),
  'room with steps': () => new VisitRoomForm(generator, {}, ['Pièces', [], {}]),
  component: () => new VisitComponentForm(generator, undefined, [wall]),
  change: () => new VisitComponentModifyForm(generator),
  equipment: () => new VisitEquipmentForm(generator),
  measure: () => new VisitRoomMeterForm(generator, [metre], [wall]),
};

/**
 * Sets the values in the order of their keys. A form that can't be processed throws here, so the
 * case fails with a clear reason.
 */
function show(model: object, values: Record<string, unknown> = {}) {
  const form = new FormHelper().process(model as FormModel);
  if (!form) throw new Error('The form cannot be shown');
  onTestFinished(() => form.destroy());
  document.body.replaceChildren(form.domNode);
  for (const [name, value] of Object.entries(values)) form.setValue(name, value);
  return form;
}

/**
 * One set for the whole table, so a form is also given names it has no input for, as `quantity`
 * for a room.
 */
const RIGHT = { commissioningDate: '2020-03-02', quantity: 1, idLocalization: 4, idMeasurementUnit: 2 };
const REQUIRED = 'Cette valeur est requise.';
const QUANTITY = 'La valeur doit être supérieur à 0 et inférieur à 100';
const DATES = [
  'La date MES doit être inferieure à la date MHS.',
  'La date MHS doit être superieure à la date MES.',
];

// Equal dates pass, and so does the zero date. "insert" requires a picked room only when steps
// were given, but a picked component even without them. An empty quantity shows the range message,
// not the required one, and 0 as an id counts as no answer.
test.each<[keyof typeof FORMS, Record<string, unknown>, string[]]>([
  ['room', { decommissioningDate: '2020-03-01' }, DATES],
  ['room', { decommissioningDate: '2020-03-02', floorArea: 999.99 }, []],
  ['room', { decommissioningDate: '0000-00-00' }, []],
  ['room', { livingArea: 1000 }, ['La valeur doit être inférieur à 999.99']],
  ['room', { modeInsertInput: 'insert' }, []],
  ['room with steps', {}, []],
  ['room with steps', { modeInsertInput: 'insert' }, ['Element requis']],
  ['component', { quantity: 0.5 }, []],
  ['component', { quantity: null }, [QUANTITY]],
  ['component', { quantity: 100 }, [QUANTITY]],
  ['component', { commissioningDate: null, idLocalization: 0 }, [REQUIRED, REQUIRED]],
  ['component', { modeInsertInput: 'insert' }, ['Element requis']],
  ['change', { quantity: 0 }, []],
  ['change', { quantity: -1 }, ['La valeur ne peut pas être négative.']],
  ['equipment', { decommissioningDate: '2019-01-01' }, DATES],
  ['measure', {}, []],
  ['measure', { idMeasurementUnit: 0 }, [REQUIRED]],
])('%s with %j', (name, values, messages) => {
  // The case's own values come last and so win over the correct ones.
  const form = show(FORMS[name](), { ...RIGHT, ...values });
  expect(form.isValid()).toBe(messages.length === 0);
  expect([...document.querySelectorAll('[role=alert]')].map((node) => node.textContent)).toEqual(messages);
});

test('the floor area is proposed as living area when it is typed, unless it is none', async () => {
  const model = new VisitRoomForm(generator, { height: true });
  show(model, { floorArea: 20, livingArea: 15 });
  // Focus comes and goes without an edit, so the 15 must survive.
  await page.getByLabelText('Surface réelle').click();
  await page.getByLabelText('Hauteur').click();
  expect(model.getValues()).toMatchObject({ floorArea: 20, livingArea: 15 });
  await page.getByLabelText('Surface réelle').fill('42,5');
  // The edit before has copied 42.5; a 0 isn't copied, so the living area keeps it.
  await page.getByLabelText('Surface réelle').fill('0');
  expect(model.getValues()).toMatchObject({ floorArea: 0, livingArea: 42.5, height: 0 });
  expect(model.getValues()).not.toHaveProperty('idGeneralState');
});
