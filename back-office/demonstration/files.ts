import type Register from './Register.ts';
import { named } from './lookup.ts';
import { pictogram, type Drawing } from './pictograms/drawing.ts';

const TINTS = {
  room: '#cfe4f3',
  trade: '#ffe3a8',
  component: '#d9ead0',
  key: '#f7e3a1',
  equipment: '#e4d9f0',
};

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

/** Hands out the numbers under which rooms, trades and equipment name their pictograms. */
export class Pictograms {
  readonly #register: Register;
  readonly #date: string;
  #last = 0;

  constructor(register: Register, date: string) {
    this.#register = register;
    this.#date = date;
  }

  number(kind: keyof typeof TINTS, code: string, drawings: Record<string, Drawing>): number {
    this.#last += 1;
    this.#add('QN_PICTOGRAMS', this.#last, code, pictogram(named(drawings, code), TINTS[kind]));
    return this.#last;
  }

  /** For rows without a pictogram number of their own, the picture is simply the file of the row. */
  attach(
    kind: keyof typeof TINTS,
    owner: { table: string; id: number; code: string },
    drawings: Record<string, Drawing>,
    tint = TINTS[kind],
  ): void {
    this.#add(owner.table, owner.id, owner.code, pictogram(named(drawings, owner.code), tint));
  }

  #add(table: string, id: number, code: string, svg: string): void {
    addPicture(this.#register, { name: `${code.toLowerCase()}.svg`, svg, table, id, date: this.#date });
  }
}
