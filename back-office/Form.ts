import { isUtf8 } from 'node:buffer';
import { randomUUID } from 'node:crypto';
import { closeSync, openSync, readSync, rmSync, writeSync } from 'node:fs';
import { join } from 'node:path';

/** Devices post a handful of fields. */
const MOST_FIELDS = 32;
/** The field that holds journal lines or signatures. All others are short, and may be read of anybody. */
const LONG_FIELD = 'data';
/** In bytes. A window of the first protocol has up to 250 photos. */
const LARGEST_FORM = 400 * 1024 * 1024;
const LARGEST_SHORT_FIELD = 64 * 1024;
const LONGEST_NAME = 64;
const SEPARATOR = '&'.charCodeAt(0);
const ESCAPE = '%'.charCodeAt(0);
const PLUS = '+'.charCodeAt(0);
const BLANK = ' '.charCodeAt(0);
/** By byte: its value as a hexadecimal digit, or NaN. */
const DIGITS = Array.from({ length: 256 }, (_, byte) => Number.parseInt(String.fromCharCode(byte), 16));

/**
 * A posted form. Decoding can take many times a field's size in memory, so each is kept as it came until it is
 * asked for: the long one, once its sender is known. (The platform's own reader takes ten times as long.)
 */
export default class Form {
  readonly #all: readonly Field[];
  readonly #fields: ReadonlyMap<string, Field>;

  private constructor(fields: readonly Field[]) {
    this.#all = fields;
    this.#fields = new Map(fields.map((field) => [field.name, field]));
  }

  /**
   * Gives nothing for a form with more fields, or longer ones, than devices post. A long field waits in the folder
   * until the form is closed.
   */
  static async read(body: AsyncIterable<Buffer>, folder: string): Promise<Form | undefined> {
    const fields = [new Field()];
    const form = () => new Form(fields);
    let size = 0;
    let isRefused = false;
    try {
      for await (const part of body) {
        size += part.length;
        if (size > LARGEST_FORM) break;
        // Whoever is refused hears of it once all is sent; none of it is kept.
        if (isRefused) continue;
        addPart(fields, part);
        isRefused = fields.length > MOST_FIELDS || fields.some((field) => field.isTooLong());
        if (!isRefused) fields.at(-1)?.spareMemory(folder);
      }
    } catch (error) {
      form().close();
      throw error;
    }
    if (!isRefused && size <= LARGEST_FORM) return form();
    form().close();
    return undefined;
  }

  has(name: string): boolean {
    return this.#fields.has(name);
  }

  /** Whether the field may be read before its sender is known. */
  isShort(name: string): boolean {
    return this.#fields.get(name)?.isShort() ?? true;
  }

  get(name: string): string | undefined {
    const field = this.#fields.get(name);
    return field && decode(field.read().subarray(name.length + 1));
  }

  close(): void {
    for (const field of this.#all) field.close();
  }
}

/** Overwrites the bytes. Signatures are full of escapes, over which `decodeURIComponent` takes several times as long. */
function decode(bytes: Buffer): string {
  let end = 0;
  for (let at = 0; at < bytes.length; at++) {
    let byte = bytes[at] as number;
    if (byte === PLUS) byte = BLANK;
    else if (byte === ESCAPE) byte = 16 * digit(bytes[++at]) + digit(bytes[++at]);
    bytes[end++] = byte;
  }
  if (!isUtf8(bytes.subarray(0, end))) throw new URIError('A field is not in UTF-8');
  return bytes.toString('utf8', 0, end);
}

function digit(byte = 0): number {
  const value = DIGITS[byte] as number;
  if (Number.isNaN(value)) throw new URIError('A field has a broken escape');
  return value;
}

/** Stops at the first field too many. */
function addPart(fields: Field[], part: Buffer): void {
  let start = 0;
  while (fields.length <= MOST_FIELDS) {
    const end = part.indexOf(SEPARATOR, start);
    fields.at(-1)?.add(part.subarray(start, end < 0 ? undefined : end));
    if (end < 0) return;
    fields.push(new Field());
    start = end + 1;
  }
}

/** A field with its name, in the pieces in which it came over the network. The first of them may wait in a file. */
class Field {
  #head = Buffer.alloc(0);
  #pieces: Buffer[] = [];
  #size = 0;
  #file: number | undefined;
  #sizeOfFile = 0;

  get name(): string {
    return this.#head.toString().split('=', 1)[0] ?? '';
  }

  isShort(): boolean {
    return this.#size <= LARGEST_SHORT_FIELD;
  }

  isTooLong(): boolean {
    return !this.isShort() && this.name !== LONG_FIELD;
  }

  add(piece: Buffer): void {
    if (this.#head.length < LONGEST_NAME) {
      this.#head = Buffer.concat([this.#head, piece.subarray(0, LONGEST_NAME - this.#head.length)]);
    }
    this.#pieces.push(piece);
    this.#size += piece.length;
  }

  spareMemory(folder: string): void {
    if (this.#size - this.#sizeOfFile <= LARGEST_SHORT_FIELD) return;
    this.#file ??= openUnnamedFile(folder);
    for (const piece of this.#pieces) this.#sizeOfFile += writeSync(this.#file, piece);
    this.#pieces = [];
  }

  read(): Buffer {
    const bytes = Buffer.allocUnsafe(this.#size);
    if (this.#file !== undefined) readSync(this.#file, bytes, 0, this.#sizeOfFile, 0);
    let end = this.#sizeOfFile;
    for (const piece of this.#pieces) end += piece.copy(bytes, end);
    return bytes;
  }

  close(): void {
    if (this.#file !== undefined) closeSync(this.#file);
    this.#file = undefined;
  }
}

/** Nothing of it stays, however the office ends. */
function openUnnamedFile(folder: string): number {
  const path = join(folder, `form-${randomUUID()}`);
  const file = openSync(path, 'wx+', 0o600);
  rmSync(path);
  return file;
}
