import type FormModel from 'core/form/Form';
import type { Values } from 'core/form/AbstractFormContainer';
import FormHelper from 'core/view/helper/FormHelper';
import focusMistake from '../form/focusMistake';
import type Form from '../form/Form';
import type Button from '../Button';
import AbstractPopup from './AbstractPopup';
import Slot from './Slot';
import UnsavedEntry from './UnsavedEntry';

interface FieldValue<V> {
  readonly field: keyof V & string;
  readonly value: unknown;
}

/** Values for the inputs, by name or as a list. */
export type Filling<V extends object> = Partial<V> | readonly FieldValue<V>[];

/**
 * Shows a form with an OK button and hands over its values once they are right:
 *
 *     this.m_keyPopup.form = new VisitKeyForm(generator);
 *     const { givenQuantity } = await this.m_keyPopup.show({ givenQuantity: 2 });
 *
 * Closing it empties the form and leaves the promise open.
 */
export default class PopupForm<V extends object = Values, S extends string = never> extends AbstractPopup<
  'popup-ok' | S
> {
  submitButton!: Button;
  /** False where what was typed is there again the next time. */
  emptiesItself = true;
  /** Whether a slip of the finger is warned before it loses what is typed. False where the owner keeps it anyway. */
  guarded = true;
  #formWidget: Form | undefined;
  protected answer: Slot<V> | undefined;
  #entry: UnsavedEntry | undefined;

  protected override init(): void {
    super.init();
    if (this.guarded) {
      const entry = (this.#entry = new UnsavedEntry(this));
      this.holdsBack = () => entry.holdsBack();
    }
    this.submitButton = this.addActionButtonRight(this.COMMON_BUTTON.OK);
    this.on('popup-ok', () => this.#submit());
    this.on('popup-discard', () => this.#leave());
  }

  /** Its widget takes the place of the one before, and can be reached at once. */
  set form(model: FormModel<V>) {
    const widget = new FormHelper().process(model as FormModel);
    if (!widget) throw new TypeError(`The form ${model.getName()} cannot be shown`);
    this.#formWidget?.destroy();
    this.formWidget = this.place(widget);
  }

  get formWidget(): Form | undefined {
    return this.#formWidget;
  }

  /** For a popup that lays out the inputs itself. */
  set formWidget(form: Form) {
    this.#formWidget = form;
    this.own(form.on('submit', () => this.emit('popup-ok')));
  }

  set readOnly(readOnly: boolean) {
    if (this.#formWidget) this.#formWidget.readOnly = readOnly;
  }

  isValid(): boolean {
    return this.#formWidget?.isValid() ?? true;
  }

  setValues(values: Filling<V>): void {
    const entries = Array.isArray(values)
      ? (values as readonly FieldValue<V>[]).map(({ field, value }) => [field, value] as const)
      : Object.entries(values);
    for (const [name, value] of entries) this.#formWidget?.setValue(name, value);
  }

  setValue<N extends keyof V & string>(name: N, value: V[N]): void {
    this.#formWidget?.setValue(name, value);
  }

  /** The values as they stand, right or not. */
  getData(): V {
    return this.#formWidget?.getModel()?.getValues() as V;
  }

  clear(): void {
    this.#formWidget?.clear();
  }

  /** Without values, the form shows what was left in it. */
  show(values: Filling<V> = {}): Promise<V> {
    this.setValues(values);
    this.#formWidget?.removeError();
    this.#entry?.forget();
    this.display();
    this.answer = new Slot();
    return this.answer.promise;
  }

  /** An invalid form stays, with its messages and its first mistake in hand. */
  #submit(): void {
    if (!this.isValid()) return focusMistake(this.containerNode);
    this.#entry?.forget();
    this.answer?.resolve(this.getData());
    this.hide();
    this.#leave();
  }

  #leave(): void {
    if (this.emptiesItself) this.clear();
  }
}
