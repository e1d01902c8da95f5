/*
 * Shows one address with a button that announces its start. It knows nothing of the map: the owner
 * listens for clicks on the card and moves the map itself.
 */
import Button from 'core/widget/Button';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import AbstractPlace from './AbstractPlace';
import template from './template/InventoryVisitEstateAddressMap.html?raw';

interface AddressMapEvents {
  'visit-address-start': [address: VisitEstate];
}

/** An address beside the map that shows where it lies. */
export default class InventoryVisitEstateAddressMap extends AbstractPlace<AddressMapEvents> {
  override templateString = template;
  override widgets = { Button };
  declare m_start: Button;

  protected override init(): void {
    this.connect(this.m_start, 'clickButton', () => this.announce('visit-address-start'));
  }

  /**
   * Undefined is a possible answer, so a caller has to allow for it.
   */
  get visitEstateAddress(): VisitEstate | undefined {
    return this.subject;
  }

  setAddressItem(address: VisitEstate): void {
    this.show(address);
  }
}
