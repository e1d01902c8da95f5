import { expect, test } from 'vitest';
import { decipher, encipher } from './blowfish';

test('enciphers as others do', () => {
  // A block of the cipher's published test vectors; a block of filling follows.
  expect(encipher('\0'.repeat(8), '\0'.repeat(8)).slice(0, 16)).toBe('4ef997456198dd78');
});

test.each(['', 'huit car', 'clé d’or 🔑', 'ÿþý'])('reads %j back', (text) => {
  expect(decipher(encipher(text, 'a key of sixteen'), 'a key of sixteen')).toBe(text);
});
