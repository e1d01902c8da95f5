import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Key from 'invOfFix/model/entity/Key';

/** The keys of one kind that the tenant has received and returned. */
export default class VisitKey extends entity(
  {
    id: number,
    idVisitEstate: number,
    idKey: idOf('key'),
    givenQuantity: number,
    returnedQuantity: number,
    comments: text,
    reference: text,
    key: link<Key>(),
    /** Of the missing keys, as it was last worked out. */
    totalPrice: link<number>(),
  },
  ObservableEntity,
) {
  setKey(key: Key | null): void {
    this.write('key', key);
    this._calculateTotalPrice();
  }

  /** Keys returned beyond those given earn nothing. */
  get missingQuantity(): number {
    return Math.max(0, decimal(this.get('givenQuantity')) - decimal(this.get('returnedQuantity')));
  }

  /** What the tenant owes for them; nothing for a kind of key that the catalogue has lost. */
  get missingPrice(): number {
    return decimal(this.get('key.price')) * this.missingQuantity;
  }

  /** To be called when a quantity has changed. */
  _calculateTotalPrice(): void {
    this.write('totalPrice', this.missingPrice);
  }
}

function decimal(value: number | string | null): number {
  return Number.parseFloat(String(value)) || 0;
}
