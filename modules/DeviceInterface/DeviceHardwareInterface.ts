import { OvertakenError } from 'orvane/base/OvertakenError';
import type Config from 'orvane/Config';
import HardwareInterface, { type Coordinates, type PrintResult } from 'orvane/interface/HardwareInterface';
import { fromBase64 } from 'platform/cipher/base64';
import { takePicture } from 'platform/phone/camera';
import { getPosition } from 'platform/phone/position';
import { downloadFile, showFile } from 'platform/phone/viewer';
import { readArchive, writeArchive } from 'platform/plugin/dump';
import { readPdf, renderPdf } from 'platform/plugin/pdf';
import type { Xml } from 'platform/plugin/printer/Printer';
import { formatDate } from 'platform/toolkit/date';
import FileType from 'core/const/FileType';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';

/** The device at hand: its camera and position, printed documents and archives. */
export default class DeviceHardwareInterface extends HardwareInterface {
  readonly #config: Config;

  constructor(config: Config) {
    super();
    this.#config = config;
  }

  override getGpsCoordinates(): Promise<Coordinates> {
    return getPosition();
  }

  /** When the inspector takes no picture, whoever waits for one simply does not go on. */
  override async getPhoto(): Promise<string> {
    const picture = await takePicture({
      quality: this.#config.get('photo/quality'),
      width: this.#config.get('photo/width'),
      height: this.#config.get('photo/height'),
    });
    if (picture === undefined) throw new OvertakenError('No picture was taken');
    return picture;
  }

  override async print(filename: string, xsl: string, xml: Xml): Promise<PrintResult> {
    const name = fileName(`${formatDate(new Date(), 'yyyyMMddHHmmss')}_${filename || 'noname'}`);
    return { filename: name, result: await renderPdf(name, xml, xsl) };
  }

  /** Never fails: a document that cannot be shown has been produced all the same. */
  override async showDocument(filename: string): Promise<void> {
    try {
      const content = fromBase64(await readPdf(filename, true));
      await handOver(new File([content], filename, { type: FileType.PDF.MIME }));
    } catch (error) {
      console.error(`${filename} could not be shown`, error);
    }
  }

  override loadFile(filename: string, relative = false): Promise<string> {
    return readPdf(filename, relative);
  }

  override async saveJson(filename: string, objects: Readonly<Record<string, unknown>>): Promise<void> {
    const archive = await writeArchive(`dump/${fileName(filename)}`, objects);
    // The screen is free while the person at the device decides.
    if (archive) void handOver(archive);
  }

  override async loadJson(filename: string): Promise<Record<string, unknown>> {
    const objects = await readArchive(`dump/${fileName(filename)}`);
    if (!objects) throw new OvertakenError('No archive was chosen');
    return objects;
  }

  /** What stands in a "data:" address, with its type. */
  dataURItoBlob(address: string): Blob {
    const [header = ''] = address.split(',', 1);
    const content = address.slice(header.length + 1);
    const type = /:([^;]*)/.exec(header)?.[1];
    return new Blob([header.includes('base64') ? fromBase64(content) : unescaped(content)], { type });
  }
}

/** One byte for each character, be it written as it is or as "%e9" or "%u00e9". */
function unescaped(text: string): Uint8Array<ArrayBuffer> {
  const characters = text.matchAll(/%u([\da-f]{4})|%([\da-f]{2})|[^]/gi);
  return Uint8Array.from(characters, ([character, long, short]) =>
    long || short ? parseInt((long ?? short) as string, 16) : character.charCodeAt(0),
  );
}

async function handOver(file: File): Promise<void> {
  if (!(await showFile(file))) void offer(file);
}

/** A print takes longer than a browser remembers the touch that asked for it, and no tab opens without one. */
async function offer(file: File): Promise<void> {
  const popup = ConfirmationPopup.create();
  document.body.append(popup.domNode);
  const isWanted = await unlessClosed(popup.show('Édition', 'Le document est prêt.', 'Ouvrir'));
  popup.destroy();
  if (isWanted && !(await showFile(file))) downloadFile(file);
}

/** Names come from people too ("Agence Sud/Est"): none leads into another folder. */
function fileName(text: string): string {
  return text.replace(/[/\\]/g, '-');
}
