import type { FormFields } from './post';

/** In bytes. Most forms fit in, the signatures of a large table too; photos don't. */
const ROOM = 2_000_000;
/** Characters up to which a text gets all the room that it could need: counting would take as long as writing. */
const SHORT = 200_000;
const AND = '&'.charCodeAt(0);
const EQUALS = '='.charCodeAt(0);
const ESCAPE = '%'.charCodeAt(0);
const DIGITS = Uint8Array.from('0123456789ABCDEF', (digit) => digit.charCodeAt(0));
const ASCII = 0x80;
/** The most bytes that a character beyond ASCII is written with. */
const LONGEST_ESCAPE = 9;

/** By its code: the bytes that a character of ASCII is written with, as `encodeURIComponent` does. */
const LENGTHS = Uint8Array.from({ length: ASCII }, (_, code) =>
  /[\w.!~*'()-]/.test(String.fromCharCode(code)) ? 1 : 3,
);

const encoder = new TextEncoder();
/** Written anew by each form: fresh memory of that size costs a page more than all the rest of a request. */
let room: Uint8Array<ArrayBuffer> | undefined;

/** The bytes last until the next call. */
export default function encodeForm(fields: FormFields): Uint8Array<ArrayBuffer> {
  const texts = Object.entries(fields)
    .filter(([, value]) => value !== null && value !== undefined)
    .map(([name, value]): [string, string] => [name, String(value)]);
  const size = texts.reduce((sum, [name, text]) => sum + mostBytes(name) + mostBytes(text) + 2, 0);
  const bytes = size > ROOM ? new Uint8Array(size) : (room ??= new Uint8Array(ROOM));
  let end = 0;
  for (const [name, text] of texts) {
    if (end) bytes[end++] = AND;
    end = write(bytes, end, name);
    bytes[end++] = EQUALS;
    end = write(bytes, end, text);
  }
  return bytes.subarray(0, end);
}

function mostBytes(text: string): number {
  if (text.length <= SHORT) return text.length * LONGEST_ESCAPE;
  let size = 0;
  for (let index = 0; index < text.length; index++) size += LENGTHS[text.charCodeAt(index)] ?? LONGEST_ESCAPE;
  return size;
}

/** Gives the end of what it has written. */
function write(bytes: Uint8Array, start: number, text: string): number {
  let end = start;
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index);
    // Asked first: a list that was once read beyond its end is read slowly from then on.
    if (code < ASCII && LENGTHS[code] === 1) bytes[end++] = code;
    else if (code < ASCII) {
      bytes[end++] = ESCAPE;
      bytes[end++] = DIGITS[code >> 4] as number;
      bytes[end++] = DIGITS[code & 15] as number;
    } else {
      const first = index;
      while (text.charCodeAt(index + 1) >= ASCII) index++;
      const escaped = encodeURIComponent(text.slice(first, index + 1));
      end += encoder.encodeInto(escaped, bytes.subarray(end)).written;
    }
  }
  return end;
}
