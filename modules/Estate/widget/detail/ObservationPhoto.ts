import type Photo from 'core/widget/Photo';
import { Connected } from 'platform/toolkit/Connected';
import type PhotoRow from 'visit/invOfFix/entity/Photo';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';

/** Shows a photo in its tile, and keeps to that of an observation, until `release`. */
export default class ObservationPhoto {
  readonly #tile: Photo;
  readonly #following = new Connected();
  /** The photo that is shown or on its way, with the content that was drawn. */
  #shown: { row: PhotoRow; content: string | null } | undefined;

  constructor(tile: Photo) {
    this.#tile = tile;
  }

  /** The picture that is there already stays: decoding it anew would slow every save of the room. */
  show(row: PhotoRow | null | undefined): void {
    if (row && row === this.#shown?.row && row.get('donnees') === this.#shown.content) return;
    this.#shown = row ? { row, content: null } : undefined;
    this.#tile.clear();
    if (this.#shown) void this.#load(this.#shown);
  }

  follow(comment: VisitComment | null): void {
    this.release();
    this.show(comment?.get('photo'));
    // The observation outlives the tile.
    if (!comment || this.#tile.destroyed) return;
    this.#following.connect(comment, 'update', () => this.show(comment.get('photo')));
    this.#following.connect(comment, 'delete', () => {
      this.release();
      this.show(null);
    });
  }

  release(): void {
    this.#following.release();
  }

  /** A picture that can't be read is shown as a missing one. */
  async #load(photo: { row: PhotoRow; content: string | null }): Promise<void> {
    try {
      photo.content = await photo.row.fetch('donnees');
    } catch (error) {
      console.error('The photo could not be read', error);
    }
    if (photo === this.#shown && !this.#tile.destroyed && !photo.row.isDeleted) this.#tile.image = photo.row;
  }
}
