/*
 * Runs the forms in a real browser, from the model through FormHelper to the fields on the page. A
 * test calls show, acts as an inspector would or through the model or the widget, then compares
 * the values of the model with what the page shows. Layout, focus and visibility count here, so
 * the style sheets are loaded and the form stands in the document. The tests share one page: show
 * replaces its content, and the form shown last is destroyed after the test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import eventually from 'platform/testing/eventually';
import 'assets/style/application.css';
import Block from 'core/form/Block';
import FilterSpecification from 'core/form/FilterSpecification';
import FormModel from 'core/form/Form';
import Input from 'core/form/Input';
import type NamedFormElement from 'core/form/NamedFormElement';
import Tab from 'core/form/Tab';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import DateCompareValidator from 'core/validator/DateCompareValidator';
import RequiredValidator from 'core/validator/RequiredValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import FormFillingHelper from 'core/view/helper/FormFillingHelper';
import FormHelper from 'core/view/helper/FormHelper';
import { subscribe } from 'platform/toolkit/hub';
import PictogramDefinition from '../popup/PictogramDefinition';
import Step from '../popup/Step';
import BlockWidget from './Block';
import type Form from './Form';
import DatePickerInput from './input/DatePickerInput';
import HiddenInput from './input/HiddenInput';
import ListInput from './input/ListInput';
import NumberTextBoxInput from './input/NumberTextBoxInput';

const { TYPE } = Input;
const generator = new ValidatorGenerator({
  DateCompareValidator: new DateCompareValidator(),
  RequiredValidator: new RequiredValidator(),
});
const required = new ValidatorSpecification('RequiredValidator', 'Cette valeur est requise.');

// Visibility and layout are measured below, so the styles that widgets register must reach the
// page. The subscription stands at the top level to be there before a test builds a form, and
// replaceSync has the rules ready at once.
subscribe('view-manager/register-css', (text) => {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(text);
  document.adoptedStyleSheets.push(sheet);
});

let shown: Form | null = null;

function show(...elements: NamedFormElement[]): { model: FormModel; form: Form } {
  const model = new FormModel('Essai').setValidatorGenerator(generator).add(elements);
  // Kept in shown for the clean-up as well as returned. A refused form gives nothing here, and the
  // next line turns that into a failure that names the cause.
  const form = (shown = new FormHelper().process(model));
  if (!form) throw new Error('The form was refused');
  // The form has to stand in the document: labels, focus and checkVisibility mean nothing for a
  // detached element.
  document.body.replaceChildren(form.domNode);
  return { model, form };
}

afterEach(() => shown?.destroy());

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
  // Wraps the check in a spy, so that the outcome of a submit can be read from its last returned
  // value.
  const submitted = vi.fn(() => form.isValid());
  form.on('submit', submitted);
  const password = page.getByLabelText('Mot de passe');
  await page.getByLabelText('Nom').fill('Claire');
  await page.getByText('Accepte les SMS').click();
  await password.click();
  // At this point the password is empty and no room is chosen, so the return key submits and the
  // form is refused.
  await userEvent.keyboard('{Enter}');
  expect(submitted).toHaveLastReturnedWith(false);
  await expect.element(password).toHaveAccessibleDescription('Cette valeur est requise.');
  await page.getByLabelText('Pièce').selectOptions('Cuisine');
  // The message on the password goes while the inspector types, because an edited input that shows
  // a message is checked again. The return key then finds nothing left to mend.
  await userEvent.type(password, 'visite{Enter}');
  expect(submitted).toHaveLastReturnedWith(true);
  await expect.element(password).not.toHaveAccessibleDescription();
  // The room is the text '12' though its option holds the number 12, and the ticked box reads 1.
  expect(model.getValues()).toEqual({ name: 'Claire', password: 'visite', room: '12', sms: 1 });
});

test('the model and the page keep in step, and a locked input keeps its value', () => {
  const warned = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { model, form } = show(
    new Input('mode', TYPE.HIDDEN),
    new Block('column').add(
      new Input('unit', TYPE.SELECT, 'Unité', [], { options: [{ label: 'm²', value: 4 }] }),
    ),
    new Input('comment', TYPE.TEXT_AREA, 'Commentaire'),
  );
  // The starting values differ by type: the hidden input has null, the text area an empty text,
  // and the list without a default label stands on its first option, 4, read as text.
  expect(model.getValues()).toEqual({ mode: null, unit: '4', comment: '' });
  model.setValue('comment', 'Lame rayée');
  // Unit 7 is not among the options, so the list stays on '4'. No input is called idRoom, so that
  // entry is passed over, and the comment, which the data does not mention, keeps its text.
  new FormFillingHelper().process(form, { toArray: () => ({ mode: 'insert', unit: 7, idRoom: 3 }) });
  expect(page.getByLabelText('Commentaire').element()).toHaveValue('Lame rayée');
  expect(model.getValues()).toEqual({ mode: 'insert', unit: '4', comment: 'Lame rayée' });

  // A locked model refuses the new value and says so in a warning. The warning names the input but
  // must not repeat the value, which may be private.
  model.setReadOnly(true).setValue('comment', 'secret');
  expect(warned.mock.calls.join()).toContain('[comment]');
  expect(warned.mock.calls.join()).not.toContain('secret');
  expect(page.getByLabelText('Commentaire').element()).toHaveValue('Lame rayée');
  expect(page.getByLabelText('Unité').element()).toBeDisabled();
  // A screen that fills in a locked form still gets back what it shows.
  form.readOnly = true;
  // This goes through the widget, not the model: the input notifies its mediator, and the model
  // follows even while locked. Compare the refused setValue on the model above.
  form.setValue('comment', 'Nouvelle visite');
  form.readOnly = false;
  form.setValue('mode', 'update');
  expect(model.getValues()).toEqual({ mode: 'update', unit: '4', comment: 'Nouvelle visite' });
});

test.each([390, 1180])('nothing moves when messages come, on a page %d px wide', async (width) => {
  await page.viewport(width, 820);
  const { form } = show(
    new Block('columns', 'horizontal').add(
      new Block('left').add(new Input('start', TYPE.DATE_PICKER, 'Date MES', [required])),
      new Block('right').add(new Input('name', TYPE.TEXT_BOX, 'Nom', [required])),
    ),
    new Input('comment', TYPE.TEXT_AREA, 'Commentaire', [required]),
  );
  // toJSON makes plain objects of the rectangles, so that toEqual compares their numbers.
  const places = () =>
    [...form.domNode.querySelectorAll('.ov-field')].map((field) => field.getBoundingClientRect().toJSON());
  const before = places();
  expect(form.isValid()).toBe(false);
  // Three required inputs are empty, so three messages have appeared by the time the places are
  // measured again. Without this count the test would also pass if no message came at all.
  expect(form.domNode.querySelectorAll('.message')).toHaveLength(3);
  expect(places()).toEqual(before);
  // The viewport belongs to the page and outlasts the test, so the wide one is put back for those
  // that follow.
  await page.viewport(1180, 820);
});

test('columns share the width, unless one is given its own', async () => {
  await page.viewport(1180, 820);
  const column = (name: string) => new Block(name).add(new Input(`${name}Name`, TYPE.TEXT_BOX, 'Nom'));
  const { form } = show(new Block('columns', 'horizontal').add(column('left'), column('right')));
  const share = () =>
    form.find('left', BlockWidget).domNode.offsetWidth / form.find('right', BlockWidget).domNode.offsetWidth;
  // One decimal of precision lets the ratio differ from 1 by less than 0.05, enough for rounded
  // pixels.
  expect(share()).toBeCloseTo(1, 1);
  form.find('left', BlockWidget).setWidth('25%');
  // With the left column at 25% and the right one taking the rest, the ratio is about 25 / 75 =
  // 0.33. Had the right column stayed at half the width, it would be about 0.5 and fail.
  expect(share()).toBeLessThan(0.4);
});

test('a rule may compare with an input further down, and the first mistake ends up in sight', async () => {
  const later = new ValidatorSpecification('DateCompareValidator', 'Trop tard.', ['<='], ['end']);
  // The sixty rows between the two dates push them far apart, so the first cannot be in sight by
  // chance while the last is.
  const { form } = show(
    new Input('start', TYPE.DATE_PICKER, 'Début', [later]),
    new Input('comment', TYPE.TEXT_AREA, 'Commentaire', [], { rows: 60 }),
    new Input('end', TYPE.DATE_PICKER, 'Fin', [required]),
  );
  // Both dates are empty and the end is required, so the first refusal concerns the field at the
  // bottom. The next one concerns the start, and the page has to come back up to it.
  expect(form.isValid()).toBe(false);
  form.setValue('start', '2015-03-08');
  form.setValue('end', '2015-03-07');
  expect(form.isValid()).toBe(false);
  await expect.element(page.getByLabelText('Début')).toHaveAccessibleDescription('Trop tard.');
  await expect.element(page.getByLabelText('Début')).toBeInViewport();
  await expect.element(page.getByLabelText('Fin')).not.toHaveAccessibleDescription();
  // The dates are still in the wrong order, yet no message returns: when the custom function
  // refuses the form, the rules of the inputs do not mark their fields. The old message is removed
  // first, or it would be mistaken for a new one.
  form.customValidationFunction = () => false;
  form.removeError();
  expect(form.isValid()).toBe(false);
  await expect.element(page.getByLabelText('Début')).not.toHaveAccessibleDescription();
});

// A comma is read as the decimal sign. An empty field reads 0 and so falls below the least value,
// 0.5, while an exponent is no valid entry and gives NaN.
test.each([
  ['12', 12, undefined],
  ['12,5', 12.5, undefined],
  ['', 0, 'La valeur doit être suppérieur à 0.5'],
  ['1000', 1000, 'La valeur doit être inférieur à 999.99'],
  ['1e2', NaN, "La valeur indiquée n'est pas correcte."],
])('"%s" typed as a number reads %d', async (text, value, message) => {
  const { model } = show(
    new Input('area', TYPE.NUMBER_TEXT_BOX, 'Surface', [], { constraints: { min: 0.5, max: 999.99 } }),
  );
  const field = page.getByLabelText('Surface');
  await field.click();
  // The tab key moves the focus away, and leaving the field has its value checked.
  await userEvent.keyboard(`{Backspace}${text}{Tab}`);
  // A refused value still reaches the model, as 1000 does here: checking marks the field but does
  // not undo the entry. toEqual takes NaN as equal to NaN, which the last row relies on.
  expect(model.getValues()).toEqual({ area: value });
  if (message) await expect.element(field).toHaveAccessibleDescription(message);
  else await expect.element(field).not.toHaveAccessibleDescription();
});

test('numbers that depend on each other tell of every change, whoever makes it', async () => {
  const share = new FilterSpecification(
    (percentage, [amount]) => {
      // The field handed to a filter may be more than the bare input, so getInput fetches it, and
      // the instanceof test gives access to type. That method counts as an entry by hand: the
      // amount tells of its change.
      const input = amount?.getInput();
      if (input instanceof NumberTextBoxInput) input.type(Number(percentage.getValue()) * 2);
    },
    ['amount'],
  );
  const { model, form } = show(
    new Input('percentage', TYPE.NUMBER_TEXT_BOX, 'Pourcentage', [share]),
    new Input('amount', TYPE.NUMBER_TEXT_BOX, 'Montant', [], { constraints: { places: 0 } }),
  );
  const amount = form.find('amount', NumberTextBoxInput);
  const changed = vi.fn();
  amount.on('change', changed);
  await page.getByLabelText('Pourcentage').fill('10');
  // Ten in the percentage makes the filter type 20 into the amount, and that is told exactly once.
  expect(changed.mock.calls).toEqual([[20]]);
  form.setValue('amount', 7.5);
  // A value set by code is told too, but later: right after setValue the count is still 1, and the
  // call with 7.5 has to be waited for.
  expect(changed).toHaveBeenCalledTimes(1);
  await eventually(() => expect(changed).toHaveBeenLastCalledWith(7.5));
  // No decimals are allowed, so 7.5 is a mistake, yet the model keeps it.
  expect(amount.isValid()).toBe(false);
  expect(model.getValues()).toEqual({ percentage: 10, amount: 7.5 });
});

// The columns are the text typed, the text left in the field, and the value in the model. A date
// that is understood is rewritten as day/month/year; 31 February and the form with dots stay as
// typed, for the inspector to mend, and give null.
test.each([
  ['07032015', '07/03/2015', '2015-03-07'],
  ['7/3/2015', '07/03/2015', '2015-03-07'],
  ['2015-03-07', '07/03/2015', '2015-03-07'],
  ['31/02/2015', '31/02/2015', null],
  ['07.03.2015', '07.03.2015', null],
  ['', '', null],
])('"%s" typed as a date', async (text, left, value) => {
  const { model, form } = show(new Input('date', TYPE.DATE_PICKER, 'Date MES'));
  const field = page.getByLabelText('Date MES');
  await userEvent.type(field, `${text}{Tab}`);
  await expect.element(field).toHaveValue(left);
  expect(model.getValues()).toEqual({ date: value });
  // Null alone does not tell a wrong date from a missing one. The empty text is valid, as the
  // input is not required, while "31/02/2015" is not.
  expect(form.isValid()).toBe(value !== null || text === '');
});

test('a date is picked in the calendar of the device, unless it can only be read', () => {
  const { model, form } = show(new Input('date', TYPE.DATE_PICKER, 'Date MES'));
  const input = form.find('date', DatePickerInput);
  input.i_date.value = '2015-03-07';
  // Setting the value from code fires no event, so the change that a pick in the calendar would
  // cause is sent by hand.
  input.i_date.dispatchEvent(new Event('change'));
  expect([model.getValues(), input.i_field.value]).toEqual([{ date: '2015-03-07' }, '07/03/2015']);
  // A date of zeros counts as no date: the model gets null and the field is emptied.
  form.setValue('date', '0000-00-00');
  expect([model.getValues(), input.i_field.value]).toEqual([{ date: null }, '']);
  model.setReadOnly(true);
  // The calendar field is locked by disabling it, the text field by its read-only state.
  expect([input.i_date.disabled, input.i_field.readOnly]).toEqual([true, true]);
});

test('a touched entry is chosen, filters included, as often as it is touched', async () => {
  const append = new FilterSpecification(
    (list, [comment]) => comment?.setValue(`${String(comment.getValue())}${String(list.getValue())}.`),
    ['comment'],
  );
  const { model, form } = show(
    new Input('model', TYPE.LIST, null, [append], { options: [{ label: 'Rayures', value: 'Rayé' }] }),
    new Input('comment', TYPE.TEXT_AREA, 'Commentaire'),
  );
  await page.getByText('Rayures').click();
  // The entry is already chosen, and the second touch must still run the filter: the comment goes
  // from "Rayé." to "Rayé.Rayé.", while the value of the list stays the same.
  await page.getByText('Rayures').click();
  expect(model.getValues()).toEqual({ model: 'Rayé', comment: 'Rayé.Rayé.' });
  // Clearing a list takes its entries away along with its value, as the last check shows.
  form.find('model', ListInput).clear();
  expect(model.getValues()).toMatchObject({ model: null });
  await expect.element(page.getByText('Rayures')).not.toBeInTheDocument();
});

/** Asks for a floor, then for rooms. */
const rooms = () => {
  const step = (...labels: string[]) =>
    new Step<string>(
      () => labels,
      (label) => new PictogramDefinition(label),
    ) as Step;
  // Two steps stand under one heading. With lastOnly the value holds what is chosen in the second,
  // so the floor is never part of it.
  return new Input('rooms', TYPE.SEQUENCE, null, [], {
    steps: ['Pièces', [step('Étage'), step('Cuisine', 'Cave')]],
    lastOnly: true,
    multiselection: true,
  });
};

