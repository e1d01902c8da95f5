/*
 * Shows a component's quantity, label and reference, and turns touches on its buttons into events
 * for the owner. The buttons are wired from one table before the counts get their first values.
 * Whether the component is validated lives in a class of the row, which the tick of the wear
 * button sets through `validated`, as the owner can.
 */
import formatMeasure from 'core/tool/formatMeasure';
import Button from 'core/widget/Button';
import type WearButton from '../button/WearButton';
import AbstractElementRow from './AbstractElementRow';
import template from './template/ComponentItem.html?raw';

interface ComponentItemEvents {
  'componentItem-clickModify': [];
  'componentItem-clickComment': [];
  'componentItem-clickDetail': [];
  'componentItem-clickDelete': [];
}

const { ICON } = Button;

/** Each button with its event, its icon and its name. */
const BUTTONS = [
  ['m_modify', 'componentItem-clickModify', ICON.MODIFY, 'Modifier'],
  ['m_comment', 'componentItem-clickComment', ICON.COMMENT, 'Observation'],
  ['m_works', 'componentItem-clickDetail', ICON.WRENCH, 'Travaux'],
  ['m_delete', 'componentItem-clickDelete', ICON.TRASH, 'Supprimer'],
] as const;

/** A component with its state and what can be done with it. */
export default class ComponentItem extends AbstractElementRow<ComponentItemEvents> {
  override templateString = template;
  override widgets = { Button };
  i_quantity!: HTMLElement;
  i_label!: HTMLElement;
  i_reference!: HTMLElement;
  m_modify!: Button;
  m_comment!: Button;
  m_works!: Button;
  m_delete!: Button;

  protected override _initDefault(): void {
    for (const [name, event, icon, description] of BUTTONS)
      this.connect(this[name].apply({ label: '', icon, description }), 'clickButton', event);
    this.m_comment.visible = false;
    // Comes after the loop, whose plain `Travaux` it replaces with `Travaux : 0`.
    this.nbWorks = 0;
  }

  set quantity(quantity: number | null) {
    this.i_quantity.textContent = formatMeasure(quantity);
  }

  set label(label: string | null) {
    this.i_label.textContent = label;
  }

  set reference(reference: string | null) {
    // A null or empty reference passes through as it is, so no bare parentheses are drawn; `B12`
    // gives `(B12)`.
    this.i_reference.textContent = reference && `(${reference})`;
  }

  set commentNb(count: number | null) {
    // Null leaves the label empty, while 0 is written as `0`.
    this.m_comment.label = String(count ?? '');
  }

  set nbWorks(count: number | null) {
    // Null counts as 0 and clears `filled`; 3 sets it, with `3` as the label and `Travaux : 3` as
    // the description.
    this.m_works.label = String(count ?? 0);
    this.m_works.description = `Travaux : ${count ?? 0}`;
    this.m_works.domNode.classList.toggle('filled', Boolean(count));
  }

  get validated(): boolean {
    return this.domNode.classList.contains('validated');
  }

  set validated(validated: boolean) {
    if (typeof validated === 'boolean') this.domNode.classList.toggle('validated', validated);
  }

  /**
   * Repeated here because a class that overrides only the setter of a pair leaves its getter
   * undefined.
   */
  override get wearButton(): WearButton | undefined {
    return super.wearButton;
  }

  /** Its tick validates the component. */
  override set wearButton(button: WearButton | undefined) {
    super.wearButton = button;
    if (button) this.connect(button, 'checkedStateChanged', (checked) => (this.validated = checked));
  }
}
