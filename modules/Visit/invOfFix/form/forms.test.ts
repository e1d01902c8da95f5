/*
 * Shows forms in a browser, types into them, and reads back the alert or the values. A table first
 * tries the limits of the key and meter forms; the rest follows the discount form, where each box
 * rewrites the other. The tests share one generator of validators, but each builds its own form.
 */
import { describe, expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type FormModel from 'core/form/Form';
import IsNumberValidator from 'core/validator/IsNumberValidator';
import RegExpValidator from 'core/validator/RegExpValidator';
import RequiredValidator from 'core/validator/RequiredValidator';
import TextLengthValidator from 'core/validator/TextLengthValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import FormHelper from 'core/view/helper/FormHelper';
import CommercialDiscountForm from './CommercialDiscountForm';
import VisitKeyForm from './VisitKeyForm';
import VisitMeterForm from './VisitMeterForm';

/**
 * The keys are the names that the forms write in their ValidatorSpecifications. A form that asks
 * for another one, such as EmailValidator, would need it added here.
 */
const generator = new ValidatorGenerator({
  IsNumberValidator: new IsNumberValidator(),
  RegExpValidator: new RegExpValidator(),
  RequiredValidator: new RequiredValidator(),
  TextLengthValidator: new TextLengthValidator(),
});

function show(model: object) {
  const form = new FormHelper().process(model as FormModel);
  if (!form) throw new Error('The form cannot be shown');
  onTestFinished(() => form.destroy());
  // Replacing what an earlier test left in the page keeps the lookups by label and by role down to
  // a single form.
  document.body.replaceChildren(form.domNode);
  return form;
}

const RANGE = "Erreur, l'index actuel doit être etre compris entre 0 et 9999999.999.";
const NUMERIC = "Erreur, l'index actuel doit être numérique.";

// The last column is the alert expected, and undefined stands for a valid form. Limits are tried
// on both sides where it matters: 999 keys pass and 1000 do not.
test.each([
  [VisitKeyForm, 'clés remises', '999', undefined],
  [VisitKeyForm, 'clés remises', '', 'La valeur doit être suppérieur à 1'],
  [VisitKeyForm, 'clés remises', '1000', 'La valeur doit être inférieur à 999'],
  [VisitKeyForm, 'clés remises', '1.5', 'Le nombre de décimale doit etre de 0'],
  [VisitKeyForm, 'Commentaires', 'x'.repeat(201), 'Attention, votre commentaire est trop long.'],
  [VisitMeterForm, 'Index', '', undefined],
  [VisitMeterForm, 'Index', '1234567.123', undefined],
  [VisitMeterForm, 'Index', '12345678', RANGE],
  [VisitMeterForm, 'Index', '1.2345', RANGE],
  [VisitMeterForm, 'Index', '0x1F', RANGE],
  [VisitMeterForm, 'Index', '12,5', NUMERIC],
  [VisitMeterForm, 'série', 'x'.repeat(16), 'Doit être compris entre 0 et 15 caractères.'],
  [VisitMeterForm, 'cadran', '100', 'La valeur doit être inférieur à 99'],
])('case %#: what is typed passes, or is told at its field', async (Model, label, text, message) => {
  const form = show(new Model(generator));
  // Without a valid quantity, the case of the long comment would also fail on the number of keys.
  // The meter form has no such input, and its cases expect the call to change nothing.
  form.setValue('givenQuantity', 1);
  await page.getByLabelText(label).fill(text);
  // With no alert, query() gives null and the text becomes undefined, which matches the table. An
  // invalid form that says nothing fails here too.
  expect([form.isValid(), page.getByRole('alert').query()?.textContent]).toEqual([!message, message]);
});

describe('the discount', () => {
  // A locator looks for its element each time it is used, so these can be made before any form is
  // shown.
  const [percentage, amount] = [page.getByLabelText('Pourcentage'), page.getByLabelText('Montant')];

  // 50 of 1234 is 4.05 %, but 4.05 % of 1234 is 49.98: the 50 that was typed must survive the
  // clicks. Likewise 12.5 % of 0.7 rounds to 0.09, which would read back as 12.86 %. An amount of
  // 300 on 200 is brought down to 200, and on a total of 0 both boxes end at 0.
  test.each([
    [200, 'percentage', '10', 10, 20],
    [200, 'amount', '300', 100, 200],
    [200, 'percentage', '150', 100, 200],
    [30, 'amount', '10', 33.33, 10],
    [30, 'percentage', '33.33', 33.33, 10],
    [1234, 'amount', '50', 4.05, 50],
    [0.7, 'percentage', '12.5', 12.5, 0.09],
    [101.3, 'percentage', '100', 100, 101.3],
    [0.1 + 0.2, 'amount', '1', 100, 0.3],
    [0, 'amount', '5', 0, 0],
  ])(
    'of %d, the %s typed as %s is %d percent and %d €, wherever the focus then goes',
    async (total, box, text, ...shown) => {
      const model = new CommercialDiscountForm(generator).setValue('totalTenantAmount', total);
      const form = show(model);
      // Emptying the box leaves the focus in it, where the keyboard then types one key at a time,
      // so half-typed figures go through the form as well.
      await (box === 'amount' ? amount : percentage).fill('');
      await userEvent.keyboard(text);
      for (const touched of [percentage, amount, percentage]) await touched.click();
      const { commercialDiscountPercentage, commercialDiscount } = model.getValues();
      expect([form.isValid(), commercialDiscountPercentage, commercialDiscount]).toEqual([true, ...shown]);
    },
  );

  test('5 % typed over what only rounds to that is 5 % of the total', async () => {
    // 50.01 of 1000 is 5.001 %, shown as 5. Merely visiting the boxes keeps 50.01; typing the same
    // 5 marks the box as edited, and the amount becomes 50.
    const model = new CommercialDiscountForm(generator)
      .setValue('totalTenantAmount', 1000)
      .setValue('commercialDiscount', 50.01)
      .setValue('commercialDiscountPercentage', 5);
    show(model);
    await percentage.click();
    await amount.click();
    expect(model.getValues().commercialDiscount).toBe(50.01);
    await percentage.fill('5');
    expect(model.getValues().commercialDiscount).toBe(50);
  });

  test('below nothing is refused, until the amount is mended', async () => {
    const form = show(new CommercialDiscountForm(generator).setValue('totalTenantAmount', 1200));
    // The second is too small to show in the percentage.
    for (const typed of ['-20', '-0.05']) {
      await amount.fill(typed);
      expect(form.isValid()).toBe(false);
    }
    // 20 of 1200 makes the percentage 1.67, and followAmount checks that box again as it writes to
    // it, so neither box may keep an alert.
    await amount.fill('20');
    expect(page.getByRole('alert').query()).toBeNull();
  });
});
