import { entity, link } from 'orvane/db/entity';
import { fileAttributes } from 'orvane/db/entity/File';
import ObservableEntity from 'observer/AbstractEntity';
import type VisitComment from './VisitComment';

/** The file row of an observation's photo. Loaders leave its content out: `fetch('donnees')` reads it. */
export default class Photo extends entity(
  { ...fileAttributes, visitComment: link<VisitComment>() },
  ObservableEntity,
) {
  #isDeleted = false;

  /** True by the time that the page hears of the deletion. */
  get isDeleted(): boolean {
    return this.#isDeleted;
  }

  override _notifyDelete(element: this = this): void {
    this.#isDeleted = true;
    super._notifyDelete(element);
  }
}
