/*
 * Finds a company's logo in two steps: first the estate file row attached to the company, then the
 * file row that refers back to it. The text form builds on the same lookup and is made only for a
 * row that has content.
 */
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { required } from 'orvane/db/MissingRowError';
import type Fichier from 'core/entity/Fichier';
import ImageHelper from 'core/view/helper/ImageHelper';
import type Estate from 'estate/model/entity/Estate';
import type EstateFile from 'estate/model/entity/EstateFile';

/** Finds the logo of a company, for its printed documents. */
export default class LogoService {
  readonly #files: AbstractSqlStore<Fichier>;
  readonly #estateFiles: AbstractSqlStore<EstateFile>;

  constructor(files: AbstractSqlStore<Fichier>, estateFiles: AbstractSqlStore<EstateFile>) {
    this.#files = files;
    this.#estateFiles = estateFiles;
  }

  /** Null for a company that has none. */
  async getLogo(company: Estate | null | undefined): Promise<Fichier | null> {
    const attached = await this.#estateFiles.first({ idEstate: required(company?.get('id'), 'Société') });
    // The id counts only together with its table name, because refid alone does not tell which
    // table it points into.
    return attached && this.#files.first({ refid: attached.get('id'), reftable: this.#estateFiles._table });
  }

  /** As a "data:" address. */
  async getLogoBase64(company: Estate | null | undefined): Promise<string | null> {
    const logo = await this.getLogo(company);
    // A row with empty donnees gives null, like no logo.
    return logo?.get('donnees') ? new ImageHelper().process(logo) : null;
  }
}
