import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type HardwareInterface from 'orvane/interface/HardwareInterface';
import { formatDate } from 'platform/toolkit/date';
import FileType from 'core/const/FileType';
import type Fichier from 'core/entity/Fichier';

const PREFIX = 'data:image/jpeg;base64,';

/** Makes file rows of what the device records. */
export default class FileService {
  readonly #store: AbstractSqlStore<Fichier>;
  readonly #hardware: HardwareInterface;

  constructor(store: AbstractSqlStore<Fichier>, hardware: HardwareInterface) {
    this.#store = store;
    this.#hardware = hardware;
  }

  /**
   * Takes a photo into a file row: the one given, or a new one. Nothing is saved: the caller names the file and its
   * owner first.
   */
  async getPhoto(file?: Fichier | null): Promise<Fichier> {
    const content = (await this.#hardware.getPhoto()).replace(PREFIX, '');
    if (file) return file.set('donnees', content);
    const created = this.#store.create();
    created.set('type', FileType.JPEG.MIME).set('date', formatDate(new Date(), 'yyyy-MM-dd'));
    return content ? created.set('donnees', content) : created;
  }
}
