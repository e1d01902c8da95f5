import type { Values } from 'core/form/AbstractFormContainer';
import { ClosedError } from './closed';
import PopupForm, { type Filling } from './PopupForm';

/** A form popup that starts empty each time, and whose promise fails with a `ClosedError` when it is closed. */
export default class FormPopup<V extends object = Values> extends PopupForm<V> {
  override show(values?: Filling<V>): Promise<V> {
    this.clear();
    return super.show(values);
  }

  override hide(): void {
    super.hide();
    this.answer?.reject(new ClosedError());
  }
}