test('a choice made in steps is part of the values until the inspector goes back', async () => {
  const { model } = show(rooms());
  expect(model.getValues()).toEqual({ rooms: null });
  for (const label of ['Étage', 'Cuisine', 'Cave']) await page.getByText(label).click();
  expect(model.getValues()).toEqual({ rooms: ['Cuisine', 'Cave'] });
  // Touching the heading goes back to the start of the steps, which gives up the rooms chosen so
  // far.
  await page.getByText('Pièces').click();
  expect(model.getValues()).toEqual({ rooms: null });
});

test('two popups may show one form: what is chosen in one is the value', async () => {
  const { model } = show(rooms(), new Input('quantity', TYPE.NUMBER_TEXT_BOX, 'Quantité'));
  // A second widget on the same model, which is not put on the page. Nothing is chosen in it, and
  // that must not wipe out the choice made in the first.
  const other = new FormHelper().process(model);
  await page.getByText('Étage').click();
  await page.getByText('Cave').click();
  await page.getByLabelText('Quantité').fill('3');
  expect(model.getValues()).toEqual({ rooms: ['Cave'], quantity: 3 });
  expect(other?.find('quantity', NumberTextBoxInput).value).toBe(3);
  // The clean-up after a test knows just the form made by show, so this one is destroyed here.
  other?.destroy();
});

