/*
 * Runs the confirmation popups in a real browser page, from the question to the settled promise.
 * Each popup is put in the document, asked, touched by the visible name of a button, and destroyed
 * at the end. The cases tell apart the ways a popup can end: agreed, closed by its cross, hidden
 * by its owner, or asked again before an answer.
 */
import type Widget from 'platform/toolkit/Widget';
import { userEvent } from 'vitest/browser';
import { expect, test, vi } from 'vitest';
import eventually from 'platform/testing/eventually';
import { ClosedError } from './closed';
import ConfirmationPopup from './ConfirmationPopup';
import PopupConfirmation from './PopupConfirmation';
import YesNoPopup from './YesNoPopup';

/**
 * A dialog has to be in the document before the browser can open it as a modal one.
 */
function placed<P extends Widget>(popup: P): P {
  document.body.append(popup.domNode);
  return popup;
}

/**
 * Popups open about 100 ms after `show`, hence the wait before looking for the button. An aria
 * label goes before the text, which is how a button without text can be found.
 */
async function touch(popup: { domNode: HTMLDialogElement }, name: string): Promise<void> {
  await eventually(() => expect(popup.domNode.open).toBe(true));
  const buttons = [...popup.domNode.querySelectorAll('button')];
  const button = buttons.find((each) => (each.ariaLabel ?? each.textContent.trim()) === name);
  await userEvent.click(button as Element);
}

test('a confirmation waits for its button, whose label is good for one time', async () => {
  const popup = placed(ConfirmationPopup.create());
  // The third round repeats the first to prove that "Oui" did not outlive its own question.
  for (const [label, expected] of [
    [undefined, 'Ok'],
    ['Oui', 'Oui'],
    [undefined, 'Ok'],
  ] as const) {
    const answer = popup.show('Déconnexion', 'Souhaitez-vous continuer ?', label);
    await touch(popup, expected);
    await expect(answer).resolves.toBe(true);
    // The popup is hidden before the promise resolves, so it is already closed here without
    // waiting.
    expect(popup.domNode.open).toBe(false);
  }
  const answer = popup.show('Déconnexion', 'Souhaitez-vous continuer ?');
  await touch(popup, 'Fermer');
  await expect(answer).rejects.toBeInstanceOf(ClosedError);
  popup.destroy();
});

test('a confirmation that its owner hides has no answer', async () => {
  const popup = placed(ConfirmationPopup.create() as ConfirmationPopup<'to-reschedule'>);
  popup.addActionButtonRight({ label: 'A replanifier', signal: 'to-reschedule' });
  popup.on('to-reschedule', () => popup.hide());
  const answered = vi.fn();
  // The same spy takes success and failure, so either outcome would be noticed.
  popup.show('Annulation', 'Annuler la visite ?').then(answered, answered);
  await touch(popup, 'A replanifier');
  // A timer runs after all pending promise reactions; only then does the absence of a call mean
  // something.
  await new Promise((resolve) => setTimeout(resolve));
  expect(popup.domNode.open).toBe(false);
  expect(answered).not.toHaveBeenCalled();
  popup.destroy();
});

test('a question is answered by yes or no, and only the last time it was asked', async () => {
  const popup = placed(YesNoPopup.create());
  const first = vi.fn();
  // Asked again without an answer: the next `show` starts a new promise, and this one must stay
  // open for good.
  void popup.show('Suppression', 'Supprimer aussi le bon ?').then(first);
  for (const [name, expected] of [
    ['Oui', true],
    ['Non', false],
  ] as const) {
    const answer = popup.show('Suppression', 'Supprimer aussi la réparation ?');
    await touch(popup, name);
    await expect(answer).resolves.toBe(expected);
  }
  expect(first).not.toHaveBeenCalled();
  popup.destroy();
});

test('the older confirmation names its signal and leaves hiding to its owner', async () => {
  const popup = placed(PopupConfirmation.create({ signal: 'delete' }));
  const confirmed = vi.fn();
  popup.on('popupConfirmation-delete', confirmed);
  popup.show();
  await touch(popup, 'Ok');
  // The first touch left the popup open, so the same button can be touched and announced a second
  // time.
  await touch(popup, 'Ok');
  expect(confirmed).toHaveBeenCalledTimes(2);
  // The owner hides the popup while the signal is being announced, and the consent must still
  // resolve.
  popup.on('popupConfirmation-popup-deferred', () => popup.hide());
  const consent = popup.showDeferred('Supprimer ?');
  await touch(popup, 'Ok');
  await expect(consent).resolves.toBeUndefined();
  popup.destroy();
});

test.each([
  ['a confirmation', () => ConfirmationPopup.create(), ['red withIcon'], ['black']],
  ['a question', () => YesNoPopup.create(), ['red withIcon', 'white'], ['black', 'white']],
])('%s marks the button that deletes, for that one time', (_, create, deleting, plain) => {
  const popup = placed(create());
  // Lists the classes in a fixed order, whatever order the element holds them in, one text per
  // button as they stand in the document.
  const looks = () =>
    [...popup.i_right.children].map(({ classList }) =>
      ['red', 'black', 'white', 'withIcon'].filter((name) => classList.contains(name)).join(' '),
    );
  // The look is set at once by `show`, so nothing waits for the popup to appear or for an answer.
  void popup.showDeletion('Suppression', 'Supprimer la pièce ?');
  expect(looks()).toEqual(deleting);
  // Asking plainly right after must take away both the red and the icon.
  void popup.show('Validation', 'Valider la visite ?');
  expect(looks()).toEqual(plain);
  popup.destroy();
});
