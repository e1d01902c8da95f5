import { entity, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';

/** Where a text is printed: "AVS" before the signatures, "APS" after them. */
export default class PrintPosition extends entity(
  { id: number, code: text, label: text, reference: text },
  ObservableEntity,
) {}