test('what can only be read changes nothing when it is touched', async () => {
  const copy = new FilterSpecification((area, [living]) => living?.setValue(area.getValue()), ['living']);
  const { model } = show(
    rooms(),
    new Input('model', TYPE.LIST, null, [], { options: [{ label: 'Rayures', value: 'Rayé' }] }),
    new Input('area', TYPE.NUMBER_TEXT_BOX, 'Surface réelle', [copy]),
    new Input('living', TYPE.NUMBER_TEXT_BOX, 'Surface habitable'),
  );
  // The two areas differ on purpose: if touching the first ran its filter, 12 would be copied over
  // the 10. The lock comes after the values, which a locked model would refuse.
  model.setValue('area', 12).setValue('living', 10).setReadOnly(true);
  await page.getByLabelText('Surface réelle').click();
  await userEvent.tab();
  for (const label of ['Étage', 'Rayures']) {
    // The choice is touched both by keyboard and by pointer, since the lock has to stop both. The
    // forced click skips the checks that the browser driver makes before it clicks.
    const choice = page.getByRole('button', { name: label });
    (choice.element() as HTMLElement).focus();
    await userEvent.keyboard('{Enter}');
    await choice.click({ force: true });
  }
  await expect.element(page.getByText('Étage')).toBeVisible();
  expect(model.getValues()).toEqual({ rooms: null, model: null, area: 12, living: 10 });
});

