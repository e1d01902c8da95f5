import { entity, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Fichier from 'core/entity/Fichier';
import type PrintType from 'edition/entity/PrintType';

/** A printed document of a visit, and how it was handed over. The PDF itself is a file row. */
export default class VisitFichier extends entity(
  {
    id: number,
    idVisitIf: number,
    /** Which document: a code of `PDF_TYPE`. */
    type: text,
    /** A key of `PDF_STATUS`, or "0". */
    status: text,
    /** "1" for a document that this device has printed first. */
    newFile: text,
    reference: text,
    fichier: link<Fichier>(),
    printType: link<PrintType>(),
  },
  ObservableEntity,
) {}
