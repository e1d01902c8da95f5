import { expect, test, vi } from 'vitest';
import NotificationDefinition from 'orvane/manager/notification/NotificationDefinition';
import Notification from './Notification';

test('messages come in front of a popup, whichever was there first', async () => {
  const notification = Notification.create();
  const popup = document.createElement('dialog');
  document.body.append(notification.domNode, popup);
  // The browser draws what opened last in front.
  const opened: string[] = [];
  const note = ({ target, newState }: ToggleEvent) => {
    if (newState === 'open') opened.push((target as Element).localName);
  };
  document.addEventListener('beforetoggle', note as EventListener, { capture: true });
  popup.showModal();
  notification.createNotification(new NotificationDefinition('Visite enregistrée', 'SUCCESS'));
  popup.close();
  popup.showModal();
  await vi.waitFor(() => expect(opened).toEqual(['dialog', 'section', 'dialog', 'section']));
  document.removeEventListener('beforetoggle', note as EventListener, { capture: true });
  notification.destroy();
  popup.remove();
});
