import { Blowfish } from 'egoroof-blowfish';
import { fromBytes, fromHex, toBytes, toHex } from './bytes';

/** Enciphers a text with Blowfish, block by block, into lower-case hexadecimal digits. */
export function encipher(text: string, key: string): string {
  return toHex(new Blowfish(toBytes(key)).encode(toBytes(text)));
}

export function decipher(hex: string, key: string): string {
  return fromBytes(new Blowfish(toBytes(key)).decode(fromHex(hex), Blowfish.TYPE.UINT8_ARRAY));
}
