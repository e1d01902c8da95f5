/*
 * Loads the meters recorded for one visited home.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';

export default class VisitMeterStore extends AbstractSqlStore<VisitMeter> {
  override readonly _table = 'QN_VISIT_METERS';

  listByIdVisitEstate(idVisitEstate: number | null): Promise<VisitMeter[]> {
    // A null id finds nothing, because SQL equality with NULL is never true.
    return this._query('SELECT * FROM QN_VISIT_METERS WHERE ID_VISIT_ESTATE = ?', [idVisitEstate]);
  }
}
