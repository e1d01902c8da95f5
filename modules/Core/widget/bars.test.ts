/*
 * Drives the button bars and the head bar in a browser page: each test creates a widget, touches
 * its buttons or sets its properties, then compares the events heard or the nodes shown. Widgets
 * that are touched through `page` or measured are put into the document first, and
 * `replaceChildren` clears away what an earlier test left there. The others are read and clicked
 * while detached, which is enough for `click()` and `textContent`.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import BottomButtonBar from './BottomButtonBar';
import Button from './Button';
import CenterButtonWrapper from './CenterButtonWrapper';
import HeadBar from './HeadBar';
import css from './design/BottomButtonBar.css?inline';
import ValidationBar from './ValidationBar';

test('a visit is finished, taken up again, and cancelled from its bar', async () => {
  const bar = ValidationBar.create();
  const heard: string[] = [];
  for (const event of ['validate', 'cancel', 'restore'] as const) bar.on(event, () => heard.push(event));
  document.body.replaceChildren(bar.domNode);
  const button = (name: string) => page.getByRole('button', { name });

  await button('Valider').click();
  // Setting a state emits nothing: the four entries expected at the end match the four touches,
  // one for one.
  bar.validate = true;
  await expect.element(button('Annuler')).toBeDisabled();
  await button('Reprendre').click();
  bar.validate = false;
  await button('Annuler').click();
  bar.cancel = true;
  await expect.element(button('Terminer')).toBeDisabled();
  await button('Reprendre').click();
  expect(heard).toEqual(['validate', 'restore', 'cancel', 'restore']);
  bar.destroy();
});

// The four pairs cross both endings with both resets, so a bar ended by `validate` must also open
// again when `cancel` is set false, and the other way round.
test.each([
  ['validate', 'validate'],
  ['validate', 'cancel'],
  ['cancel', 'validate'],
  ['cancel', 'cancel'],
] as const)('a bar set to %s is open again once %s is set false, and does what it says', (ended, reset) => {
  const bar = ValidationBar.create();
  const heard: string[] = [];
  for (const event of ['validate', 'cancel', 'restore'] as const) bar.on(event, () => heard.push(event));
  bar[ended] = true;
  bar[reset] = false;
  const buttons = [...bar.domNode.querySelectorAll('button')];
  expect(buttons.map(({ textContent }) => textContent.trim())).toEqual(['Annuler', 'Terminer']);
  for (const button of buttons) button.click();
  expect(heard).toEqual(['cancel', 'validate']);
  bar.destroy();
});

test.each(['Landscape', 'Portrait'])('what finishes stands last and outermost in %s', (orientation) => {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(css);
  document.adoptedStyleSheets = [sheet];
  const bar = BottomButtonBar.create();
  const { RIGHT, LEFT } = BottomButtonBar.POSITION;
  // The first button added on the right ends up outermost: added as finishing, cancelling, apart,
  // they stand as apart, cancelling, finishing.
  const buttons = [RIGHT, RIGHT, LEFT].map((position) => bar.addButton({}, position));
  const screen = document.createElement('div');
  screen.className = `ORVANE-${orientation}`;
  screen.append(bar.domNode);
  document.body.replaceChildren(screen);
  const [finishing, cancelling, apart] = buttons.map(({ domNode }) => domNode);
  const ordered = [apart, cancelling, finishing];
  expect([...bar.domNode.children]).toEqual(ordered);
  // The order of the nodes does not prove the order on screen, since a style can reverse a row, so
  // the left edges are measured too. Equal edges pass as well. The comparator is needed because a
  // plain sort compares numbers as text and would put 100 before 20.
  const edges = ordered.map((node) => node?.getBoundingClientRect().left ?? 0);
  expect(edges).toEqual(edges.toSorted((a, b) => a - b));
  document.adoptedStyleSheets = [];
  bar.destroy();
  expect(buttons.every(({ destroyed }) => destroyed)).toBe(true);
});

test('a row that belongs to one button takes no other', () => {
  const row = CenterButtonWrapper.create();
  row.addButton(Button.create({ label: 'Ajouter' }));
  row.button = Button.create({ label: 'Valider' });
  // Taking the button away does not open the row again: "Valider" stays and "Supprimer" is not
  // shown.
  row.button = null;
  row.addButton(Button.create({ label: 'Supprimer' }));
  expect(row.domNode.textContent.trim()).toBe('Valider');
});

test('the head bar announces what was touched under the name that the screen gave', async () => {
  const { DIRECTION, ICON } = HeadBar;
  const bar = HeadBar.create();
  const [returned, edited, user] = [vi.fn(), vi.fn(), vi.fn()];
  bar.on('_iconClick_ReturnButton', returned);
  bar.on('_labelClick_userInfos', user);
  bar.addIcon(ICON.METER);
  bar.addIcon(ICON.RETURN, DIRECTION.LEFT, true, 'ReturnButton');
  // A function given in the place of the name is called directly, where a name is announced as an
  // event with the `_iconClick_` prefix.
  bar.addIcon(ICON.MODIFY, DIRECTION.RIGHT, true, edited);
  bar.addIcon(ICON.DELETE, DIRECTION.RIGHT, true, 'DeleteButton');
  const label = bar.addLabel('', DIRECTION.RIGHT, false, 'userInfos');
  label.textContent = 'Claire Moreau';
  document.body.replaceChildren(bar.domNode);

  await page.getByRole('button', { name: 'Retour' }).click();
  await page.getByRole('button', { name: 'Modifier' }).click();
  await page.getByRole('button', { name: 'Claire Moreau' }).click();
  for (const touched of [returned, edited, user]) expect(touched).toHaveBeenCalledExactlyOnceWith();

  const shown = () =>
    [...bar.domNode.querySelectorAll<HTMLElement>('.barSection:not(.ov-hidden)')].map(
      (section) => section.ariaLabel ?? section.textContent,
    );
  // The meter icon has neither a label nor text, hence the empty entry. The user's label was added
  // last but stands before the icons on the right.
  expect(shown()).toEqual(['Retour', '', 'Claire Moreau', 'Modifier', 'Supprimer']);
  bar.hideElement(label);
  expect(shown()).not.toContain('Claire Moreau');
  bar.showElement(label);
  expect(shown()).toContain('Claire Moreau');
  bar.destroy();
});
