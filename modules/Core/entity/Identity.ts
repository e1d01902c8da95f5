import { entity, idOf, link, number, text } from 'orvane/db/entity';
import type { PostalAddress } from 'core/tool/formatAddress';
import type Civility from './Civility';

/** A person: a tenant, a cosigner, a caretaker. */
export default class Identity extends entity({
  id: number,
  idUtilisateur: number,
  idCivilite: idOf('civility'),
  nom: text,
  prenom: text,
  email: text,
  adresse: idOf('address'),
  telephoneDomicile: text,
  telephoneMobile: text,
  telephoneTravail: text,
  reference: text,
  /** Set when the person has subscribed to the tenants' extranet. */
  subscription: number,
  civility: link<Civility>(),
  address: link<PostalAddress>(),
}) {}
