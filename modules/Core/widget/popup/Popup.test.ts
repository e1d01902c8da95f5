/*
 * Checks the behaviour of a popup as a modal dialog: focus, ways of closing, delayed appearance,
 * the answers of its buttons and the veil of a manager. Every test starts with a fresh popup and a
 * focused button outside it, both destroyed afterwards. Since `show` opens the dialog only after a
 * delay, tests wait for the dialog itself or for `popup-shown` before they measure or click. Two
 * of them adopt the popup's own style sheet, because they measure positions.
 */
import 'assets/style/application.css';
import { userEvent } from 'vitest/browser';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import eventually from 'platform/testing/eventually';
import { closeTopLayer } from 'orvane/manager/layers';
import Button from '../Button';
import { ClosedError, unlessClosed } from './closed';
import Popup from './Popup';
import PopupManager from './PopupManager';

let opener: Button;
let popup: Popup<'popup-ok' | 'all' | 'popup-cancel'>;

/** Longer than the 100 ms that a popup takes to appear. */
const later = () => new Promise((resolve) => setTimeout(resolve, 150));
const press = (name: string) =>
  userEvent.click(popup.domNode.querySelector(`[aria-label="${name}"]`) as Element);

beforeEach(() => {
  opener = Button.create({ label: 'Ouvrir' });
  popup = Popup.create({ title: 'Remise en état' }) as typeof popup;
  document.body.append(opener.domNode, popup.domNode);
  // The focus has to be somewhere known before the popup opens, so that its return can be checked.
  opener.domNode.focus();
});

afterEach(() => {
  popup.destroy();
  opener.destroy();
});

test('a popup is a dialog that holds the focus, closes with Escape and the way back like its cross, and gives the focus back', async () => {
  const discarded = vi.fn();
  popup.on('popup-discard', discarded);
  // The cross, the Escape key and the closing of the top layer take turns on the same popup, which
  // also proves that it can be shown again.
  for (const close of [() => press('Fermer'), () => userEvent.keyboard('{Escape}'), closeTopLayer]) {
    popup.show();
    // Straight after `show` nothing is visible yet.
    expect(popup.domNode.checkVisibility()).toBe(false);
    await eventually(() => expect(popup.domNode.matches('dialog:modal')).toBe(true));
    expect(popup.domNode.getAttribute('aria-label')).toBe('Remise en état');
    await userEvent.tab();
    await userEvent.tab();
    expect(document.activeElement).not.toBe(opener.domNode);
    await close();
    expect(popup.domNode.open).toBe(false);
    expect(document.activeElement).toBe(opener.domNode);
  }
  expect(discarded).toHaveBeenCalledTimes(3);
  // False means that no layer is left to close: each closing above has also taken its layer away.
  expect(closeTopLayer()).toBe(false);
});

test('a popup stands where it stays from its first frame on, so that a quick finger meets its button', async () => {
  const ok = popup.addActionButtonRight(Popup.COMMON_BUTTON.OK).domNode;
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(String(popup.css));
  document.adoptedStyleSheets = [sheet];
  onTestFinished(() => void (document.adoptedStyleSheets = []));
  // The subscription is owned by the popup, so it ends with it.
  const appeared = new Promise<void>((shown) => popup.own(popup.on('popup-shown', shown)));
  popup.show();
  await appeared;
  const { x, y } = ok.getBoundingClientRect();
  // Jumps to the end of all running animations. The button measured before that must already be at
  // its final place, or a tap aimed at it would miss.
  for (const animation of popup.domNode.getAnimations()) animation.finish();
  expect(ok.getBoundingClientRect()).toMatchObject({ x, y });
});

test('a popup hidden or destroyed before it appears stays away', async () => {
  popup.show();
  popup.hide();
  // Waits past the delay, when a timer left running would have opened the dialog.
  await later();
  expect(popup.domNode.open).toBe(false);
  popup.show();
  // `afterEach` destroys the popup a second time, so `destroy` has to bear being repeated.
  popup.destroy();
  await later();
  expect(popup.domNode.open).toBe(false);
});

