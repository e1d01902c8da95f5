import { fromBase64, toBase64 } from 'platform/cipher/base64';
import Config from 'orvane/Config';
import DeviceHardwareInterface from 'DeviceInterface/DeviceHardwareInterface';
import { ALL_SEVEN, signedByBoth } from 'edition/testing/wholeReport';
import type { BareJob } from './barePrint.worker';
import { EARLIER, openLargeDevice, type Device } from './largeDevice';
import { inTurn, time, timeWithWait, type Figure } from './measure';

const PHOTOS = 60;
const SUBJECTS = Object.values(
  import.meta.glob<string>('../back-office/demonstration/photos/[!l]*.jpeg', {
    query: '?url',
    import: 'default',
    eager: true,
  }),
);

/** All seven documents of the home with 600 components, signed: from its rows to the file, read back for storing. */
export default async function measurePrinting(): Promise<Figure[]> {
  const device = await openLargeDevice('printing');
  const photoBytes = await takePhotos(device);
  const hardware = new DeviceHardwareInterface(new Config());
  device.services.setService('hardware-interface', hardware);
  const [builder, printer] = await device.services.get(['edition/all-print-adaptater', 'print-service']);
  const signatures = signedByBoth();
  builder.setParams({ idVisit: EARLIER }, ALL_SEVEN);
  builder.setSignatures(signatures);
  const job = withPicturesApart(await builder.generate());

  let pdf = '';
  const waits: number[] = [];
  const print = async () => {
    const { time: spent, longestWait } = await timeWithWait(async () => {
      pdf = await hardware.loadFile((await printer.print(builder, signatures)).filename, true);
    });
    waits.push(longestWait);
    return spent;
  };
  const { ours, bare } = await inTurn(5, print, () => time(() => printBare(job)));

  const file = atob(pdf);
  const count = (what: RegExp) => file.match(what)?.length ?? 0;
  // The logo is a JPEG too.
  if (count(/\/DCTDecode/g) !== PHOTOS + 1) throw new Error('Photos are missing from the document');
  return [
    {
      name: 'large home, print',
      value: ours / bare,
      unit: '×',
      target: { atMost: 1.5 },
      detail: `${Math.round(ours)} ms, the two libraries alone ${Math.round(bare)} ms`,
    },
    {
      name: 'its file',
      value: file.length / 1e6,
      unit: 'MB',
      target: { atMost: 5 },
      detail: `${count(/\/Type ?\/Page\b/g)} pages, ${PHOTOS} photos of ${Math.round(photoBytes / 1000)} KB`,
    },
    {
      name: 'longest wait of the page',
      value: Math.max(...waits),
      unit: 'ms',
      target: { atMost: 200 },
      detail: `in ${waits.length} prints`,
    },
  ];
}

/**
 * The large manager's photos are noise, made to burden an exchange. The first sixty of the home become what the camera
 * gives, and the others go. Tells their mean size in bytes.
 */
async function takePhotos({ db }: Device): Promise<number> {
  const ofObservations = `FROM QNR_FICHIERS WHERE REFTABLE = 'QN_VISIT_COMMENTS'`;
  const { rows } = await db.query(`SELECT ID ${ofObservations} ORDER BY ID LIMIT ${PHOTOS}`);
  await db.query(`DELETE ${ofObservations} AND ID > ?`, [rows.at(-1)?.['ID'] ?? 0]);
  let bytes = 0;
  for (const [rank, row] of rows.entries()) {
    const photo = await photograph(SUBJECTS[rank % SUBJECTS.length] ?? '');
    await db.query('UPDATE QNR_FICHIERS SET DONNEES = ? WHERE ID = ?', [toBase64(photo), row['ID'] ?? 0]);
    bytes += photo.length;
  }
  return bytes / PHOTOS;
}

/** A drawing at the camera's size and quality, with the texture of a wall and the grain of a sensor. */
async function photograph(subject: string): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(1600, 1200);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('No canvas');
  context.drawImage(await createImageBitmap(await (await fetch(subject)).blob()), 0, 0, 1600, 1200);
  context.globalAlpha = 0.1;
  for (const fleck of [8, 2]) {
    const noise = new ImageData(1600 / fleck, 1200 / fleck);
    for (let at = 0; at < noise.data.length; at += 4)
      noise.data.fill(Math.random() * 255, at, at + 3)[at + 3] = 255;
    context.drawImage(await createImageBitmap(noise), 0, 0, 1600, 1200);
  }
  return new Uint8Array(
    await (await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.85 })).arrayBuffer(),
  );
}

/** The bare side is spared all Base64: it is handed the report ready made, and the pictures as bytes beside it. */
function withPicturesApart({ xml, xsl }: { xml: string; xsl: string }): BareJob {
  const images: BareJob['images'] = [];
  const light = xml
    .replace(/<donnees>[^<]*/g, '<donnees>')
    .replace(/data:image\/\w+;base64,([^\]]*)/g, (_, content: string) => {
      const src = `picture-${images.length}`;
      images.push({ src, data: fromBase64(content) });
      return src;
    });
  return { xml: light, xsl, images };
}

function printBare(job: BareJob): Promise<unknown> {
  const worker = new Worker(new URL('./barePrint.worker.ts', import.meta.url), { type: 'module' });
  return new Promise((resolve, reject) => {
    worker.addEventListener('message', resolve);
    worker.addEventListener('error', ({ message }) => reject(new Error(message)));
    worker.postMessage(job);
  }).finally(() => worker.terminate());
}
