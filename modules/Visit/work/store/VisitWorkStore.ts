/*
 * Reads the works of visits from their table and guards the amounts that are written to it. The
 * lists share one way of building a query and differ in the element they filter by and in an
 * optional further condition. Hydrating a row, loading a work and saving it each end by setting
 * `stored` from `pricing`, so that a work carries the pricing its row holds.
 */
import type { ResultSet, Row } from 'platform/database/statement';
import PlainError from 'orvane/base/PlainError';
import type { SaveOptions } from 'orvane/db/AbstractEntity';
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type { VisitChildElement } from 'visit/estate/elements';
import { onAny, onElements } from 'visit/estate/store/withinHome';
import type VisitWork from 'visit/work/entity/VisitWork';

export default class VisitWorkStore extends AbstractSqlStore<VisitWork> {
  override readonly _table = 'QN_VISIT_WORKS';

  listByIdVisitEstate(idVisitEstate: number | null): Promise<VisitWork[]> {
    return this._query(...onElements(this._table, 'visitEstate', idVisitEstate));
  }

  listOn(elements: readonly VisitChildElement[]): Promise<VisitWork[]> {
    return this._query(...onAny(this._table, elements));
  }

  listVisitWorksByVisitEstate(idVisitEstate: number | null): Promise<VisitWork[]> {
    return this.listByIdVisitEstate(idVisitEstate);
  }

  listByIdVisit(idVisit: number | null): Promise<VisitWork[]> {
    return this._query(...onElements(this._table, 'visit', idVisit));
  }

  listTenantWorks(idVisit: number | null): Promise<VisitWork[]> {
    return this._query(...onElements(this._table, 'visit', idVisit, `TYPE = 'T'`));
  }

  listWithdrawalOrders(idVisit: number | null): Promise<VisitWork[]> {
    return this._query(...onElements(this._table, 'visit', idVisit, 'WITHDRAWAL_ORDER = 1'));
  }

  /** Writes the amounts that the work has now, and refuses one that has none: it would pass for a work free of charge. */
  override async save(work: VisitWork, options?: SaveOptions): Promise<true | ResultSet> {
    // Both amounts are read before either is set, so the check and the write use the same figures.
    const [total, due] = [work.get('totalAmount'), work.get('tenantAmount')];
    // A missing total counts as 0 and passes. The tenant's amount has no such fallback: undefined
    // becomes NaN and is refused, while null converts to 0.
    if (![total ?? 0, due].every((amount) => Number.isFinite(Number(amount)))) {
      throw new PlainError(
        'NO_AMOUNT',
        'Le montant de ces travaux ne peut pas être calculé : leur tarif est incomplet.',
      );
    }
    // A work whose line is gone keeps the total it has.
    if (work.get('priceScheduleLine')) work.set('totalAmount', total);
    const { pricing } = work.set('tenantAmount', due);
    const result = await super.save(work, options);
    // Set only once the row is written: if the save throws, the work keeps its former `stored`.
    work.stored = pricing;
    return result;
  }

  override async load(work: VisitWork): Promise<void> {
    await super.load(work);
    work.stored = work.pricing;
  }

  protected override _hydrate(row: Row): VisitWork {
    const work = super._hydrate(row);
    work.stored = work.pricing;
    return work;
  }
}
