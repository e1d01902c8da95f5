import type Register from './Register.ts';

/** Adds a picture drawn in code as the file of a row, and gives the file's number. */
export function addPicture(
  register: Register,
  picture: { name: string; svg: string; table: string; id: number; date: string },
): number {
  const content = Buffer.from(picture.svg);
  return register.add('QNR_FICHIERS', {
    NOM: picture.name,
    TYPE: 'image/svg+xml',
    TAILLE: content.length,
    DONNEES: content.toString('base64'),
    REFTABLE: picture.table,
    REFID: picture.id,
    REFSUBID: 1,
    DATE: picture.date,
  });
}
