import { entity, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type PrintNature from './PrintNature';
import type PrintPosition from './PrintPosition';
import type PrintText from './PrintText';
import type PrintType from './PrintType';

/** Which text a company prints at which place of which document, for one type of condition report. */
export default class PrintConfig extends entity(
  {
    id: number,
    idPrintType: number,
    idPrintPosition: number,
    idPrintText: number,
    idPrintNature: number,
    idCompany: number,
    reference: text,
    /** The rank among the texts of one document and position. */
    order: number,
    printType: link<PrintType>(),
    printPosition: link<PrintPosition>(),
    printText: link<PrintText>(),
    printNature: link<PrintNature>(),
  },
  ObservableEntity,
) {}
