/*
 * Shows one address of a programme and turns its two controls into events that carry the address.
 * The programme card creates it, relays those events and marks it as selected.
 */
import Button from 'core/widget/Button';
import Photo from 'core/widget/Photo';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import AbstractPlace from './AbstractPlace';
import template from './template/InventoryVisitEstateAddress.html?raw';

export interface AddressEvents {
  'visit-address-start': [address: VisitEstate, nbHouses: number | undefined];
  /** The place is to have another photo. */
  'photo-change': [place: VisitEstate];
}

/** An address among those of a programme. */
export default class InventoryVisitEstateAddress extends AbstractPlace<AddressEvents> {
  override templateString = template;
  override widgets = { Button, Photo };
  declare m_photo: Photo;
  declare m_start: Button;

  protected override init(): void {
    this.connect(this.m_photo, 'changePhoto', () => this.announce('photo-change'));
    // The number of houses is read at the click, so it is the one that holds then.
    this.connect(this.m_start, 'clickButton', () => this.announce('visit-address-start', this.nbHouses));
  }

  setVisitEstateAddress(address: VisitEstate): this {
    this.show(address);
    return this;
  }

  /** Its common areas have cards of their own. */
  protected override isFinished(counts: Record<'nbHouses' | 'nbHousesFinished', number>): boolean {
    // Houses alone decide: 2 of 3 is unfinished, 3 of 3 is finished, and so is an address that
    // counts 0 of 0.
    return counts.nbHousesFinished === counts.nbHouses;
  }
}
