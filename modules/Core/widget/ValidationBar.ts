import AbstractWidget from 'orvane/mvc/AbstractWidget';
import BottomButtonBar from './BottomButtonBar';
import Button from './Button';
import template from './template/ValidationBar.html?raw';

interface ValidationBarEvents {
  validate: [];
  cancel: [];
  /** What was finished or cancelled is to be taken up again. */
  restore: [];
}

/** The bottom bar of a piece of work: finish it, cancel it, or take it up again. */
export default class ValidationBar extends AbstractWidget<ValidationBarEvents> {
  override templateString = template;
  override widgets = { BottomButtonBar };
  m_validationBar!: BottomButtonBar;

  #validationButton!: Button;
  #cancelButton!: Button;
  #validate = false;
  #cancel = false;

  protected override _initDefault(): void {
    const { RIGHT } = BottomButtonBar.POSITION;
    const { CHECK, CROSS } = Button.ICON;
    const validation = { label: 'Valider', icon: CHECK, color: Button.COLOR.GREEN };
    this.#validationButton = this.m_validationBar.addButton(validation, RIGHT);
    this.#cancelButton = this.m_validationBar.addButton({ label: 'Annuler', icon: CROSS }, RIGHT);
    for (const { domNode } of [this.#validationButton, this.#cancelButton])
      domNode.classList.add('ov-large-button');
  }

  protected override init(): void {
    this.connect(this.#validationButton, 'clickButton', () =>
      this.emit(this.#validate ? 'restore' : 'validate'),
    );
    this.connect(this.#cancelButton, 'clickButton', () => this.emit(this.#cancel ? 'restore' : 'cancel'));
  }

  get validate(): boolean {
    return this.#validate;
  }

  /** The work is finished: only the validation button answers, and takes it up again. */
  set validate(validate: boolean) {
    this.#validate = Boolean(validate);
    this.#showState();
  }

  get cancel(): boolean {
    return this.#cancel;
  }

  /** The work is cancelled: only the cancel button answers, and takes it up again. */
  set cancel(cancel: boolean) {
    this.#cancel = Boolean(cancel);
    this.#showState();
  }

  #showState(): void {
    const [validation, cancel] = [this.#validationButton, this.#cancelButton];
    validation.apply({ label: 'Terminer', enabled: true, highlight: false });
    cancel.apply({ label: 'Annuler', enabled: true, highlight: false });
    if (this.#validate) offerToResume(validation, cancel);
    if (this.#cancel) offerToResume(cancel, validation);
  }
}

function offerToResume(button: Button, other: Button): void {
  button.apply({ label: 'Reprendre', enabled: true, highlight: true });
  other.enabled = false;
}
