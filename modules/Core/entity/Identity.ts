import { entity, link, number, text } from 'orvane/db/entity';
import type { PostalAddress } from 'core/tool/formatAddress';
import type Civility from './Civility';

/** A person: a tenant, a cosigner, a caretaker. */
export default class Identity extends entity({
  id: number,
  idUtilisateur: number,
  idCivilite: number,
  nom: text,
  prenom: text,
  email: text,
  /** The id of the postal address. */
  adresse: number,
  telephoneDomicile: text,
  telephoneMobile: text,
  telephoneTravail: text,
  reference: text,
  /** Set when the person has subscribed to the tenants' extranet. */
  subscription: number,
  civility: link<Civility>(),
  address: link<PostalAddress>(),
}) {
  setCivility(civility: Civility | null): void {
    this.write('civility', civility);
    this.set('idCivilite', civility?.get('id'));
  }

  setAddress(address: PostalAddress | null): this {
    this.write('address', address);
    return this.set('adresse', address?.get('id'));
  }
}