test('what can only be read shows no mistake and holds nothing up', () => {
  const { model, form } = show(
    new Input('name', TYPE.TEXT_BOX, 'Nom', [required]),
    new Input('quantity', TYPE.NUMBER_TEXT_BOX, 'Quantité', [], { constraints: { min: 1 } }),
    new Input('start', TYPE.DATE_PICKER, 'Début', [required]),
  );
  const messages = () => form.domNode.querySelectorAll('.message').length;
  // Three reasons for three messages: two required inputs are empty, and the empty quantity reads
  // 0, below its least value of 1.
  expect([form.isValid(), messages()]).toEqual([false, 3]);
  model.setReadOnly(true);
  // The messages go with the locking itself, before anything is checked again.
  expect(messages()).toBe(0);
  expect([form.isValid(), messages()]).toEqual([true, 0]);
  model.setReadOnly(false);
  expect([form.isValid(), messages()]).toEqual([false, 3]);
});

test('the rules of a hidden input answer who asks, and hold nothing up', () => {
  const { form } = show(new Input('mode', TYPE.HIDDEN, null, [required]));
  const mode = form.find('mode', HiddenInput);
  // The entries run from left to right. The form passes although its hidden input does not, since
  // nobody could mend what is not shown; asked directly, the input answers by its rule, and passes
  // once it has a value.
  expect([form.isValid(), mode.isValid(), mode.setValue('insert').isValid()]).toEqual([true, false, true]);
});

