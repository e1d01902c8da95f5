import { createHash } from 'node:crypto';
import type Rows from './Rows.ts';

export interface Observation {
  id: number;
  date: string;
}

/** A byte for each point makes 300 KB, the size of a photo of the application. */
const WIDTH = 640;
const HEIGHT = 480;
/** Bytes of one square of 8 by 8 points: its brightness, then its details. */
const BLOCK = 64;

/** Gives each observation a photo of its own: grey noise, which a browser shows and no archive makes smaller. */
export function addPhotos(rows: Rows, observations: Observation[]): void {
  const shift = 2 * BLOCK;
  const noise = makeNoise(WIDTH * HEIGHT + observations.length * shift);
  observations.forEach(({ id, date }, rank) => {
    const photo = jpegOf(noise.subarray(rank * shift, rank * shift + WIDTH * HEIGHT));
    rows.add('QNR_FICHIERS', {
      NOM: `observation-${id}.jpeg`,
      TYPE: 'image/jpeg',
      TAILLE: photo.length,
      REFTABLE: 'QN_VISIT_COMMENTS',
      REFID: id,
      REFSUBID: 1,
      DATE: date,
      DONNEES: photo.toString('base64'),
    });
  });
}

/** Each byte is the code 0 and seven bits of a value. The brightness goes up and down in turn, to stay grey. */
function makeNoise(size: number): Uint8Array {
  const bytes = createHash('shake128', { outputLength: size }).digest();
  const brightness = (at: number) => (at % (2 * BLOCK) === 0 ? 0x40 : 0x3f);
  return bytes.map((byte, at) => (at % BLOCK === 0 ? brightness(at) : byte & 0x7f));
}

/** A JPEG whose two code tables know a single code, "seven bits follow": any such bytes are a picture. */
function jpegOf(blocks: Uint8Array): Buffer {
  const singleCode = [1, ...Array<number>(15).fill(0), 7];
  const head = [
    [0xff, 0xd8],
    segment(0xdb, [0, ...Array<number>(BLOCK).fill(1)]), // every value counts as it stands
    segment(0xc0, [8, ...twoBytes(HEIGHT), ...twoBytes(WIDTH), 1, 1, 0x11, 0]), // one colour of 8 bits
    segment(0xc4, [0x00, ...singleCode, 0x10, ...singleCode]),
    segment(0xda, [1, 1, 0, 0, BLOCK - 1, 0]), // all blocks follow, each whole
  ];
  return Buffer.concat([Buffer.from(head.flat()), blocks, Buffer.from([0xff, 0xd9])]);
}

function segment(marker: number, content: number[]): number[] {
  return [0xff, marker, ...twoBytes(content.length + 2), ...content];
}

function twoBytes(value: number): number[] {
  return [value >> 8, value & 0xff];
}
