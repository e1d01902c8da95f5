/*
 * Shows the form in a browser page and answers its two selects one after the other, checking
 * validity after each answer and the values at the end.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import RequiredValidator from 'core/validator/RequiredValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import FormHelper from 'core/view/helper/FormHelper';
import InitVisitGeneralStateForm from './InitVisitGeneralStateForm';

test('both questions must be answered, and the first may name the state', async () => {
  const model = new InitVisitGeneralStateForm(
    new ValidatorGenerator({ RequiredValidator: new RequiredValidator() }),
  );
  // Set before the form is processed; the shown select is then looked up by a part of this label.
  model.level.setLabel(`Attribuer l'état "Bon état" jusqu'aux ... `);
  const form = new FormHelper().process(model);
  // Registered before the checks, so the widget is destroyed even when one fails.
  onTestFinished(() => form?.destroy());
  document.body.replaceChildren(form?.domNode ?? '');
  await page.getByLabelText('"Bon état"').selectOptions("Corps d'état");
  expect(form?.isValid()).toBe(false);
  await page.getByLabelText("Et l'appliquer sur").selectOptions('Tous les éléments');
  expect([form?.isValid(), model.getValues()]).toEqual([
    true,
    { levelSelector: 'visitRoomBuildingTrade', replacementSelector: 'allElement' },
  ]);
});
