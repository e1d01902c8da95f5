/*
 * Builds a folding panel for a room, with rows and a photo tile that are made once in _initDefault
 * and filled by setters from plain values. The tile is driven through one ObservationPhoto: photo
 * shows a given row, while visitComments makes the tile follow the photo of the new comment, if
 * there is one. Whichever was set last decides what is shown, until the followed comment changes.
 * Following holds connections to an entity, so they are released when the widget goes.
 */
import formatMeasure from 'core/tool/formatMeasure';
import Photo from 'core/widget/Photo';
import type PhotoRow from 'visit/invOfFix/entity/Photo';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import AbstractFoldingDetail from './AbstractFoldingDetail';
import ObservationPhoto from './ObservationPhoto';

interface RoomDetailLiteEvents {
  changePhoto: [];
}

/** A room with its measures, and with the photo of its present observation. */
export default class RoomDetailLite extends AbstractFoldingDetail<RoomDetailLiteEvents> {
  m_photo!: Photo;
  i_floorArea!: HTMLElement;
  i_livingArea!: HTMLElement;
  i_height!: HTMLElement;
  i_commissioningDate!: HTMLElement;
  /** Held for the owner. */
  code: string | null = null;
  #photo!: ObservationPhoto;

  protected override _initDefault(): void {
    super._initDefault();
    this.domNode.classList.add('RoomDetailLite');
    this.m_photo = this.addPicture(Photo.create());
    this.m_photo.domNode.ariaLabel = 'Changer la photo de la pièce';
    this.i_floorArea = this.addFact('Surface réelle');
    this.i_livingArea = this.addFact('Surface habitable');
    this.i_height = this.addFact('Hauteur');
    this.i_commissioningDate = this.addFact('Mise en service');
    // The height starts hidden, so it takes displayHeight(true) as well as a value to be seen.
    this.displayHeight(false);
    // Needs the tile made above, and has to exist before photo or visitComments is set, as both
    // setters use it.
    this.#photo = new ObservationPhoto(this.m_photo);
    this.connect(this.m_photo, 'changePhoto', () => this.emit('changePhoto'));
  }

  /** Of the head; its text is black or white, whichever reads on it. */
  set color(color: string | null) {
    this.domNode.style.setProperty('--room-color', color || 'grey');
  }

  set floorArea(area: number | null) {
    const text = formatMeasure(area, 'm²');
    this.i_floorArea.textContent = text;
    this.addon = text;
  }

  set livingArea(area: number | null) {
    this.i_livingArea.textContent = formatMeasure(area, 'm²');
  }

  set height(height: number | null) {
    this.i_height.textContent = formatMeasure(height, 'm');
  }

  /**
   * The class goes on the parent of the value's element, so that what stands beside the value is
   * hidden with it.
   */
  displayHeight(display: boolean): void {
    this.i_height.parentElement?.classList.toggle('ov-hidden', !display);
  }

  set commissioningDate(day: string | null) {
    this.showDay(this.i_commissioningDate, day);
  }

  set photo(row: PhotoRow | null | undefined) {
    this.#photo.show(row);
  }

  /** Those without a present one leave the photo as it is. */
  override set visitComments(comments: Iterable<VisitComment> | null | undefined) {
    // The base setter goes first, because the new comment is read back from the comment widget
    // right after.
    super.visitComments = comments;
    // A new comment without a photo empties the tile, since follow shows whatever the comment has.
    // Without a new comment the tile keeps its picture but stops listening to the former one.
    const written = this.m_comment.visitCommentNew;
    if (written) this.#photo.follow(written);
    else this.#photo.release();
  }

  /**
   * Released before the base class takes the widget down, so that a later update of the comment no
   * longer reaches the tile.
   */
  override uninitialize(): void {
    this.#photo.release();
    super.uninitialize();
  }
}
