import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type GeneralState from 'core/entity/GeneralState';

export default class GeneralStateStore extends AbstractSqlStore<GeneralState> {
  override readonly _table = 'QN_GENERAL_STATES';

  /** Every state in the order in which states are shown, those no longer offered included. */
  orderedList(): Promise<GeneralState[]> {
    return this._query('SELECT * FROM QN_GENERAL_STATES ORDER BY `ORDER`');
  }
}
