import { subscribe } from 'platform/toolkit/hub';
import Notification from 'orvane/widget/notification/Notification';
import type ViewManager from 'orvane/manager/ViewManager';
import NotificationDefinition, { type Level } from './NotificationDefinition';

declare module 'platform/toolkit/hub' {
  interface Topics {
    /** Shows a short message at the bottom of the page. */
    'system/notification/push': [message: string | NotificationDefinition, level?: Level];
    /** Takes a message away before its time, as it is no longer true. */
    'system/notification/withdraw': [message: string];
  }
}

/** Shows the messages that anyone pushes, above everything else on the page. */
export default class NotificationManager {
  readonly #widget = Notification.create();

  constructor(viewManager: ViewManager) {
    subscribe('system/notification/push', (message, level?) => {
      this.pushNotification(message, level);
    });
    subscribe('system/notification/withdraw', (message) => this.#widget.withdraw(message));
    viewManager.getBody().append(this.#widget.domNode);
  }

  pushNotification(message: unknown, level?: Level): this {
    const definition = typeof message === 'string' ? new NotificationDefinition(message, level) : message;
    if (definition instanceof NotificationDefinition) this.#widget.createNotification(definition);
    else console.warn('Notification push failed: parameter is not a NotificationDefinition');
    return this;
  }
}
