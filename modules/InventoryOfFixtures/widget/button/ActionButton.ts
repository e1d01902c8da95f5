import Button from 'core/widget/Button';
import css from './design/ActionButton.css?inline';
import template from './template/ActionButton.html?raw';

const TYPE = {
  INVFIX: 'invFix',
  KEY: 'key',
  METER: 'meter',
  WORK: 'work',
  ACCOUNT: 'account',
  EDITION: 'edition',
} as const;

let made = 0;

/**
 * The tile that leads to a section of a visit. Its label names it; its tick, detail and warning describe it. It bears
 * the picture of its type, unless it is given an icon of its own.
 */
export default class ActionButton extends Button<'click'> {
  static override readonly TYPE = TYPE;

  override templateString = template;
  override css = css;
  i_check!: HTMLElement;
  i_detail!: HTMLElement;
  i_warning!: HTMLElement;
  i_warningText!: HTMLElement;
  i_facts!: HTMLElement;

  protected override _initDefault(): void {
    this.signal = 'click';
    this.clickingStyle = 'onHitBehaviour';
    this.i_facts.id = `ActionButton_${++made}_facts`;
    this.domNode.setAttribute('aria-describedby', this.i_facts.id);
  }

  get checked(): boolean {
    return !this.i_check.classList.contains('ov-hidden');
  }

  set checked(checked: unknown) {
    this.i_check.classList.toggle('ov-hidden', !checked);
    // A description reads out what is hidden too.
    this.i_check.ariaLabel = checked ? 'Terminé' : null;
  }

  set detail(detail: string) {
    this.i_detail.textContent = detail;
  }

  /** No text takes the warning away. */
  setWarning(text?: string | null): void {
    this.i_warningText.textContent = text ?? '';
    this.i_warning.classList.toggle('ov-hidden', !text);
  }
}
