import { entity, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';

/** A document that can be printed, known by its code. */
export default class PrintType extends entity(
  { id: number, code: text, label: text, reference: text, idPrintApplication: number },
  ObservableEntity,
) {}