test('a mistake brings its tab into sight, and only the tab in sight shows its mistakes', async () => {
  const { form } = show(
    new Tab('Locataire').add(
      new Block('Identité').add(new Input('name', TYPE.TEXT_BOX, 'Nom')),
      new Block('Adresse').add(new Input('city', TYPE.TEXT_BOX, 'Ville', [required])),
      new Block('Extranet').add(new Input('login', TYPE.TEXT_BOX, 'Identifiant', [required])),
    ),
  );
  const [city, login] = [page.getByLabelText('Ville'), page.getByLabelText('Identifiant')];
  await expect.element(page.getByLabelText('Nom')).toBeVisible();
  // City and login are both missing. The first tab with a mistake is at position 1, so "Adresse"
  // comes into sight.
  expect(form.isValid()).toBe(false);
  await expect.element(city).toHaveAccessibleDescription('Cette valeur est requise.');
  await page.getByRole('tab', { name: 'Extranet' }).click();
  await expect.element(login).toHaveAccessibleDescription('Cette valeur est requise.');
  // Picking a tab removes the messages from all of them and checks the picked one alone, so the
  // city no longer shows its own.
  expect(form.domNode.querySelectorAll('.message')).toHaveLength(1);
  form.clear();
  await expect.element(page.getByLabelText('Nom')).toBeVisible();
});

