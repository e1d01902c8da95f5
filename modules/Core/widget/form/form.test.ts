import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import FormModel from 'core/form/Form';
import Input from 'core/form/Input';
import type NamedFormElement from 'core/form/NamedFormElement';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import RequiredValidator from 'core/validator/RequiredValidator';
import TextLengthValidator from 'core/validator/TextLengthValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import FormHelper from 'core/view/helper/FormHelper';
import type Form from './Form';

const { TYPE } = Input;
const generator = new ValidatorGenerator({
  RequiredValidator: new RequiredValidator(),
  TextLengthValidator: new TextLengthValidator(),
});
const required = new ValidatorSpecification('RequiredValidator', 'Cette valeur est requise.');

let form: Form | null;

function show(...elements: NamedFormElement[]): { model: FormModel; form: Form } {
  const model = new FormModel('Essai').setValidatorGenerator(generator).add(elements);
  form = new FormHelper().process(model);
  if (!form) throw new Error('The form was refused');
  document.body.replaceChildren(form.domNode);
  return { model, form };
}

afterEach(() => form?.destroy());

test('an inspector fills in a form, mends what is wrong, and sends it with the return key', async () => {
  const { model, form } = show(
    new Input('name', TYPE.TEXT_BOX, 'Nom', [required]),
    new Input('password', TYPE.TEXT_BOX, 'Mot de passe', [required], { field: { type: 'password' } }),
    new Input('room', TYPE.SELECT, 'Pièce', [required], {
      defaultLabel: 'Choisir une pièce',
      options: [{ label: 'Cuisine', value: 12 }],
    }),
    new Input('sms', TYPE.CHECK_ICON_INPUT, 'Accepte les SMS'),
  );
  const submitted = vi.fn(() => form.isValid());
  form.on('submit', submitted);
  const password = page.getByLabelText('Mot de passe');
  await page.getByLabelText('Nom').fill('Claire');
  await page.getByText('Accepte les SMS').click();
  await password.click();
  await userEvent.keyboard('{Enter}');
  expect(submitted).toHaveLastReturnedWith(false);
  await expect.element(password).toHaveAccessibleDescription('Cette valeur est requise.');
  await page.getByLabelText('Pièce').selectOptions('Cuisine');
  await userEvent.type(password, 'visite{Enter}');
  expect(submitted).toHaveLastReturnedWith(true);
  await expect.element(password).not.toHaveAccessibleDescription();
  expect(model.getValues()).toEqual({ name: 'Claire', password: 'visite', room: '12', sms: 1 });
});
