import {
  BlobReader,
  BlobWriter,
  TextReader,
  TextWriter,
  ZipReader,
  ZipWriter,
  type FileEntry,
} from '@zip.js/zip.js/lib/zip-core-native.js';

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

/** Hands an archive to the person at the device, as a download. */
export async function saveArchive(name: string, texts: readonly ArchivedText[]): Promise<void> {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(await pack(texts));
  link.download = name;
  link.click();
  // The browser reads the content after the click has returned.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/** Lets the person at the device choose an archive; fails with an `AbortError` when they don't. */
export async function chooseArchive(): Promise<ArchivedText[]> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = '.zip,application/zip';
  const file = await new Promise<File>((resolve, reject) => {
    const answer = () => {
      const chosen = input.files?.[0];
      if (chosen) resolve(chosen);
      else reject(new DOMException('No archive was chosen', 'AbortError'));
    };
    input.addEventListener('change', answer);
    input.addEventListener('cancel', answer);
    input.click();
  });
  return unpack(file);
}
