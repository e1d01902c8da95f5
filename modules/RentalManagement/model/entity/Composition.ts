import { entity, link, number, text } from 'orvane/db/entity';
import type Identity from 'core/entity/Identity';

export const COMPOSITION_STATUS = { MAIN_SIGNATORY: 'P', COSIGNER: 'S' } as const;

/** One person of an agreement. */
export default class Composition extends entity({
  idTenant: number,
  idAgreement: number,
  status: text,
  relationship: text,
  ingoingDate: text,
  outgoingDate: text,
  customerReference: text,
  tenant: link<Identity>(),
}) {
  /** The id is part of the row's key: it stays when the link is emptied. */
  setTenant(tenant: Identity | null): void {
    this.write('tenant', tenant);
    if (tenant) this.write('idTenant', tenant.get('id'));
  }
}
