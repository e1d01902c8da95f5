import type { IHasher } from 'hash-wasm';
import type PreparedStatement from './PreparedStatement';
import { signedText } from './sign';
import { writeText } from './utf8';

/** Bytes gathered before they are digested. A longer text, such as a photo, is digested where it lies. */
const ROOM = 8192;
/** Bytes that no number's text exceeds, with all the decimals that can be asked for. */
const LONGEST_NUMBER = 128;
const LARGEST_SMALL = 2 ** 31 - 1;
/** By the number of decimals. */
const SCALES = [1, 10, 100, 1000, 10_000, 100_000, 1_000_000];

const ZERO = '0'.charCodeAt(0);
const POINT = '.'.charCodeAt(0);

/**
 * The MD5 digest of the `signedText`s of a row's columns. Texts and everyday numbers go straight to bytes: making a
 * text of each value takes several times as long as reading and digesting it.
 */
export default class RowDigest {
  readonly #hasher: IHasher;
  readonly #bytes = new Uint8Array(ROOM);
  #end = 0;

  constructor(hasher: IHasher) {
    this.#hasher = hasher;
  }

  /** Of the row at hand, from its second column on. */
  of(row: PreparedStatement, decimals: readonly (number | undefined)[]): string {
    this.#hasher.init();
    this.#end = 0;
    for (let column = 1; column <= decimals.length; column++) {
      const places = decimals[column - 1] ?? 0;
      const value = places ? row.get(column) : row.getUndecoded(column);
      if (value instanceof Uint8Array) this.#addBytes(value);
      else if (value !== null) this.#addNumber(value, places);
    }
    this.#flush();
    return this.#hasher.digest();
  }

  #addBytes(bytes: Uint8Array): void {
    if (this.#end + bytes.length > ROOM) {
      this.#flush();
      this.#hasher.update(bytes);
    } else {
      this.#bytes.set(bytes, this.#end);
      this.#end += bytes.length;
    }
  }

  /** A column with decimals may hold its number as a text. */
  #addNumber(value: number | string, places: number): void {
    if (this.#end + LONGEST_NUMBER > ROOM) this.#flush();
    const scale = SCALES[places] ?? NaN;
    const scaled = typeof value === 'number' ? Math.round(value * scale) : NaN;
    // Only what needs no rounding: that is left to the language.
    if (scaled >= 0 && scaled <= LARGEST_SMALL && scaled / scale === value)
      this.#addDigits(scaled | 0, places);
    else this.#end = writeText(this.#bytes, this.#end, signedText(value, places));
  }

  /** 1205 with two places is "12.05". */
  #addDigits(scaled: number, places: number): void {
    let digits = 1;
    for (let rest = scaled; rest >= 10; rest = (rest / 10) | 0) digits++;
    const start = this.#end;
    this.#end += places ? Math.max(digits, places + 1) + 1 : digits;
    const point = places ? this.#end - places - 1 : -1;
    for (let at = this.#end - 1, rest = scaled; at >= start; at--) {
      this.#bytes[at] = at === point ? POINT : ZERO + (rest % 10);
      if (at !== point) rest = (rest / 10) | 0;
    }
  }

  #flush(): void {
    this.#hasher.update(this.#bytes.subarray(0, this.#end));
    this.#end = 0;
  }
}
