import NumberHelper from 'core/view/helper/NumberHelper';
import AbstractKeyCard from './AbstractKeyCard';

interface KeyDetailItemEvents {
  'keyDetailItem-delete': [];
  'keyDetailItem-keyQuantityChanged': [];
  /** The new price less the one before. */
  'keyDetailItem-priceChanged': [variation: number];
}

/** One kind of key, which works out by itself what the missing ones cost. */
export default class KeyDetailItem extends AbstractKeyCard<KeyDetailItemEvents> {
  /** As it was last worked out. */
  price = 0;
  #unitPrice = 0;

  protected override init(): void {
    this.connect(this.m_delete, 'clickButton', 'keyDetailItem-delete');
    for (const quantity of [this.m_given, this.m_returned])
      this.connect(quantity, 'changed', () => this.#changed());
  }

  get given(): number {
    return this.m_given.value;
  }

  set given(quantity: number) {
    this.m_given.value = quantity;
  }

  get returned(): number {
    return this.m_returned.value;
  }

  set returned(quantity: number) {
    this.m_returned.value = quantity;
  }

  set givenKeyEditMode(editable: boolean) {
    if (typeof editable === 'boolean') this.m_given.editable = editable;
  }

  set returnedKeyEditMode(editable: boolean) {
    if (typeof editable === 'boolean') this.m_returned.editable = editable;
  }

  /** Give the quantities first. */
  set unitPrice(price: number) {
    this.#unitPrice = price;
    this.i_unitPrice.textContent = String(price);
    this.#showPrice();
  }

  set readOnly(readOnly: boolean) {
    this.m_delete.enabled = !readOnly;
    for (const quantity of [this.m_given, this.m_returned]) quantity.setReadOnly(readOnly);
  }

  #changed(): void {
    const before = this.price;
    this.emit('keyDetailItem-keyQuantityChanged');
    this.emit('keyDetailItem-priceChanged', this.#showPrice() - before);
  }

  /** A price that is not shown is not asked for. */
  #showPrice(): number {
    if (this.displayTotal) this.price = this.#unitPrice * Math.max(0, this.given - this.returned);
    const price = this.displayTotal ? this.price : 0;
    this.i_price.textContent = new NumberHelper().process(price);
    return price;
  }
}
