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
  /** For paper. Screens share an agreement among several homes: `rental/tenancy` tells which lease is a visit's. */
  lease: link<Lease>(),
  leases: link<Lease[]>(),
}) {}
