import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type Identity from 'core/entity/Identity';

export default class IdentityStore extends AbstractSqlStore<Identity> {
  override readonly _table = 'QNR_IDENTITES';

  /** The main tenants of a contract; cosigners are left out. */
  getTenantByContract(idContract: number): Promise<Identity[]> {
    return this._query(
      `SELECT i.* FROM QNR_IDENTITES i JOIN QN_COMPOSITION c ON c.ID_LOCATAIRE = i.ID
       WHERE c.STATUT = 'P' AND c.ID_CONTRAT = ?`,
      [idContract],
    );
  }
}
