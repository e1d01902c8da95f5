import AbstractWidget from 'orvane/mvc/AbstractWidget';
import BottomButtonBar from './BottomButtonBar';
import Button from './Button';
import template from './template/ValidationBar.html?raw';

const { CHECK, CROSS, RESUME } = Button.ICON;

interface ValidationBarEvents {
  validate: [];
  cancel: [];
  /** What was finished or cancelled is to be taken up again. */
  restore: [];
}

/**
 * The bottom bar of a piece of work: finish it, cancel it, or take it up again. It shows the flag that was set last:
 * either one set false opens the work again.
 */
export default class ValidationBar extends AbstractWidget<ValidationBarEvents> {
  override templateString = template;
  override widgets = { BottomButtonBar };
  m_validationBar!: BottomButtonBar;

  #validationButton!: Button;
  #cancelButton!: Button;
  /** The button that reads "Reprendre", if any. */
  #resuming: Button | undefined;
  #validate = false;
  #cancel = false;

  protected override _initDefault(): void {
    const { RIGHT } = BottomButtonBar.POSITION;
    const validation = { label: 'Valider', icon: CHECK, color: Button.COLOR.GREEN };
    this.#validationButton = this.m_validationBar.addButton(validation, RIGHT);
    this.#cancelButton = this.m_validationBar.addButton({ label: 'Annuler', icon: CROSS }, RIGHT);
    for (const { domNode } of [this.#validationButton, this.#cancelButton])
      domNode.classList.add('ov-large-button');
  }

  protected override init(): void {
    this.connect(this.#validationButton, 'clickButton', (button) => this.#touched(button, 'validate'));
    this.connect(this.#cancelButton, 'clickButton', (button) => this.#touched(button, 'cancel'));
  }

  get validate(): boolean {
    return this.#validate;
  }

  /** The work is finished: only the validation button answers, and takes it up again. */
  set validate(validate: boolean) {
    this.#validate = Boolean(validate);
    this.#offerToResume(validate ? this.#validationButton : undefined);
  }

  get cancel(): boolean {
    return this.#cancel;
  }

  /** The work is cancelled: only the cancel button answers, and takes it up again. */
  set cancel(cancel: boolean) {
    this.#cancel = Boolean(cancel);
    this.#offerToResume(cancel ? this.#cancelButton : undefined);
  }

  #touched(button: Button, event: 'validate' | 'cancel'): void {
    this.emit(button === this.#resuming ? 'restore' : event);
  }

  #offerToResume(button: Button | undefined): void {
    this.#resuming = button;
    this.#validationButton.apply({ label: 'Terminer', icon: CHECK, enabled: !button, highlight: false });
    this.#cancelButton.apply({ label: 'Annuler', icon: CROSS, enabled: !button, highlight: false });
    button?.apply({ label: 'Reprendre', icon: RESUME, enabled: true, highlight: true });
  }
}
