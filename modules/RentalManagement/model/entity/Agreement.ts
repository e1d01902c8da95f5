import { entity, link, number, text } from 'orvane/db/entity';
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
  /** The screens share an agreement among several homes: `leaseOf` in `rental/tenancy` tells the one of a visit. */
  lease: link<Lease>(),
  leases: link<Lease[]>(),
}) {}
