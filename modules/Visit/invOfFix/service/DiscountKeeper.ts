import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type VisitWorkStore from 'visit/work/store/VisitWorkStore';
import { discountOn, toCents } from 'work/amounts';

/**
 * The discount is stored as an amount, and meant as a percentage of what the tenant owes for repairs. Whoever changes
 * repairs does so through `keep`, in a turn of the write queue, and the discount changes with them in the same turn.
 */
export default class DiscountKeeper {
  readonly #works: VisitWorkStore;

  constructor(works: VisitWorkStore) {
    this.#works = works;
  }

  /** Also after a change that has failed: it may have gone halfway. A discount that can't be saved is put back. */
  async keep<T>(record: VisitIF | null | undefined, change: () => Promise<T>): Promise<T> {
    if (!record || !Number(record.get('commercialDiscount'))) return change();
    const before = await this.#dueIn(record);
    try {
      return await change();
    } finally {
      await this.#rescale(record, before);
    }
  }

  async #rescale(record: VisitIF, before: number): Promise<void> {
    const [after, discount] = [await this.#dueIn(record), record.get('commercialDiscount')];
    if (after === before) return;
    const percentage = before > 0 ? (discountOn(before, discount) * 100) / before : 0;
    try {
      await record.set('commercialDiscount', toCents((percentage * after) / 100)).save();
    } catch (error) {
      record.set('commercialDiscount', discount);
      throw error;
    }
  }

  /** By the rows, not by the objects: a panel changes its works before it saves them, one after another. */
  async #dueIn(record: VisitIF): Promise<number> {
    const repairs = await this.#works.listTenantWorks(record.get('id'));
    return toCents(repairs.reduce((sum, repair) => sum + repair.getTenantAmount(), 0));
  }
}
