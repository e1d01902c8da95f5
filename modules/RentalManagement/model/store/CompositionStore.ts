import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type Composition from 'rental/model/entity/Composition';

export default class CompositionStore extends AbstractSqlStore<Composition> {
  override readonly _table = 'QN_COMPOSITION';
  override readonly _map = {
    idTenant: 'ID_LOCATAIRE',
    idAgreement: 'ID_CONTRAT',
    status: 'STATUT',
    relationship: 'LIEN_PARENTE',
    ingoingDate: 'DATE_ARRIVEE',
    outgoingDate: 'DATE_DEPART',
    customerReference: 'REFERENCE_CLIENT',
  };

  /** The main signatory who has arrived last. */
  async getLastMainTenant(idAgreement: number | null): Promise<Composition | null> {
    const [last] = await this._query(
      `SELECT * FROM QN_COMPOSITION WHERE ID_CONTRAT = ? AND STATUT = 'P' ORDER BY DATE_ARRIVEE DESC LIMIT 1`,
      [idAgreement],
    );
    return last ?? null;
  }
}
