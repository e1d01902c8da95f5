import { entity, number, text } from 'orvane/db/entity';

/** A file that belongs to a row of another table (`reftable`, `refid`); the content is Base64. */
export default class File extends entity({
  id: number,
  nom: text,
  type: text,
  taille: number,
  donnees: text,
  reftable: text,
  refid: number,
  refsubid: number,
  date: text,
}) {}
