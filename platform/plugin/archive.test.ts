/*
 * Checks that unpacking restores what was packed, and that it rejects unusable input. The damaged
 * samples derive from one good archive, packed as the module loads and copied for each change.
 */
import { expect, test } from 'vitest';
import { pack, unpack } from './archive';

const photo = 'data:image/jpeg;base64,'.repeat(20_000);

test('texts come back from an archive as they went in', async () => {
  const texts = [
    { name: 'dump.json', data: '{"é":"𝄞"}' },
    { name: 'photo.txt', data: photo },
  ];
  expect(await unpack(await pack(texts))).toEqual(texts);
});

const good = new Uint8Array(await (await pack([{ name: 'dump.json', data: photo }])).arrayBuffer());

/** The archive with another value in the size that its directory announces for the file. */
function announcing(size: number): Uint8Array<ArrayBuffer> {
  const bytes = good.slice();
  const view = new DataView(bytes.buffer);
  // Searches from the end for the signature of a directory entry; the bound keeps getUint32 from
  // throwing past the last byte.
  const directory = bytes.findLastIndex(
    (_, at) => at + 4 <= bytes.length && view.getUint32(at) === 0x504b0102,
  );
  // The unpacked size stands 24 bytes into the entry, low byte first.
  view.setUint32(directory + 24, size, true);
  return bytes;
}

// An announced 10 passes the check of the total and fails while unfolding; 2 ** 32 - 2 exceeds the
// limit beforehand.
test.each([
  ['no archive at all', new TextEncoder().encode('{"localStorage":{}}')],
  ['an empty file', new Uint8Array()],
  ['an archive cut off', good.slice(0, good.length / 2)],
  ['a damaged file', good.with(60, (good[60] ?? 0) ^ 1)],
  ['a file longer than announced', announcing(10)],
  ['a file too large for the device', announcing(2 ** 32 - 2)],
])('%s is refused', async (_, bytes) => {
  await expect(unpack(new Blob([bytes as Uint8Array<ArrayBuffer>]))).rejects.toThrow();
});
