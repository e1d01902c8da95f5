import AbstractFormContainer from './AbstractFormContainer';
import template from './template/Form.html?raw';

interface FormEvents {
  /** The return key was pressed in a field. */
  submit: [];
}

/** The root of a rendered form. */
export default class Form extends AbstractFormContainer<FormEvents> {
  override templateString = template;
  /** Tells whether the form as a whole is acceptable; its inputs are checked only then. */
  customValidationFunction: (() => boolean) | null = null;

  protected override init(): void {
    this.connect(this.domNode, 'submit', (event) => {
      event.preventDefault();
      this.emit('submit');
    });
  }

  override isValid(): boolean {
    if (this.customValidationFunction?.() === false) return false;
    return super.isValid();
  }
}
