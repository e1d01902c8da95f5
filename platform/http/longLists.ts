import HttpError from './HttpError';

/** A list that may be too long for the page's memory: `for await` reads it bit by bit. */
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
 * Reads a JSON document without ever holding all of it in memory. The lists of records at a depth (the outermost
 * value has depth 1) are handed out in their order; the outline has empty lists in their places.
 */
export default async function readLongLists(
  document: Blob,
  depth: number,
): Promise<{ outline: unknown; lists: LongList<unknown>[] }> {
  const places = await findLists(document, depth);
  const ends = [0, ...places.flatMap(({ start, end }) => [start, end]), document.size];
  const between = Array.from({ length: ends.length / 2 }, (_, index) =>
    document.slice(ends[2 * index], ends[2 * index + 1]),
  );
  return {
    outline: await readText(new Blob(between)),
    lists: places.map(({ parts, length }) => ({
      length,
      async *[Symbol.asyncIterator]() {
        for (const { start, end } of parts) {
          yield* (await readText(new Blob(['[', document.slice(start, end), ']']))) as unknown[];
        }
      },
    })),
  };
}

async function findLists(document: Blob, depth: number): Promise<Place[]> {
  const structure = new Structure();
  const finder = new ListFinder(depth, document.size);
  for (let start = 0; start < document.size; start += STRETCH) {
    const bytes = new Uint8Array(await document.slice(start, start + STRETCH).arrayBuffer());
    for (const index of structure.read(bytes)) finder.take(bytes[index], start + index);
  }
  return finder.places;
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
    if (this.#list && this.#depth === this.#listDepth + 1) this.#list.length++;
    if (!isList || this.#depth !== this.#listDepth) return;
    this.#partStart = position + 1;
    this.#list = { start: this.#partStart, end: this.#documentEnd, length: 0, parts: [] };
    this.places.push(this.#list);
  }

  #close(position: number): void {
    if (this.#list && this.#depth === this.#listDepth) {
      if (this.#list.length) this.#list.parts.push({ start: this.#partStart, end: position });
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
