/*
 * Drives the adding and setting popups in a real browser page, through the buttons and fields that
 * a user would touch, and compares the events or promises that come out. Much of it concerns what
 * a popup remembers: which marks, values and choices outlive an answer, a cancellation or a new
 * opening, and which must be gone. Each popup is mounted in the shared document and destroyed with
 * its test, because the lookups search the whole page.
 */
import 'assets/style/application.css';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import Civility from 'core/entity/Civility';
import Localization from 'core/entity/Localization';
import { sampleStates, STATES } from 'invOfFix/widget/sampleStates';
import PopupKeyDetailSetting from 'invOfFix/widget/popup/PopupKeyDetailSetting';
import PopupStateSetting from 'invOfFix/widget/popup/PopupStateSetting';
import type Widget from 'platform/toolkit/Widget';
import PopupComponentAdding from './PopupComponentAdding';
import PopupComponentDetailSetting from './PopupComponentDetailSetting';
import PopupRoomAdding from './PopupRoomAdding';
import PopupRoomDetailSetting from './PopupRoomDetailSetting';
import PopupTenantDetailSetting from './PopupTenantDetailSetting';

/**
 * Mounts the popup where the page lookups can find it. The clean-up is registered at once, so it
 * also runs when the test fails; a popup left behind would give later lookups two matches.
 */
