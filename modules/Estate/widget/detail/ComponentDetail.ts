/*
 * Builds a folding panel for one component. The picture and the rows of facts are made once in
 * _initDefault, and the setters then write into them, so they need that step to have run. Number
 * and unit arrive separately and in either order: each is kept in a field, and both setters
 * rewrite the same addon from the two.
 */
import type { PictureFile } from 'core/view/helper/ImageHelper';
import type Pictogram from 'core/widget/Pictogram';
import type { Content } from 'platform/toolkit/markup';
import AbstractFoldingDetail from './AbstractFoldingDetail';

type Text = string | null | undefined;

/** A component with its picture, its quantity and its place. */
export default class ComponentDetail extends AbstractFoldingDetail {
  m_pictogram!: Pictogram;
  i_localization!: HTMLElement;
  i_commissioningDate!: HTMLElement;
  i_decommissioningDate!: HTMLElement;
  #number: Text | number;
  #unit: Text;

  protected override _initDefault(): void {
    super._initDefault();
    this.m_pictogram = this.addPictogram();
    this.i_localization = this.addFact('Situé sur');
    this.i_commissioningDate = this.addFact('Mise en service');
    this.i_decommissioningDate = this.addFact('Mise hors service');
  }

  set label(label: Content) {
    this.title = label;
  }

  /** Behind the picture. */
  set color(color: Text) {
    this.m_pictogram.color = color;
  }

  set componentNb(number: Text | number) {
    this.#number = number;
    this.#writeQuantity();
  }

  set quantityUnit(unit: Text) {
    this.#unit = unit;
    this.#writeQuantity();
  }

  set localization(localization: Text) {
    this.i_localization.textContent = localization ?? '';
  }

  set commissioningDate(day: string | null) {
    this.showDay(this.i_commissioningDate, day);
  }

  set decommissioningDate(day: string | null) {
    this.showDay(this.i_decommissioningDate, day);
  }

  set photo(file: PictureFile | null | undefined) {
    void this.helper('image', (addressOf) => (this.m_pictogram.image = addressOf(file)));
  }

  /**
   * Absent parts are dropped before joining, so no stray space is left: 2 and "U" give "2 U", 2
   * alone gives "2", and neither gives an empty text. Zero is falsy but still a quantity, hence
   * its own test: 0 and "U" give "0 U".
   */
  #writeQuantity(): void {
    this.addon = [this.#number, this.#unit].filter((part) => part || part === 0).join(' ');
  }
}
