/*
 * Drives real form popups in a browser and checks when they answer, empty themselves, hold back a
 * way out and show mistakes. Most tests call `open`, which puts a popup in the document and keeps
 * it in the shared `popup`, destroyed after the test. The locators for the fields and the OK
 * button are shared too: they search the document anew when used, so they can be made before a
 * popup exists.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { subscribe } from 'platform/toolkit/hub';
import { closeTopLayer } from 'orvane/manager/layers';
import FormModel from 'core/form/Form';
import Input from 'core/form/Input';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import RequiredValidator from 'core/validator/RequiredValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { afterDoubleTap } from '../pressed';
import { ClosedError } from './closed';
import Button from '../Button';
import FormPopup from './FormPopup';
import PopupForm from './PopupForm';
import UnsavedEntry from './UnsavedEntry';

type Key = { quantity: number; comments: string };

const required = new ValidatorSpecification('RequiredValidator', 'Cette valeur est requise.');
let popup: PopupForm<Key>;

/**
 * The form has two rules to break, a quantity of at least 1 and a required comment, in that order
 * on the screen.
 */
function open(made: PopupForm<Key>): void {
  popup = made;
  document.body.append(popup.domNode);
  popup.form = new FormModel<Key>('VisitKeyForm')
    .setValidatorGenerator(new ValidatorGenerator({ RequiredValidator: new RequiredValidator() }))
    .add(
      new Input('quantity', Input.TYPE.NUMBER_TEXT_BOX, 'Nombre de clés', [], { constraints: { min: 1 } }),
      new Input('comments', Input.TYPE.TEXT_AREA, 'Commentaires', [required]),
    );
}

const quantity = page.getByLabelText('Nombre de clés');
const comments = page.getByLabelText('Commentaires');
const ok = page.getByRole('button', { name: 'Ok' });

afterEach(() => popup.destroy());

test('a form popup waits for a form without mistakes, and hands its values over once', async () => {
  open(PopupForm.create() as PopupForm<Key>);
  const answered = vi.fn();
  // The filling is given as a list here and leaves the quantity out, so that the first OK is
  // refused.
  const answer = popup.show([{ field: 'comments', value: 'Badge' }]);
  void answer.then(answered);
  await ok.click();
  await expect.element(quantity).toHaveAccessibleDescription('La valeur doit être suppérieur à 1');
  expect(answered).not.toHaveBeenCalled();
  await quantity.click();
  await userEvent.keyboard('7');
  // The second click selects the 7, so that 12 replaces it; otherwise the answer would be 712.
  await quantity.click();
  await userEvent.keyboard('12{Enter}');
  // The form has been emptied by the time this is checked, so the values handed over must not be
  // emptied with it.
  await expect(answer).resolves.toEqual({ quantity: 12, comments: 'Badge' });
  expect(popup.domNode.open).toBe(false);
  expect(popup.formWidget?.getModel()?.getValues()).toEqual({ quantity: 0, comments: '' });
});

test.each([
  ['keeps its promise open', PopupForm, undefined],
  ['fails its promise', FormPopup, expect.any(ClosedError)],
])('the cross empties the form and %s', async (_, type, reason) => {
  open(type.create() as PopupForm<Key>);
  const [answered, closed] = [vi.fn(), vi.fn()];
  void popup.show({ quantity: 3, comments: 'Badge' }).then(answered, closed);
  await userEvent.click(page.getByRole('button', { name: 'Fermer' }));
  // A timeout comes after the pending promise callbacks, so a late answer or failure would have
  // been counted by now.
  await new Promise((resolve) => setTimeout(resolve));
  expect(answered).not.toHaveBeenCalled();
  expect(closed.mock.calls).toEqual(reason ? [[reason]] : []);
  // Only the quantity is given: a comment left over from the first showing would still be in its
  // field.
  void popup.show({ quantity: 1 }).catch(() => {});
  await expect.element(comments).toHaveValue('');
});

/**
 * `dispatchEvent` returns false when a listener prevented the default of a cancelable event, which
 * is how a page asks the browser to hold up a reload.
 */
const isReloadHeldUp = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }));

