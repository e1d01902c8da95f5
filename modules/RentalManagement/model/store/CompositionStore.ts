/*
 * Maps the persons of an agreement to their table and picks the main signatory among them.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { COMPOSITION_STATUS, type default as Composition } from 'rental/model/entity/Composition';
import { lastArrived } from 'rental/tenancy';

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
    // Several rows may have this status, so the choice by arrival is made in memory.
    const rows = await this.list({ idAgreement, status: COMPOSITION_STATUS.MAIN_SIGNATORY });
    // With no rows `lastArrived` gives undefined, which becomes the promised null.
    return lastArrived(rows) ?? null;
  }
}
