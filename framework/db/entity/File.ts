import { entity, number, text } from 'orvane/db/entity';

/** An attachment of a row of any table: a photo, a picture or a printed document. */
export const fileAttributes = {
  id: number,
  nom: text,
  /** The MIME type. */
  type: text,
  taille: number,
  /** The content as Base64 text, without a "data:" prefix; rows from the back office may break its lines. */
  donnees: text,
  /** The table and the id of the row that owns the file, and the file's rank among that row's. */
  reftable: text,
  refid: number,
  refsubid: number,
  /** The day on which the file was made: "yyyy-MM-dd". */
  date: text,
};

export default class File extends entity(fileAttributes) {}
