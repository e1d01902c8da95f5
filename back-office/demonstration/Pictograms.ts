import { addFile } from './files.ts';
import { named } from './lookup.ts';
import { pictogram } from './pictograms/drawing.ts';
import { equipments } from './pictograms/equipments.ts';
import { keys } from './pictograms/keys.ts';
import { meters } from './pictograms/meters.ts';
import { rooms } from './pictograms/rooms.ts';
import { trades } from './pictograms/trades.ts';
import type Register from './Register.ts';

const families = {
  room: { drawings: rooms, tint: '#cfe4f3' },
  trade: { drawings: trades, tint: '#ffe3a8' },
  equipment: { drawings: equipments, tint: '#e4d9f0' },
  key: { drawings: keys, tint: '#f7e3a1' },
  meter: { drawings: meters, tint: '#e3e7ec' },
};

type Family = keyof typeof families;

/** Files the pictograms of what inspectors choose from. */
export default class Pictograms {
  readonly #register: Register;
  readonly #date: string;
  #last = 0;

  constructor(register: Register, date: string) {
    this.#register = register;
    this.#date = date;
  }

  /** Gives the number under which a room kind, a trade or a piece of equipment names its pictogram. */
  number(family: Family, code: string): number {
    this.#last += 1;
    this.#file(family, code, 'QN_PICTOGRAMS', this.#last);
    return this.#last;
  }

  /** Tables without a column for the number have the pictogram as the file of the row itself. */
  attach(family: Family, code: string, table: string, id: number): void {
    this.#file(family, code, table, id);
  }

  #file(family: Family, code: string, table: string, id: number): void {
    const { drawings, tint } = families[family];
    const svg = pictogram(named(drawings, code), tint);
    addFile(this.#register, `${code.toLowerCase()}.svg`, Buffer.from(svg), { table, id, date: this.#date });
  }
}