test('a popup inside something hidden leaves the page free, and holds it whenever it is in sight', async () => {
  const panel = document.createElement('div');
  panel.hidden = true;
  panel.append(popup.domNode);
  document.body.append(panel);
  const appeared = vi.fn();
  popup.on('popup-shown', appeared);
  const holdsThePage = () => popup.domNode.matches(':modal');

  popup.show();
  await eventually(() => expect(popup.domNode.open).toBe(true));
  // Open but not modal: the dialog waits inside the hidden panel, and `popup-shown` has not been
  // emitted.
  expect([holdsThePage(), appeared.mock.calls.length]).toEqual([false, 0]);
  panel.hidden = false;
  await eventually(() => expect([holdsThePage(), appeared.mock.calls.length]).toEqual([true, 1]));
  panel.hidden = true;
  await eventually(() => expect(holdsThePage()).toBe(false));
  // Succeeds only if the page is free; a modal dialog would make the button outside it inert.
  await userEvent.click(opener.domNode);
  // Hidden while its panel is out of sight, the popup must not come back when the panel does.
  popup.hide();
  panel.hidden = false;
  await later();
  expect(popup.domNode.checkVisibility()).toBe(false);
  panel.remove();
});

test('a button on the right answers its promise; hiding fails those that are left', async () => {
  const ok = popup.addActionButtonRight(Popup.COMMON_BUTTON.OK);
  const cancel = popup.addActionButtonRight(Popup.COMMON_BUTTON.CANCEL);
  const all = popup.addActionButtonLeft({ label: 'Tous', signal: 'all' });
  const chosen = vi.fn();
  popup.on('all', chosen);
  const answers = popup.show();
  await eventually(() => expect(popup.domNode.open).toBe(true));
  // From left to right the order is all, cancel, OK, although OK was added before cancel. The
  // zeros in the comparison serve the types only.
  const [allAt, cancelAt, okAt] = [all, cancel, ok].map(
    ({ domNode }) => domNode.getBoundingClientRect().left,
  );
  expect([allAt, cancelAt, okAt]).toEqual([allAt, cancelAt, okAt].toSorted((a = 0, b = 0) => a - b));
  await userEvent.click(all.domNode);
  await userEvent.click(ok.domNode);
  expect(chosen).toHaveBeenCalledExactlyOnceWith();
  // Neither button closes the popup; that is left to whoever handles the signal.
  expect(popup.domNode.open).toBe(true);
  popup.hide();
  // OK was pressed before `hide`, so its promise is already settled and keeps its answer. Cancel
  // never was, and fails.
  await expect(answers['popup-ok']).resolves.toBeUndefined();
  await expect(answers['popup-cancel']).rejects.toBeInstanceOf(ClosedError);
  // The left button was pressed too, yet its promise fails on hiding: only buttons on the right
  // answer theirs.
  await expect(unlessClosed(answers.all.then(() => 'answered'))).resolves.toBeUndefined();
});

test('a message takes the place of the widgets shown before', () => {
  popup.content = Button.create({ label: 'Prendre une photo' });
  expect(popup.containerNode.textContent).toContain('Prendre une photo');
  // A plain string is shown as text, so the angle brackets appear as typed instead of making an
  // element.
  popup.message = 'Aucune <photo>';
  expect(popup.containerNode.textContent).toBe('Aucune <photo>');
});

test('a manager dims the screen until its popup is closed or it is told to stop', async () => {
  const manager = PopupManager.create();
  document.body.append(manager.domNode);
  manager.show(popup);
  const second = Popup.create();
  document.body.append(second.domNode);
  popup.hide();
  manager.show(second);
  await eventually(() => expect(second.domNode.open).toBe(true));
  // The manager has moved on to the second popup: a discard from the first must no longer lift the
  // veil.
  popup.emit('popup-discard');
  expect(manager.domNode.checkVisibility()).toBe(true);
  await userEvent.keyboard('{Escape}');
  expect(manager.domNode.checkVisibility()).toBe(false);
  second.destroy();
  manager.destroy();
});

test('the mark of a question stays beside its last word, whatever the width', async () => {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(String(popup.css));
  document.adoptedStyleSheets = [sheet];
  onTestFinished(() => void (document.adoptedStyleSheets = []));
  popup.message = 'Voulez-vous valider les travaux de la visite ?';
  popup.show();
  await eventually(() => expect(popup.domNode.open).toBe(true));
  const text = popup.containerNode.firstChild as Text;
  const topOf = (position: number) => {
    const range = new Range();
    range.setStart(text, position);
    range.setEnd(text, position + 1);
    return range.getBoundingClientRect().top;
  };
  // Tries widths from 200 to 456 px, so that the line breaks at many places. The last character is
  // the question mark and the third from the end the final letter of "visite"; equal tops mean
  // that both stand on one line.
  for (let width = 200; width < 460; width += 4) {
    popup.containerNode.style.width = `${width}px`;
    expect(topOf(text.length - 1), `at ${width} px`).toBe(topOf(text.length - 3));
  }
});
