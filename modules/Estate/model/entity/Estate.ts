import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ESTATE_TYPE, { type EstateType } from 'estate/const/ESTATE_TYPE';
import type Lease from 'rental/model/entity/Lease';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import type Address from './Address';
import type AddressEstate from './AddressEstate';
import type HouseEstate from './HouseEstate';

/** A node of the estate tree, from the company down to the single housing. */
export default class Estate extends entity({
  id: number,
  /** For a floor, its number or "RDC". */
  code: text,
  libelle: text,
  parentId: idOf('parentEstate'),
  adresse: idOf('address'),
  /** The level: a code of `ESTATE_TYPE`. */
  type: text,
  phoneNumber: text,
  faxNumber: text,
  commissioningDate: text,
  decommissioningDate: text,
  commentaire: text,
  niveau: text,
  photo: text,
  reference: text,
  address: link<Address>(),
  parentEstate: link<Estate>(),
  estates: link<Estate[]>(),
  /** The ancestors of a housing. */
  companyEstate: link<Estate>(),
  managementUnitEstate: link<Estate>(),
  programEstate: link<Estate>(),
  sliceEstate: link<Estate>(),
  buildingEstate: link<Estate>(),
  addressEstate: link<Estate>(),
  floorEstate: link<Estate>(),
  /** What more is known of a housing or of an address; `houseDetail` and `addressDetail` tell them apart. */
  detail: link<HouseEstate | AddressEstate>(),
  houseEstate: link<HouseEstate>(),
  priceSchedules: link<PriceSchedule[]>(),
  lease: link<Lease>(),
}) {
  get houseDetail(): HouseEstate | null {
    return this.get('type') === ESTATE_TYPE.MODULE ? (this.get('detail') as HouseEstate | null) : null;
  }

  get addressDetail(): AddressEstate | null {
    return this.get('type') === ESTATE_TYPE.ADDRESS ? (this.get('detail') as AddressEstate | null) : null;
  }

  /** Whether a climb to a level stops here: at that level, or at the top of the tree. */
  endsClimbTo(level: EstateType): boolean {
    return this.get('type') === level || this.get('parentId') === null;
  }

  /** The first node, from this one down, that says where the estate is. */
  getPrimaryEstateAddress(): Estate | null {
    const children = this.get('estates');
    if (!children) return null;
    const type = this.get('type');
    if (type === ESTATE_TYPE.ADDRESS || (type === ESTATE_TYPE.PROGRAM && this.get('address.rue1')))
      return this;
    for (const child of children) {
      const found = child.getPrimaryEstateAddress();
      if (found) return found;
    }
    return null;
  }

  getPrimaryAddress(): Address | null {
    return this.getPrimaryEstateAddress()?.get('address') ?? null;
  }
}
