import type { Events } from 'platform/toolkit/Evented';
import AbstractWidget from 'read-only/AbstractWidget';
import template from './template/AbstractWorkItem.html?raw';

/**
 * One line of a list of works: a row of the table where that has room, a card elsewhere. The classes `tenant` and `work`
 * say which works it has; what belongs to the other is not shown.
 */
export default abstract class AbstractWorkItem<E extends Events> extends AbstractWidget<E> {
  override templateString = template;
  i_above!: HTMLElement;
  i_place!: HTMLElement;
  i_code!: HTMLElement;
  i_label!: HTMLElement;
  i_totalAmount!: HTMLElement;
  i_tenantAmount!: HTMLElement;
  i_tenantPart!: HTMLElement;
  i_schedule!: HTMLElement;
  i_tenantSchedule!: HTMLElement;
  i_workSchedule!: HTMLElement;
  i_ordered!: HTMLElement;
  i_comments!: HTMLElement;
  i_modify!: HTMLButtonElement;
  i_delete!: HTMLButtonElement;

  set comments(comments: string | null | undefined) {
    this.i_comments.textContent = comments ?? '';
    this.domNode.classList.toggle('with-comments', Boolean(comments));
  }

  set withdrawalOrder(isOn: unknown) {
    this.domNode.classList.toggle('withdrawal', Boolean(Number(isOn)));
  }

  /** From the room down; the last name is the one that counts. */
  protected showPlace(names: readonly string[]): void {
    this.i_place.textContent = names.at(-1) ?? '';
    this.i_above.textContent = names
      .slice(0, -1)
      .map((name) => `${name} / `)
      .join('');
  }

  protected override readOnly(state: unknown): void {
    this.domNode.classList.toggle('read-only', Boolean(state));
    this.i_modify.disabled = this.i_delete.disabled = Boolean(state);
  }
}
