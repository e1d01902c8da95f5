import { isUtf8 } from 'node:buffer';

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

/** A field with its name, in the pieces in which it came over the network. */
type Field = Buffer[];

/**
 * A posted form. Decoding can take many times a field's size in memory, so each is kept as it came until it is
 * asked for: the long one, once its sender is known. (The platform's own reader takes ten times as long.)
 */
export default class Form {
  readonly #fields: Map<string, Field>;

  private constructor(fields: Field[]) {
    this.#fields = new Map(fields.map((field) => [nameOf(field), field]));
  }

  /** Gives nothing for a form with more fields, or longer ones, than devices post. */
  static async read(body: AsyncIterable<Buffer>): Promise<Form | undefined> {
    const fields: Field[] = [[]];
    let size = 0;
    for await (const part of body) {
      size += part.length;
      if (size > LARGEST_FORM) return undefined;
      addPart(fields, part);
    }
    return fields.length > MOST_FIELDS || fields.some(isTooLong) ? undefined : new Form(fields);
  }

  has(name: string): boolean {
    return this.#fields.has(name);
  }

  /** Whether the field may be read before its sender is known. */
  isShort(name: string): boolean {
    return sizeOf(this.#fields.get(name) ?? []) <= LARGEST_SHORT_FIELD;
  }

  get(name: string): string | undefined {
    const field = this.#fields.get(name);
    return field && decode(Buffer.concat(field).subarray(name.length + 1));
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
    fields.at(-1)?.push(part.subarray(start, end < 0 ? undefined : end));
    if (end < 0) return;
    fields.push([]);
    start = end + 1;
  }
}

function isTooLong(field: Field): boolean {
  return sizeOf(field) > LARGEST_SHORT_FIELD && nameOf(field) !== LONG_FIELD;
}

function nameOf(field: Field): string {
  const start = Buffer.concat(field, Math.min(sizeOf(field), LONGEST_NAME)).toString();
  return start.split('=', 1)[0] ?? '';
}

function sizeOf(field: Field): number {
  return field.reduce((size, piece) => size + piece.length, 0);
}
