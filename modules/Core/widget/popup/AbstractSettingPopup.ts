import type Form from 'core/form/Form';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Events } from 'platform/toolkit/Evented';
import type { WidgetClass } from 'platform/toolkit/Widget';
import type { FormElement } from '../form/AbstractFormContainer';
import css from './design/AbstractSettingPopup.css?inline';
import PopupForm from './PopupForm';
import template from './template/AbstractSettingPopup.html?raw';

/**
 * A form whose outcome its owner learns by an event, as often as it is shown. What was typed is there again the next
 * time, unless a derived class clears it.
 */
export default abstract class AbstractSettingPopup<
  V extends object,
  E extends Events,
> extends AbstractWidget<E> {
  override templateString = template;
  override css = css;
  override widgets = { PopupForm };
  m_popup!: PopupForm<V, 'popup-cancel'>;
  i_directive!: HTMLElement;

  protected override _initDefault(): void {
    this.m_popup.emptiesItself = false;
    this.m_popup.form = this.makeForm();
  }

  /** Fills in fields by their names; nothing empties one. */
  set values(values: Partial<V>) {
    this.m_popup.setValues(values);
  }

  show(): void {
    void this.m_popup.show().then(() => this.submitData());
  }

  /** Answers with what stands in the fields, as the OK button does. */
  submitData(): void {
    this.hide();
    this.submitted(this.m_popup.getData());
  }

  hide(): void {
    this.m_popup.hide();
  }

  protected field<F extends FormElement>(name: keyof V & string, type: WidgetClass<F>): F {
    const form = this.m_popup.formWidget;
    if (!form) throw new TypeError('The popup has no form yet');
    return form.find(name, type);
  }

  protected abstract makeForm(): Form<V>;
  protected abstract submitted(values: V): void;
}

export type Filled<V> = { [name in keyof V]?: NonNullable<V[name]> };

/** What has been filled in. */
export function filledIn<V extends object>(values: V): Filled<V> {
  const filled = Object.entries(values).filter(([, value]) => value !== null && value !== '');
  return Object.fromEntries(filled) as Filled<V>;
}
