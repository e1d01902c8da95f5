import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import Index from 'orvane/db/Index';
import type EstatePriceSchedule from 'work/model/entity/EstatePriceSchedule';

export default class EstatePriceScheduleStore extends AbstractSqlStore<EstatePriceSchedule> {
  override readonly _table = 'QN_ESTATE_PRICE_SCHEDULES';
  override readonly _map = { idEstate: 'ID_PATRIMOINE' };

  /** By the id of their schedule, one attachment for each that has any. One to an estate that is gone does not count. */
  async findAttachedSchedules(): Promise<Index<EstatePriceSchedule>> {
    const attachments = await this._query(
      `SELECT DISTINCT ID_PRICE_SCHEDULE FROM QN_ESTATE_PRICE_SCHEDULES
       WHERE ID_PATRIMOINE IN (SELECT ID FROM QN_PATRIMOINES)`,
    );
    return new Index(attachments, 'idPriceSchedule');
  }
}
