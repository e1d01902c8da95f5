import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type MeterPricing from 'invOfFix/model/entity/MeterPricing';

export default class MeterPricingStore extends AbstractSqlStore<MeterPricing> {
  override readonly _table = 'QN_METER_PRICING';
  override readonly _map = { idEstate: 'ID_PATRIMOINE' };

  /** The price with the latest date, whether or not that has come; an empty one when there is none. */
  async getCurrentPricing(idMeterType: number, idEstate: number): Promise<MeterPricing> {
    const [latest] = await this._query(
      'SELECT * FROM QN_METER_PRICING WHERE ID_METER_TYPE = ? AND ID_PATRIMOINE = ? AND DATE IS NOT NULL ORDER BY DATE DESC LIMIT 1',
      [idMeterType, idEstate],
    );
    return latest ?? this._hydrate({});
  }
}
