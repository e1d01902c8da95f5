/*
 * Looks up the parts of a creation form by name and hands them over as one object, the question
 * blocks first and the inputs after them. Each lookup gives the name together with the class
 * expected there, so callers read typed properties and need not repeat the names.
 */
import Block from 'core/widget/form/Block';
import type Form from 'core/widget/form/Form';
import HiddenInput from 'core/widget/form/input/HiddenInput';
import NumberTextBoxInput from 'core/widget/form/input/NumberTextBoxInput';
import SelectInput from 'core/widget/form/input/SelectInput';
import TextAreaInput from 'core/widget/form/input/TextAreaInput';

/**
 * Derived from what `fieldsOf` returns, so an entry that is added or renamed there changes this
 * type as well.
 */
export type Fields = ReturnType<typeof fieldsOf>;

/** The questions and the inputs of a creation form, in either works mode. A question's `wrap` is its "Non". */
export function fieldsOf(form: Form) {
  return {
    deteriorationBlock: form.find('deteriorationBlock', Block),
    tenantShareBlock: form.find('tenantShareBlock', Block),
    priceScheduleBlock: form.find('priceScheduleBlock', Block),
    withdrawalOrderBlock: form.find('withdrawalOrderBlock', Block),
    visitRoomMeterBlock: form.find('visitRoomMeterBlock', Block),
    quantityBlock: form.find('quantityBlock', Block),
    changed: form.find('changed', HiddenInput),
    tenantShare: form.find('tenantShare', NumberTextBoxInput),
    tenantAmount: form.find('tenantAmount', NumberTextBoxInput),
    priceSchedule: form.find('priceSchedule', SelectInput),
    visitRoomMeter: form.find('visitRoomMeter', SelectInput),
    quantity: form.find('quantity', NumberTextBoxInput),
    comments: form.find('comments', TextAreaInput),
  };
}
