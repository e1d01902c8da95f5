import { readFileSync } from 'node:fs';
import { extname } from 'node:path';
import { named } from './lookup.ts';
import type Register from './Register.ts';

/** The row that a file belongs to, and the day on which it was made. */
interface Owner {
  table: string;
  id: number;
  date: string;
}

const types = { '.jpeg': 'image/jpeg', '.pdf': 'application/pdf', '.svg': 'image/svg+xml' };

/** By way of the project's root, which is also two folders up from the packed program that `npm start` runs. */
const PHOTOS = new URL('../../back-office/demonstration/photos/', import.meta.url);

export function addFile(register: Register, name: string, content: Buffer, owner: Owner): void {
  register.add('QNR_FICHIERS', {
    NOM: name,
    TYPE: named(types, extname(name)),
    TAILLE: content.length,
    DONNEES: content.toString('base64'),
    REFTABLE: owner.table,
    REFID: owner.id,
    REFSUBID: 1,
    DATE: owner.date,
  });
}

/** Files one of the pictures that `photos/drawing/draw.mjs` has drawn. */
export function addPhoto(register: Register, subject: string, owner: Owner): void {
  const name = `${subject}.jpeg`;
  addFile(register, name, readFileSync(new URL(name, PHOTOS)), owner);
}

/** An estate has its picture by way of a row between the two; a company's is its logo. */
export function addEstatePhoto(register: Register, subject: string, estate: number, date: string): void {
  const id = register.add('QN_PATRIMOINES_FICHIERS', { ID_PATRIMOINE: estate });
  addPhoto(register, subject, { table: 'QN_PATRIMOINES_FICHIERS', id, date });
}
