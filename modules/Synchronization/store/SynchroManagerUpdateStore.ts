/*
 * Reads from the table of schema updates which version is the highest.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type SynchroManagerUpdate from 'synchro/entity/SynchroManagerUpdate';

export default class SynchroManagerUpdateStore extends AbstractSqlStore<SynchroManagerUpdate> {
  override readonly _table = 'QNM_SYNCHRO_MANAGER_UPDATES';

  async getLastVersionInstalled(): Promise<number> {
    const { rows } = await this._dataManager.query(
      'SELECT MAX(VERSION) AS MAX_VERSION_INSTALLED FROM QNM_SYNCHRO_MANAGER_UPDATES',
    );
    // On an empty table `MAX` still yields one row, holding null: that gives 0.
    return Number(rows[0]?.['MAX_VERSION_INSTALLED'] ?? 0);
  }
}
