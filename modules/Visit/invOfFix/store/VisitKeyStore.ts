/*
 * Loads the keys recorded for one visited home.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';

export default class VisitKeyStore extends AbstractSqlStore<VisitKey> {
  override readonly _table = 'QN_VISIT_KEYS';

  listByIdVisitEstate(idVisitEstate: number | null): Promise<VisitKey[]> {
    // A null id finds nothing, because SQL equality with NULL is never true.
    return this._query('SELECT * FROM QN_VISIT_KEYS WHERE ID_VISIT_ESTATE = ?', [idVisitEstate]);
  }
}
