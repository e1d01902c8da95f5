const UTF8_MARK = [0xef, 0xbb, 0xbf];

/**
 * One byte a character, as far as that goes: a text with other characters is UTF-8 behind its mark, with which no
 * text of ours begins.
 */
export function toBytes(text: string): Uint8Array {
  const codes = Array.from(text, (character) => character.codePointAt(0) ?? 0);
  if (codes.every((code) => code < 256)) return Uint8Array.from(codes);
  return Uint8Array.from([...UTF8_MARK, ...new TextEncoder().encode(text)]);
}

export function fromBytes(bytes: Uint8Array): string {
  // The decoder drops the mark.
  if (UTF8_MARK.every((byte, index) => bytes[index] === byte)) return new TextDecoder().decode(bytes);
  return Array.from(bytes, (byte) => String.fromCharCode(byte)).join('');
}

export function toHex(bytes: Uint8Array): string {
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}

export function fromHex(hex: string): Uint8Array {
  if (!/^(?:[\da-f]{2})*$/i.test(hex)) throw new Error('Not a hexadecimal text');
  return Uint8Array.from(hex.match(/../g) ?? [], (digits) => parseInt(digits, 16));
}
