import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { tenantAmountOf, totalAmountOf } from 'work/amounts';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';

/** What decides the money of a work, and that money. */
export type Pricing = Readonly<
  Record<'idPriceScheduleLine' | 'quantity' | 'tenantPart' | 'totalAmount' | 'tenantAmount', number | null>
>;

/**
 * A tenant repair or a works order, on the one room, building trade or component whose id is set. Its amounts are
 * worked out whenever they are read: from its line, its quantity and the tenant's share.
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
    priceScheduleLine: link<PriceScheduleLine>(),
    visitRoom: link<VisitRoom>(),
    visitRoomBuildingTrade: link<VisitRoomBuildingTrade>(),
    visitRoomComponent: link<VisitRoomComponent>(),
  },
  ObservableEntity,
) {
  /** As the row has it; nothing for a work that was never saved. Kept by the store. */
  stored: Pricing | undefined;
  /** Shows the stored amounts, whatever the line costs today, for as long as line, quantity and share stay. */
  keepsStoredAmounts = false;

  get isSaved(): boolean {
    return Boolean(this.read('id'));
  }

  /** A line that gives no price leaves the stored total standing. */
  getTotalAmount(): number | null {
    const line = this.read('priceScheduleLine');
    if (!line) return this.read('totalAmount');
    const total = totalAmountOf(line, this.read('quantity'));
    const stored =
      this.keepsStoredAmounts || Number.isNaN(total) ? this.#storedWithSame('quantity') : undefined;
    return stored ? stored.totalAmount : total;
  }

  getTenantAmount(): number {
    const stored = this.keepsStoredAmounts ? this.#storedWithSame('quantity', 'tenantPart') : undefined;
    return stored?.tenantAmount ?? tenantAmountOf(this.getTotalAmount(), this.read('tenantPart'));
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
