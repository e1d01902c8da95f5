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

async function findLists(document: Blob, listDepth: number): Promise<Place[]> {
  const places: Place[] = [];
  const structure = new Structure();
  let depth = 0;
  let list: Place | undefined;
  let partStart = 0;
  for (let start = 0; start < document.size; start += STRETCH) {
    const bytes = new Uint8Array(await document.slice(start, start + STRETCH).arrayBuffer());
    for (const index of structure.read(bytes)) {
      const position = start + index;
      const byte = bytes[index];
      if (byte === COMMA) {
        if (!list || depth !== listDepth || position - partStart < STRETCH) continue;
        list.parts.push({ start: partStart, end: position });
        partStart = position + 1;
      } else if (byte === OPEN_LIST || byte === OPEN_RECORD) {
        depth++;
        if (list && depth === listDepth + 1) list.length++;
        if (byte === OPEN_RECORD || depth !== listDepth) continue;
        partStart = position + 1;
        list = { start: partStart, end: document.size, length: 0, parts: [] };
        places.push(list);
      } else {
        if (list && depth === listDepth) {
          if (list.length) list.parts.push({ start: partStart, end: position });
          list.end = position;
          list = undefined;
        }
        depth--;
      }
    }
  }
  return places;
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