test('a block is unfolded and folded by the answer to its question', async () => {
  const { form } = show(
    new Block('share', 'vertical', { displayBar: { label: 'Dégradation ?', initDisplay: false } }).add(
      new Input('amount', TYPE.NUMBER_TEXT_BOX, 'Montant', [], { constraints: { max: 100 } }),
    ),
  );
  const block = form.find('share', BlockWidget);
  const changed = vi.fn();
  block.on('display-change', changed);
  const amount = page.getByLabelText('Montant');
  const question = page.getByRole('group', { name: 'Dégradation ?' });
  await expect.element(amount).not.toBeVisible();
  await question.getByText('Oui').click();
  await expect.element(amount).toBeVisible();
  // Folding from code also moves the answer to "Non", but sends no event: the calls checked below
  // hold just the one from the click on "Oui".
  block.wrap = true;
  await expect.element(amount).not.toBeVisible();
  await expect.element(question.getByRole('button', { name: 'Non', pressed: true })).toBeVisible();
  block.disable = true;
  await expect.element(question.getByText('Oui')).toBeDisabled();
  expect(changed.mock.calls).toEqual([[true]]);

  // A mistake behind a "Non" comes into sight, is mended there, and the answer stays.
  form.setValue('amount', 200);
  // The check unfolds the block to show the refused 200, without changing the answer.
  expect(form.isValid()).toBe(false);
  await expect.element(amount).toHaveAccessibleDescription('La valeur doit être inférieur à 100');
  await amount.fill('20');
  // Twenty is valid, but the block stays open while the focus is in the field, so it does not
  // vanish under the inspector's hands. It folds when the tab key moves on.
  await expect.element(amount).toBeVisible();
  await userEvent.tab();
  await expect.element(amount).not.toBeVisible();
  expect(block.wrap).toBe(true);
});

test('a faulty form is refused with its reason', () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const comment = () => new Input('comment', TYPE.TEXT_AREA);
  // Names must be unique in the whole form, not just in a block. The helper makes a new input at
  // each call, so it is the name that clashes, not the object.
  expect(() => show(new Block('one').add(comment()), new Block('two').add(comment()))).toThrow();
  expect(logged.mock.calls.join()).toContain('Input comment is already defined in form');
  // This type is refused when the form is built; the cast gets it past the type check so that the
  // refusal can be seen.
  expect(() => show(new Input('state', TYPE.IF.GENERAL_STATE as never))).toThrow();
  expect(logged.mock.calls.join()).toContain('invalid input type provided');
});
