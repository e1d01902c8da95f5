import AbstractInput from 'core/widget/form/input/AbstractInput';
import type Form from 'core/widget/form/Form';
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'form-filling': HelperFunction<FormFillingHelper>;
  }
}

/** Fills the inputs of a rendered form with the values of an entity, by name. */
export default class FormFillingHelper extends AbstractHelper {
  override process(form: Form, entity: { toArray(): object }): Form {
    for (const [name, value] of Object.entries(entity.toArray())) {
      const input = form.get(name);
      if (input instanceof AbstractInput) input.setValue(value);
    }
    return form;
  }
}
