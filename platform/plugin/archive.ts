import {
  BlobReader,
  BlobWriter,
  TextReader,
  TextWriter,
  ZipReader,
  ZipWriter,
  type FileEntry,
} from '@zip.js/zip.js/lib/zip-core-native.js';
import askForFile from 'platform/phone/askForFile';

/** A file of an archive. */
export interface ArchivedText {
  readonly name: string;
  readonly data: string;
}

/** About as many characters as a browser can hold in one text. A few kilobytes of archive can unfold to far more. */
const MOST_CHARACTERS = 2 ** 29 - 100;

const HERE = { useWebWorkers: false };

/** Packs texts into a zip archive. */
export async function pack(texts: readonly ArchivedText[]): Promise<Blob> {
  const writer = new ZipWriter(new BlobWriter('application/zip'), HERE);
  for (const { name, data } of texts) await writer.add(name, new TextReader(data));
  return writer.close();
}

/** Unpacks a zip archive from anywhere; fails when it is damaged, or too large for the device. */
export async function unpack(archive: Blob): Promise<ArchivedText[]> {
  const reader = new ZipReader(new BlobReader(archive), { ...HERE, checkCrc32: true });
  const files = (await reader.getEntries()).filter((entry): entry is FileEntry => !entry.directory);
  // A file that turns out longer than its announced size is refused while it unfolds.
  const size = files.reduce((sum, { uncompressedSize }) => sum + uncompressedSize, 0);
  if (size > MOST_CHARACTERS) throw new RangeError(`The archive unfolds to ${size} bytes`);
  const texts: ArchivedText[] = [];
  for (const file of files) {
    texts.push({ name: file.filename, data: await file.getData(new TextWriter()) });
  }
  return texts;
}

/** Lets the person at the device choose an archive; nothing when they choose none. */
export async function openArchive(): Promise<ArchivedText[] | undefined> {
  const file = await askForFile({ accept: '.zip,application/zip' });
  return file && unpack(file);
}