test('what is typed outlasts one slip of the way back, which says so, but not a second, with which the message goes', async () => {
  open(PopupForm.create() as PopupForm<Key>);
  const [told, withdrawn] = [vi.fn(), vi.fn()];
  const listeners = [
    subscribe('system/notification/push', told),
    subscribe('system/notification/withdraw', withdrawn),
  ];
  onTestFinished(() => listeners.forEach((listener) => listener.remove()));
  void popup.show({ quantity: 2 });
  // Values set by `show` do not count as typed, so there is nothing to lose yet.
  expect(isReloadHeldUp()).toBe(false);
  await comments.fill('Badge');
  expect(isReloadHeldUp()).toBe(true);
  closeTopLayer();
  await expect.element(comments).toHaveValue('Badge');
  expect([popup.domNode.open, withdrawn.mock.calls]).toEqual([true, []]);
  // Polled because a second way back that follows the first too quickly is held back as well.
  await expect.poll(() => closeTopLayer() && popup.domNode.open).toBe(false);
  expect(told).toHaveBeenCalledTimes(1);
  // The withdrawal must carry the very value that was pushed, or the message would stay on the
  // screen.
  expect(withdrawn.mock.calls).toEqual([[told.mock.lastCall?.[0]]]);
  expect(isReloadHeldUp()).toBe(false);
});

test('whoever goes on after a slip is held back from the next one too, and no longer told of the first', async () => {
  open(PopupForm.create() as PopupForm<Key>);
  const withdrawn = vi.fn();
  const listener = subscribe('system/notification/withdraw', withdrawn);
  onTestFinished(() => listener.remove());
  void popup.show({ quantity: 2 });
  await comments.fill('Badge');
  closeTopLayer();
  // Once this time is over, another way back would close the popup. The click on the quantity that
  // follows is what arms the guard again.
  await new Promise<void>(afterDoubleTap);
  expect(isReloadHeldUp()).toBe(true);
  await quantity.click();
  expect(withdrawn).toHaveBeenCalledTimes(1);
  closeTopLayer();
  expect(popup.domNode.open).toBe(true);
});

test('each way out is held back once, and again after some seconds', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'requestAnimationFrame'] });
  onTestFinished(() => void vi.useRealTimers());
  const widget = Button.create();
  const entry = new UnsavedEntry(widget);
  expect(entry.holdsBack()).toBe(false);
  entry.begin();
  // The waits add up. The first `back` is held, and so is the one 100 ms later, too quick to be
  // meant. At 600 ms `arrow` is a new way and is held in its turn; at 1100 ms it passes. At 7100
  // ms the warning has lapsed, and `arrow` is held again.
  const tries: [wait: number, way: string, isHeld: boolean][] = [
    [0, 'back', true],
    [100, 'back', true],
    [500, 'arrow', true],
    [500, 'arrow', false],
    [6000, 'arrow', true],
  ];
  for (const [wait, way, isHeld] of tries) {
    vi.advanceTimersByTime(wait);
    expect(entry.holdsBack(way), `${way} after ${wait} ms`).toBe(isHeld);
  }
  widget.destroy();
});

// Enter submits valid values, and Escape leaves with nothing typed. In the third case a quantity
// of 0 is refused, so a message stands in the form when its owner hides it.
test.each([
  ['Enter', () => userEvent.keyboard('{Enter}')],
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['its owner', () => userEvent.keyboard('0{Enter}').then(() => popup.hide())],
])('a form closed by %s comes back without a message', async (_, close) => {
  open(PopupForm.create() as PopupForm<Key>);
  void popup.show({ quantity: 2, comments: 'Badge' });
  await quantity.click();
  // The 0 must replace a selected 2. Typed beside it, it could make 20, which the form accepts.
  await expect.poll(() => getSelection()?.toString()).toBe('2');
  await close();
  // The browser takes the focus from a field out of sight in its own time.
  await expect.poll(() => popup.domNode.contains(document.activeElement)).toBe(false);
  void popup.show({ quantity: 3, comments: 'Clé' });
  await expect.element(quantity).toBeVisible();
  expect(popup.domNode.querySelector('.message')).toBeNull();
});

// Both fields are wrong at first and the quantity comes before the comment. Once it is right, the
// comment is the first mistake left.
test('a refused form puts the focus on its first mistake', async () => {
  open(PopupForm.create() as PopupForm<Key>);
  void popup.show();
  await ok.click();
  expect(quantity.element()).toHaveFocus();
  await quantity.fill('2');
  await userEvent.keyboard('{Enter}');
  expect(comments.element()).toHaveFocus();
});
