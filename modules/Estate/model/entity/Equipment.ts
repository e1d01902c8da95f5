import { entity, link, number, text } from 'orvane/db/entity';
import type Fichier from 'core/entity/Fichier';

/** A kind of equipment that a census counts. */
export default class Equipment extends entity({
  id: number,
  code: text,
  label: text,
  idPictogram: number,
  reference: text,
  pictogram: link<Fichier>(),
}) {}
