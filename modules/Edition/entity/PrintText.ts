import { entity, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type PrintType from './PrintType';

/** A free text of the agency's documents. */
export default class PrintText extends entity(
  {
    id: number,
    code: text,
    label: text,
    idPrintType: number,
    reference: text,
    text,
    printType: link<PrintType>(),
  },
  ObservableEntity,
) {}
