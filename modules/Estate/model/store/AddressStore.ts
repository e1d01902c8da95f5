/*
 * Reads the postal address of a housing through the estate tree, in a single query.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type { Id } from 'orvane/db/Index';
import type Address from 'estate/model/entity/Address';
import { ancestorId, LEVELS_UP } from './ancestors';

export default class AddressStore extends AbstractSqlStore<Address> {
  override readonly _table = 'QNR_ADRESSES';

  /** The postal address of the entrance that leads to a housing. */
  async getAddressByHousing(idHousing: Id): Promise<Address | null> {
    // Two levels up means PARENT_ID is read twice, starting from the one bound id. A null id
    // equals no row in SQL, so the result is null.
    const [address] = await this._query(
      `SELECT ID, RUE1, RUE2, RUE3, CODE_POSTAL, VILLE, PAYS FROM QNR_ADRESSES
       WHERE ID = (SELECT ADRESSE FROM QN_PATRIMOINES WHERE ID = ${ancestorId(LEVELS_UP.address)})`,
      [idHousing ?? null],
    );
    return address ?? null;
  }
}
