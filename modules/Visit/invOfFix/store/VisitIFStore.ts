/*
 * Maps visit records to QN_VISITS_IF and finds a tenant's arrival date through the contract id
 * that a visit shares with QN_COMPOSITION.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type { Id } from 'orvane/db/Index';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';

export default class VisitIFStore extends AbstractSqlStore<VisitIF> {
  override readonly _table = 'QN_VISITS_IF';

  /** The day on which the visit's main tenant has moved in. */
  async getDateInByVisitId(idVisit: Id): Promise<{ dateIn: string | null }> {
    // An undefined id is bound as null, which equals no row in SQL, so the result is a null date.
    const { rows } = await this._dataManager.query(
      `SELECT c.DATE_ARRIVEE FROM QN_COMPOSITION c JOIN QN_VISITS_IF v ON v.ID_CONTRAT = c.ID_CONTRAT
       WHERE v.ID = ? AND c.STATUT = 'P'`,
      [idVisit ?? null],
    );
    return { dateIn: (rows[0]?.['DATE_ARRIVEE'] as string | undefined) ?? null };
  }
}
