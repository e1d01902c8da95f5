/*
 * Runs the message widget in a real page, because stacking order and layout decide the first two
 * tests; these wait with `eventually` for the browser's events and frames. The last test replaces
 * the clock to follow how long messages stay. Each test puts the widget's node into the document
 * itself, since a popover cannot open outside it, and destroys the widget at the end.
 */
import 'assets/style/application.css';
import { expect, test, vi } from 'vitest';
import eventually from 'platform/testing/eventually';
import NotificationDefinition from 'orvane/manager/notification/NotificationDefinition';
import Notification from './Notification';

test('messages come in front of a popup, whichever was there first', async () => {
  const notification = Notification.create();
  const popup = document.createElement('dialog');
  document.body.append(notification.domNode, popup);
  // The browser draws what opened last in front.
  const opened: string[] = [];
  // Raising the messages closes their popover before it opens again, so closings are left out.
  const note = ({ target, newState }: ToggleEvent) => {
    if (newState === 'open') opened.push((target as Element).localName);
  };
  // The event does not bubble; the document sees it only while capturing.
  document.addEventListener('beforetoggle', note as EventListener, { capture: true });
  popup.showModal();
  notification.createNotification(new NotificationDefinition('Visite enregistrée', 'SUCCESS'));
  popup.close();
  popup.showModal();
  // The first section comes straight from `createNotification`, the second from the widget's
  // `toggle` listener, which the browser calls later.
  await eventually(() => expect(opened).toEqual(['dialog', 'section', 'dialog', 'section']));
  document.removeEventListener('beforetoggle', note as EventListener, { capture: true });
  notification.destroy();
  popup.remove();
});

test('a message stands above the buttons that it may ask for, in a popup as on the screen', async () => {
  const notification = Notification.create();
  const popup = document.createElement('dialog');
  const bar = document.createElement('footer');
  bar.style.cssText = 'position: fixed; inset: auto 0 30px; height: 48px';
  bar.textContent = 'Ok';
  document.body.append(notification.domNode, popup, bar);
  notification.createNotification(new NotificationDefinition('Ceci n’est pas enregistré', 'WARNING'));
  const isAbove = () =>
    notification.i_messages.getBoundingClientRect().bottom <= bar.getBoundingClientRect().top;
  await eventually(() => expect(isAbove()).toBe(true));
  popup.append(bar);
  // The bar rises by 30 pixels, so the place found before no longer clears it and has to be
  // measured anew.
  bar.style.bottom = '60px';
  popup.showModal();
  await eventually(() => expect(isAbove()).toBe(true));
  notification.destroy();
  popup.remove();
});

test('each message shows its level and leaves once it has been read, or when it is withdrawn', () => {
  // The clock must be replaced before the first message sets its timer.
  vi.useFakeTimers();
  const notification = Notification.create();
  document.body.append(notification.domNode);
  const shown = () =>
    [...notification.i_messages.querySelectorAll('span')].map((span) => [
      span.textContent,
      span.classList[1],
    ]);
  notification.createNotification(new NotificationDefinition('Photo perdue', 'ERROR'));
  vi.advanceTimersByTime(1000);
  // The lower-case level is not recognised and falls back to normal; the markup stays plain text.
  notification.createNotification(new NotificationDefinition('<b>Prêt</b>', 'error'));
  expect(shown()).toEqual([
    ['Photo perdue', 'error'],
    ['<b>Prêt</b>', 'normal'],
  ]);
  // Both texts are short and get the minimum of 4000 ms: the first leaves at 4000, the second,
  // which came at 1000, at 5000.
  vi.advanceTimersByTime(3000);
  expect(shown()).toEqual([['<b>Prêt</b>', 'normal']]);
  vi.advanceTimersByTime(1000);
  expect(shown()).toEqual([]);
  // 30 characters five times make 150, at 80 ms each 12,000 ms.
  const long = 'Plus de place sur l’appareil. '.repeat(5);
  notification.createNotification(new NotificationDefinition(long));
  vi.advanceTimersByTime(11_000);
  expect(shown()).toEqual([[long, 'normal']]);
  vi.advanceTimersByTime(1000);
  expect(shown()).toEqual([]);
  for (const text of ['Non enregistré', 'Prêt', 'Non enregistré'])
    notification.createNotification(new NotificationDefinition(text));
  // Withdrawing goes by the text, so both copies leave.
  notification.withdraw('Non enregistré');
  expect(shown()).toEqual([['Prêt', 'normal']]);
  notification.destroy();
  vi.useRealTimers();
});
