import HttpError from './HttpError';

/** A list of records that may be too long for the page's memory: `for await` reads it bit by bit. */
export interface LongList<T> {
  readonly length: number;
  [Symbol.asyncIterator](): AsyncIterator<T>;
}

/** A list of records in the bytes of a document, cut into parts that are read one at a time. */
interface Place {
  readonly start: number;
  end: number;
  length: number;
  readonly parts: { readonly start: number; readonly end: number }[];
}

/** Bytes read in one go: the page answers touches in between. */
const STRETCH = 1024 * 1024;

const [QUOTE, BACKSLASH, COMMA] = [0x22, 0x5c, 0x2c];
const [OPEN_LIST, CLOSE_LIST, OPEN_RECORD, CLOSE_RECORD] = [0x5b, 0x5d, 0x7b, 0x7d];

/**
 * Reads a JSON document without ever holding all of it in memory: the lists of records at a depth (the outermost value
 * has depth 1) are long ones, and all else is as in the document.
 */
export default async function readLongLists(document: Blob, depth: number): Promise<unknown> {
  const places = await findLists(document, depth);
  // In the outline, each has its number in the place of its records. No other list at that depth has a record in it.
  const outline: BlobPart[] = [];
  let last = 0;
  for (const [index, { start, end }] of places.entries()) {
    outline.push(document.slice(last, start), `{"number":${index}}`);
    last = end;
  }
  outline.push(document.slice(last));
  const lists = places.map((place) => openList(document, place));
  return putInPlace(await readText(new Blob(outline)), depth, lists);
}

function openList(document: Blob, { parts, length }: Place): LongList<unknown> {
  return {
    length,
    async *[Symbol.asyncIterator]() {
      for (const { start, end } of parts) {
        yield* (await readText(new Blob(['[', document.slice(start, end), ']']))) as unknown[];
      }
    },
  };
}

function putInPlace(value: unknown, depth: number, lists: readonly LongList<unknown>[]): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (depth === 1) {
    const [first] = Array.isArray(value) ? (value as ({ number?: number } | null)[]) : [];
    return lists[first?.number ?? -1] ?? value;
  }
  const place = (inner: unknown) => putInPlace(inner, depth - 1, lists);
  if (Array.isArray(value)) return value.map(place);
  return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, place(inner)]));
}

async function findLists(document: Blob, depth: number): Promise<Place[]> {
  const structure = new Structure();
  const finder = new ListFinder(depth, document.size);
  for (let start = 0; start < document.size; start += STRETCH) {
    const bytes = new Uint8Array(await document.slice(start, start + STRETCH).arrayBuffer());
    for (const index of structure.read(bytes)) finder.take(bytes[index], start + index);
  }
  return finder.places.filter(({ length }) => length);
}

/** Follows the commas and brackets of a document to its lists at one depth. */
class ListFinder {
  readonly places: Place[] = [];
  readonly #listDepth: number;
  readonly #documentEnd: number;
  #depth = 0;
  /** The list that is being read, and where its present part begins. */
  #list: Place | undefined;
  #partStart = 0;

  constructor(listDepth: number, documentEnd: number) {
    this.#listDepth = listDepth;
    this.#documentEnd = documentEnd;
  }

  take(byte: number | undefined, position: number): void {
    if (byte === COMMA) this.#separate(position);
    else if (byte === OPEN_LIST || byte === OPEN_RECORD) this.#open(byte === OPEN_LIST, position);
    else this.#close(position);
  }

  #separate(position: number): void {
    if (!this.#list || this.#depth !== this.#listDepth || position - this.#partStart < STRETCH) return;
    this.#list.parts.push({ start: this.#partStart, end: position });
    this.#partStart = position + 1;
  }

  #open(isList: boolean, position: number): void {
    this.#depth++;
    if (!isList && this.#list && this.#depth === this.#listDepth + 1) this.#list.length++;
    if (!isList || this.#depth !== this.#listDepth) return;
    this.#partStart = position + 1;
    this.#list = { start: this.#partStart, end: this.#documentEnd, length: 0, parts: [] };
    this.places.push(this.#list);
  }

  #close(position: number): void {
    if (this.#list && this.#depth === this.#listDepth) {
      this.#list.parts.push({ start: this.#partStart, end: position });
      this.#list.end = position;
      this.#list = undefined;
    }
    this.#depth--;
  }
}

/** Finds the commas and brackets that stand outside of texts. */
class Structure {
  #inText = false;
  #isEscaped = false;

  /** Their places in the next bytes of the document. */
  *read(bytes: Uint8Array): Generator<number> {
    let inText = this.#inText;
    let isEscaped = this.#isEscaped;
    for (let index = 0; index < bytes.length; index++) {
      const byte = bytes[index];
      if (isEscaped) isEscaped = false;
      else if (byte === QUOTE) inText = !inText;
      else if (inText) isEscaped = byte === BACKSLASH;
      else if (isStructural(byte)) yield index;
    }
    this.#inText = inText;
    this.#isEscaped = isEscaped;
  }
}

function isStructural(byte: number | undefined): boolean {
  return (
    byte === COMMA ||
    byte === OPEN_LIST ||
    byte === CLOSE_LIST ||
    byte === OPEN_RECORD ||
    byte === CLOSE_RECORD
  );
}

async function readText(json: Blob): Promise<unknown> {
  const text = await json.text();
  try {
    return JSON.parse(text);
  } catch {
    throw new HttpError('UNREADABLE');
  }
}