function add<W extends Widget>(popup: W): W {
  document.body.append(popup.domNode);
  onTestFinished(() => popup.destroy());
  return popup;
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
const ok = button('Ok');
/**
 * With true only the pressed tiles are listed, with false all of them, pressed or not, in document
 * order.
 */
const tiles = (pressed: boolean) =>
  [...document.querySelectorAll('.Pictogram')]
    .filter((tile) => !pressed || tile.ariaPressed === 'true')
    .map((tile) => tile.textContent?.trim());

test('a touched room stays marked until other rooms are offered, or the popup comes back', async () => {
  const popup = add(PopupRoomAdding.create());
  const [selected, searched] = [vi.fn(), vi.fn()];
  popup.on('popupRoomAdding-roomSelected', selected);
  popup.on('popupRoomAdding-search', searched);
  const rooms = ['Cave', 'Cuisine'].map((label, id) => ({ label, id }));
  popup.setData(rooms);
  popup.show();
  await button('Cuisine').click();
  // The owner gets the room as it handed it over, id included, and the popup stays open with the
  // tile marked.
  expect(selected.mock.calls).toEqual([[rooms[1]]]);
  expect([tiles(true), popup.m_popup.shown]).toEqual([['Cuisine'], true]);

  await page.getByLabelText('Cherchez').fill('ca');
  // Typing alone asks for nothing. The button and the Enter key each send the keywords, hence "ca"
  // twice.
  expect(searched).not.toHaveBeenCalled();
  await button('Rechercher').click();
  await page.getByLabelText('Cherchez').click();
  await userEvent.keyboard('{Enter}');
  expect(searched.mock.calls).toEqual([['ca'], ['ca']]);
  // Offering the same rooms again still removes the mark, here through the methods that clear the
  // list and add one room at a time.
  popup.clearRoomList();
  for (const room of rooms) popup.addRoomPictogram(room);
  expect([tiles(true), tiles(false)]).toEqual([[], ['Cave', 'Cuisine']]);

  await button('Cave').click();
  popup.hide();
  popup.show();
  await expect.element(button('Cave')).toBeVisible();
  expect(tiles(true)).toEqual([]);
});

test('the components follow the chosen trade, and without a trade there is none', async () => {
  const popup = add(PopupComponentAdding.create() as PopupComponentAdding<number>);
  const sink = { label: 'Évier', value: 2, color: 'red' };
  const trades = [
    { label: 'Menuiserie', value: [{ label: 'Porte', value: 1 }] },
    { label: 'Plomberie', value: [sink, { label: 'Robinet', value: 3 }] },
  ];
  // The second argument is the colour for components that have none: below, the sink keeps its red
  // and "Robinet" turns blue.
  popup.setData(trades, 'blue');
  const [first, last] = [vi.fn(), vi.fn()];
  // Left unanswered on purpose: the second show takes over, and the choice must reach the last
  // promise alone.
  void popup.show().then(first);
  // Keywords left from one opening must not narrow the next, so show has to empty them.
  popup.keywords = 'rob';
  void popup.show().then(last);
  expect(popup.keywords).toBe('');
  await expect.element(button('Porte')).toBeVisible();
  await button('Plomberie').click();
  // Only the components of the pressed trade are on show: "Porte" has gone with "Menuiserie".
  expect([tiles(true), tiles(false)]).toEqual([
    ['Plomberie'],
    ['Menuiserie', 'Plomberie', 'Évier', 'Robinet'],
  ]);
  const colors = [...document.querySelectorAll<HTMLElement>('.items .pictogramImage')];
  expect(colors.map((node) => node.style.backgroundColor)).toEqual(['red', 'blue']);
  await button('Robinet').click();
  await expect.poll(() => last.mock.calls.length).toBe(1);
  // Unlike a room, a chosen component closes the popup, and the promise gives its value, 3, not
  // its tile.
  expect([first.mock.calls, last.mock.calls, popup.m_popup.shown]).toEqual([[], [[3]], false]);
  // Clears the components but leaves the trades; setting empty data below removes both.
  popup.clearComponentPictogramList();
  expect(tiles(false)).toEqual(['Menuiserie', 'Plomberie']);
  popup.setData([]);
  expect(tiles(false)).toEqual([]);
});

test('the details of a component name only what was filled in or is offered', async () => {
  const localization = [4, 7].map((id) => new Localization().fromArray({ id, label: `Mur ${id}` }));
  const popup = add(PopupComponentDetailSetting.create({ localization }));
  const submitted = vi.fn();
  popup.on('popupComponentDetailSetting-submitted', submitted);
  const submit = async () => {
    popup.show();
    await ok.click();
    return submitted.mock.lastCall?.[0];
  };
  // With nothing filled in, the first localization on offer still counts as chosen, so id 4 comes
  // back with its label.
  expect(await submit()).toEqual({ idLocalization: 4, localization: 'Mur 4' });
  // A number put into a text field comes back as text, so quantity 2 is answered as "2", while the
  // id stays a number.
  popup.values = { commissioningDate: '2020-03-02', quantity: 2, idLocalization: 7 };
  popup.generalStates = sampleStates;
  popup.show();
  await button('Bon état').click();
  const details = {
    commissioningDate: '2020-03-02',
    quantity: '2',
    idLocalization: 7,
    localization: 'Mur 7',
  };
  expect(await submit()).toEqual({ ...details, generalState: STATES.good });
  // Offering the states again drops the chosen one, even though they are the same states.
  popup.generalStates = sampleStates;
  // Id 99 is not on offer, so neither id nor label is answered, and null empties the quantity. The
  // date is not named here and therefore stays. The strict comparison also demands that
  // generalState be present as undefined.
  popup.values = { idLocalization: 99, quantity: null };
  expect(await submit()).toStrictEqual({ commissioningDate: '2020-03-02', generalState: undefined });
});

test('the details of a room are empty again after the answer, but not for a mistyped date', async () => {
  const popup = add(PopupRoomDetailSetting.create());
  const submitted = vi.fn();
  popup.on('popupRoomDetailSetting-submitted', submitted);
  popup.values = { floorArea: 9.5, comment: 'Sous les toits' };
  popup.show();
  const end = page.getByLabelText('Fin MES');
  // No such day or month exists, so Ok must neither answer nor empty the form; once the field is
  // cleared, the same Ok goes through with the other values intact.
  await end.fill('32/13/2020');
  await ok.click();
  expect(submitted).not.toHaveBeenCalled();
  await end.fill('');
  await ok.click();
  popup.show();
  await ok.click();
  // The second answer is empty because the first one cleared the form, the hidden comment
  // included.
  expect(submitted.mock.calls).toEqual([[{ floorArea: '9.5', comment: 'Sous les toits' }], [{}]]);
});

test('a tenant’s details reach the owner, and never the console', async () => {
  // Watched from before the popup exists, so that a message at any point of its life is caught by
  // the last check.
  const said = (['log', 'info', 'debug', 'warn', 'error'] as const).map((name) => vi.spyOn(console, name));
  const civilities = ['M.', 'Mme'].map((abbreviation) => new Civility().set('abbreviation', abbreviation));
  const popup = add(PopupTenantDetailSetting.create({ civilities }));
  const submitted = vi.fn();
  popup.on('popupTenantDetailSetting-submitted', submitted);
  popup.show();
  // Tenant and representative have fields with the same label; the first is the tenant's.
  await page.getByLabelText('Civilité').first().selectOptions('Mme');
  await page.getByLabelText('Mail').fill('ines@courriel.example');
  await button('Annuler').click();
  // Cancelling sends nothing but keeps what was typed: the first Ok below still carries it, and
  // only the second finds the form empty.
  expect(submitted).not.toHaveBeenCalled();
  for (const _ of [1, 2]) {
    popup.show();
    await ok.click();
  }
  const none = { name: '', firstName: '', phone: '', agentCivility: '', agentName: '', agentFirstName: '' };
  expect(submitted.mock.calls).toEqual([
    [{ civility: 'Mme', mail: 'ines@courriel.example', ...none }],
    [{ civility: '', mail: '', ...none }],
  ]);
  expect(said.flatMap(({ mock }) => mock.calls)).toEqual([]);
});

test('a number of keys is told once, a state as long as it is offered', async () => {
  const [keys, state] = [
    add(PopupKeyDetailSetting.create()),
    add(PopupStateSetting.create({ title: 'Porte', generalStates: sampleStates })),
  ];
  const [counted, chosen] = [vi.fn(), vi.fn()];
  keys.on('popupKeyDetailSetting-submitted', counted);
  state.on('popupStateSetting-submitted', chosen);
  keys.show();
  await page.getByLabelText('Nombre de remises').fill('3');
  await button('Annuler').click();
  // The cancelled "3" is still there for the first answer about keys and gone for the second. The
  // state popup answers once with nothing chosen.
  for (const popup of [keys, keys, state]) {
    popup.show();
    await ok.click();
  }
  state.show();
  await button('Vétuste').click();
  await ok.click();
  state.show();
  await ok.click();
  // Until here the worn state has survived an answer and a new opening. Offering the states again
  // forgets it, so the last answer is empty.
  state.generalStates = sampleStates;
  state.submitData();
  expect(counted.mock.calls).toEqual([[{ givenQuantity: '3' }], [{}]]);
  const worn = { generalState: STATES.wear };
  expect(chosen.mock.calls).toEqual([[{}], [worn], [worn], [{}]]);
});
