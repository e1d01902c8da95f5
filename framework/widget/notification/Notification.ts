import type NotificationDefinition from 'orvane/manager/notification/NotificationDefinition';
import { listen } from 'platform/toolkit/Connected';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import template from './template/Notification.html?raw';

/** Milliseconds that a message stays at least, and for each of its letters. */
const SHORTEST_TIME = 4000;
const TIME_OF_LETTER = 80;

/** Pixels between the messages and the buttons below them. */
const GAP = 8;

/** The short messages near the bottom of the page, in the order in which they came. */
export default class Notification extends AbstractWidget {
  override templateString = template;
  i_messages!: HTMLElement;

  protected override init(): void {
    // Popups that open later would cover the messages. These events don't bubble.
    const raise = ({ target }: Event) => {
      if (target instanceof HTMLDialogElement) this.#raise();
    };
    this.own(listen(document, 'toggle', raise, { capture: true }));
  }

  createNotification(definition: NotificationDefinition): this {
    const wrapper = document.createElement('article');
    wrapper.className = 'ov-notification-message-wrapper';
    const message = document.createElement('span');
    message.className = `ov-notification-message ${definition.getLevel().toLowerCase()}`;
    message.textContent = definition.getMessage();
    wrapper.append(message);
    const time = timeToRead(definition.getMessage());
    message.style.setProperty('--ov-message-time', `${time}ms`);
    this.i_messages.append(wrapper);
    this.#raise();
    setTimeout(() => wrapper.remove(), time);
    return this;
  }

  withdraw(message: string): void {
    const shown = Array.from(this.i_messages.children);
    for (const wrapper of shown) if (wrapper.textContent === message) wrapper.remove();
  }

  /** Brings the messages in front of whatever is open. */
  #raise(): void {
    this.domNode.togglePopover(false);
    if (!this.i_messages.hasChildNodes()) return;
    this.domNode.togglePopover(true);
    // With the frame, which needs all sizes anyway.
    requestAnimationFrame(() => this.#clearButtons());
  }

  /** A message may ask for the very buttons at whose place it stands: it moves above their bar. */
  #clearButtons(): void {
    const { style } = this.domNode;
    style.removeProperty('bottom');
    const { left, width, top, height, bottom } = this.domNode.getBoundingClientRect();
    // Touches go through the messages, and so does this question.
    const bar = [top, top + height / 2, bottom]
      .flatMap((y) => document.elementsFromPoint(left + width / 2, y))
      .map((node) => node.closest('footer'))
      .find((footer) => footer);
    if (bar) style.bottom = `${innerHeight - bar.getBoundingClientRect().top + GAP}px`;
  }
}

/** Milliseconds that this message stays; its style sheet fades it in and out within them. */
export function timeToRead(message: string): number {
  return Math.max(SHORTEST_TIME, message.length * TIME_OF_LETTER);
}
