/** Characters or bytes up to which a loop is done before the browser's own coders have begun. */
const SHORT_TO_WRITE = 100;
const SHORT_TO_READ = 12;

const encoder = new TextEncoder();
/** A text may begin with the mark that decoders take for a part of the encoding. */
const decoder = new TextDecoder('utf-8', { ignoreBOM: true });

/** Gives the end of what it has written. There must be room for three bytes a character. */
export function writeText(bytes: Uint8Array, start: number, text: string): number {
  if (text.length > SHORT_TO_WRITE) return encode(bytes, start, text);
  let end = start;
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index);
    if (code < 0x80) {
      bytes[end++] = code;
    } else if (code < 0x800) {
      bytes[end++] = 0xc0 | (code >> 6);
      bytes[end++] = 0x80 | (code & 0x3f);
    } else if (code < 0xd800) {
      bytes[end++] = 0xe0 | (code >> 12);
      bytes[end++] = 0x80 | ((code >> 6) & 0x3f);
      bytes[end++] = 0x80 | (code & 0x3f);
    } else {
      return encode(bytes, start, text); // it may be half of a pair
    }
  }
  return end;
}

export function readText(bytes: Uint8Array, start: number, end: number): string {
  if (end - start > SHORT_TO_READ) return decoder.decode(bytes.subarray(start, end));
  let text = '';
  for (let at = start; at < end; at++) {
    const byte = bytes[at] as number;
    if (byte >= 0x80) return decoder.decode(bytes.subarray(start, end));
    text += String.fromCharCode(byte);
  }
  return text;
}

function encode(bytes: Uint8Array, start: number, text: string): number {
  return start + encoder.encodeInto(text, bytes.subarray(start)).written;
}
