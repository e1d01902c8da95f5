/** Devices post a handful of fields. */
const MOST_FIELDS = 32;
/** The field that holds journal lines or signatures. All others are short, and may be read of anybody. */
const LONG_FIELD = 'data';
/** In bytes. A window of the first protocol has up to 250 photos. */
const LARGEST_FORM = 400 * 1024 * 1024;
const LARGEST_SHORT_FIELD = 64 * 1024;
const LONGEST_NAME = 64;
const SEPARATOR = '&'.charCodeAt(0);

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
    if (!field) return undefined;
    const value = Buffer.concat(field).toString('utf8', name.length + 1);
    return decodeURIComponent(value.replaceAll('+', ' '));
  }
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
