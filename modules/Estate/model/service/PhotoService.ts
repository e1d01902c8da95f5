import type Fichier from 'core/entity/Fichier';
import type FileService from 'core/service/FileService';
import type VisitEstate from 'visit/estate/entity/VisitEstate';

/** Takes the photos of the places that a visit covers. */
export default class PhotoService {
  readonly #files: FileService;

  constructor(files: FileService) {
    this.#files = files;
  }

  /** A new picture in the place's own file row, or in a new one. The caller saves it, and shows it with the place. */
  async getPhoto(place: VisitEstate): Promise<Fichier> {
    const shown = place.get('photo');
    // The picture that the office keeps of the estate is not the inspector's to replace.
    const own = shown?.get('reftable') === 'QN_PATRIMOINES_FICHIERS' ? null : shown;
    const photo = await this.#files.getPhoto(own);
    photo.set('nom', `visitEstate-${Date.now()}.jpeg`);
    if (own) return photo;
    return photo.fromArray({ reftable: 'QN_VISIT_ESTATES', refid: place.get('id'), refsubid: 1 });
  }
}
