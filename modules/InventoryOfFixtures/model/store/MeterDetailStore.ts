/*
 * Reads the history of a meter: its latest historized reading, or the readings from a given day
 * on.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type MeterDetail from 'invOfFix/model/entity/MeterDetail';

export default class MeterDetailStore extends AbstractSqlStore<MeterDetail> {
  override readonly _table = 'QN_METER_DETAILS';
  /**
   * The agreement's id is kept in a column that the property's name would not give.
   */
  override readonly _map = { idAgreement: 'ID_CONTRAT' };

  /** An empty reading when the meter has none. */
  async getLastHistorized(idMeter: number): Promise<MeterDetail> {
    const [last] = await this._query(
      'SELECT * FROM QN_METER_DETAILS WHERE ID_METER = ? AND HISTORIZED = 1 AND DATE IS NOT NULL ORDER BY DATE DESC LIMIT 1',
      [idMeter],
    );
    // Callers get an entity in either case, so they test its fields, not the result.
    return last ?? this._hydrate({});
  }

  /** The readings of that day and after. */
  listNextMeterDetails(idMeter: number, date: string | null): Promise<MeterDetail[]> {
    // With a null date the comparison is never true in SQL, and the list is empty. The rows come
    // in no set order.
    return this._query('SELECT * FROM QN_METER_DETAILS WHERE ID_METER = ? AND DATE >= ?', [idMeter, date]);
  }
}
