import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { tenantAmountOf, toCents, totalAmountOf } from 'work/amounts';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';

/** What decides the money of a work, and that money. */
export type Pricing = Readonly<
  Record<'idPriceScheduleLine' | 'quantity' | 'tenantPart' | 'totalAmount' | 'tenantAmount', number | null>
>;

/**
 * A tenant repair or a works order, on the one room, building trade or component whose id is set. It costs what its row
 * says for as long as line, quantity and share are those of the row. Else its amounts are worked out from these whenever
 * they are read.
 */
export default class VisitWork extends entity(
  {
    id: number,
    /** A code of `VISIT_WORK_TYPE`. */
    type: text,
    idPriceScheduleLine: idOf('priceScheduleLine'),
    idVisitRoom: idOf('visitRoom'),
    idVisitRoomBuildingTrade: idOf('visitRoomBuildingTrade'),
    idVisitRoomComponent: idOf('visitRoomComponent'),
    quantity: number,
    /** In percent. */
    tenantPart: number,
    totalAmount: number,
    tenantAmount: number,
    /** What the summary of the works has last counted for this one. */
    oldTenantAmount: number,
    withdrawalOrder: number,
    comments: text,
    /** 1 when the inspector has altered the proposed share. */
    changed: number,
    /** 1 for a damage, which wear does not lessen. */
    deterioration: number,
    reference: text,
    unitPrice: link<number>(),
    priceScheduleLine: link<PriceScheduleLine>(),
    visitRoom: link<VisitRoom>(),
    visitRoomBuildingTrade: link<VisitRoomBuildingTrade>(),
    visitRoomComponent: link<VisitRoomComponent>(),
  },
  ObservableEntity,
) {
  /** As the row has it. Nothing for a work that was never saved, or that is to be saved at today's price. */
  stored: Pricing | undefined;

  get isSaved(): boolean {
    return Boolean(this.read('id'));
  }

  /** The attributes as they are, not worked out. */
  get pricing(): Pricing {
    return {
      idPriceScheduleLine: this.read('idPriceScheduleLine'),
      quantity: this.read('quantity'),
      tenantPart: this.read('tenantPart'),
      totalAmount: this.read('totalAmount'),
      tenantAmount: this.read('tenantAmount'),
    };
  }

  /** The inspector has decided its share: neither prices nor wear touch it any more. */
  get isDecided(): boolean {
    return [this.read('changed'), this.read('deterioration')].some((flag) => Number(flag) === 1);
  }

  /** A line that gives no price leaves the stored total standing. */
  getTotalAmount(): number | null {
    const line = this.read('priceScheduleLine');
    if (!line) return this.read('totalAmount');
    const stored = this.#storedWithSame('quantity');
    return stored ? stored.totalAmount : totalAmountOf(line, this.read('quantity'));
  }

  getTenantAmount(): number {
    const stored = this.#storedWithSame('quantity', 'tenantPart');
    return stored?.tenantAmount ?? tenantAmountOf(this.getTotalAmount(), this.read('tenantPart'));
  }

  /** What one unit costs in the total: the price of its day, where the line's has changed since. */
  getUnitPrice(): number | null {
    const [line, quantity, total] = [
      this.read('priceScheduleLine'),
      Number(this.read('quantity')),
      this.getTotalAmount(),
    ];
    const isOfLine = line && totalAmountOf(line, quantity) === total;
    return isOfLine || !quantity ? (line?.getUnitPrice() ?? null) : toCents(Number(total) / quantity);
  }

  getOldTenantAmount(): number | null {
    return this.#zeroAtFirst('oldTenantAmount');
  }

  getChanged(): number | null {
    return this.#zeroAtFirst('changed');
  }

  getDeterioration(): number | null {
    return this.#zeroAtFirst('deterioration');
  }

  #storedWithSame(...names: (keyof Pricing)[]): Pricing | undefined {
    const isSame = (name: keyof Pricing) => Number(this.stored?.[name]) === Number(this.read(name));
    return isSame('idPriceScheduleLine') && names.every(isSame) ? this.stored : undefined;
  }

  /** Not assigned, so that a new row takes the table's own default. */
  #zeroAtFirst(name: 'oldTenantAmount' | 'changed' | 'deterioration'): number | null {
    return this.isAssigned(name) ? this.read(name) : 0;
  }
}
