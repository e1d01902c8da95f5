import { entity, link, number, text } from 'orvane/db/entity';
import type Estate from 'estate/model/entity/Estate';
import type Composition from './Composition';
import type Lease from './Lease';

/** A tenancy contract. */
export default class Agreement extends entity({
  id: number,
  number: text,
  /** "R" for a provisional one. */
  type: text,
  /** The tenant's balance, in euros. */
  solde: number,
  mainSignatory: link<Composition>(),
  cosigners: link<Composition[]>(),
  lease: link<Lease>(),
  leases: link<Lease[]>(),
}) {
  /** An agreement may let a flat and its garage: the first lease of that one. */
  leaseOf(housing: Estate | null | undefined): Lease | undefined {
    const id = housing?.get('id');
    return id ? this.get('leases')?.find((lease) => lease.get('idHousing') === id) : undefined;
  }
}
