/*
 * Writes persons as rows of QNR_IDENTITES and hands each one back with the number of its row.
 * Employees come with a given name, tenants get theirs from the lists below, and both pass through
 * one private method that makes up the phone numbers and the mail address. The draws come from a
 * shared Chance, so the same calls in the same order give the same people, and one draw more or
 * less changes whatever is drawn afterwards.
 */
import type Chance from './Chance.ts';
import type Register from './Register.ts';

export interface Person {
  id: number;
  firstName: string;
  lastName: string;
  email: string;
  mobile: string;
  phone: string | null;
}

export const MAIL_DOMAIN = 'rives-habitat.example';

const women = (
  'Camille, Nadia, Sophie, Élodie, Fatou, Chloé, Maëlle, Inès, Hélène, Aurélie, Yasmine, ' +
  'Gwenaëlle, Manon, Sandrine, Leïla, Margaux, Anaïs, Virginie, Thi Mai, Brigitte'
).split(', ');
const men = (
  'Julien, Karim, Thomas, Mickaël, Mamadou, Erwan, Nicolas, Youssef, Loïc, Benoît, Hugo, ' +
  'Stéphane, Ronan, Antoine, Mehdi, Clément, Pascal, Quentin, Diego, Gérard'
).split(', ');
const families = (
  'Le Goff, Moreau, Benali, Guérin, Diallo, Rousseau, Lefèvre, Nguyen, Caradec, Bouvier, ' +
  'Haddad, Marchand, Pineau, Da Silva, Charrier, Traoré, Blanchet, Kervella, Fontaine, ' +
  'Ouedraogo, Garnier, Bertin, Lambert, Rocher, Chauvet, Mercier, Leclerc, Hamon, Picard, ' +
  'Sauvage, Texier, Brunet, Joly, Renaud, Colin, Roy, Perrin, Morvan, Jolivet, Baron, ' +
  'Ferreira, Gautier, Herve, Lemoine, Barbier, Masson, Poirier, Tanguy, Vallée, Zimmer'
).split(', ');

/** Registers the persons of the agency and invents its tenants, each with a name of their own. */
export default class People {
  readonly #register: Register;
  readonly #chance: Chance;
  #met = 0;

  constructor(register: Register, chance: Chance) {
    this.#register = register;
    this.#chance = chance;
  }

  /** Someone who works for the agency; inspectors also have a user account. */
  employee(firstName: string, lastName: string, woman: boolean, account: number | null = null): Person {
    return this.#add({ firstName, lastName, woman, account, address: null, domain: MAIL_DOMAIN });
  }

  /** A tenant, or with the name of the first one, somebody of the same family. */
  tenant(address: number | null, family?: string): Person {
    const woman = this.#chance.happens(0.5);
    // The remainder wraps round the 50 names: a count of 50 gives index 0, so Le Goff comes back.
    // A given family name leaves the count alone, so relatives use up no name.
    const lastName = family ?? families[this.#met % families.length] ?? '';
    this.#met += family ? 0 : 1;
    const firstName = this.#chance.pick(woman ? women : men);
    return this.#add({ firstName, lastName, woman, account: null, address, domain: 'courriel.example' });
  }

  /** Phone numbers come from the ranges that France keeps for fiction: nobody answers there. */
  #add(details: {
    firstName: string;
    lastName: string;
    woman: boolean;
    account: number | null;
    address: number | null;
    domain: string;
  }): Person {
    const { firstName, lastName, woman, account, address, domain } = details;
    const chance = this.#chance;
    const mobile = `06 39 98 ${chance.digits(2)} ${chance.digits(2)}`;
    const phone = chance.happens(0.4) ? `02 61 91 ${chance.digits(2)} ${chance.digits(2)}` : null;
    const email = mailAddress(firstName, lastName, domain);
    // Without an address the last condition stops early: employees get no subscription and cost no
    // draw for it.
    const id = this.#register.addReferenced('QNR_IDENTITES', {
      ID_UTILISATEUR: account,
      ID_CIVILITE: woman ? 2 : 1,
      NOM: lastName,
      PRENOM: firstName,
      EMAIL: email,
      ADRESSE: address,
      TELEPHONE_DOMICILE: phone,
      TELEPHONE_MOBILE: mobile,
      TELEPHONE_TRAVAIL: null,
      SUBSCRIPTION: address !== null && chance.happens(0.6) ? 1 : null,
    });
    return { id, firstName, lastName, email, mobile, phone };
  }
}

export function mailAddress(firstName: string, lastName: string, domain: string): string {
  // NFD splits an accented letter into a bare letter and a mark, then everything but letters is
  // dropped: Élodie Le Goff gives elodie.legoff. Two people with the same names and domain share
  // one address.
  const plain = (name: string) =>
    name
      .normalize('NFD')
      .replace(/[^a-z]/gi, '')
      .toLowerCase();
  return `${plain(firstName)}.${plain(lastName)}@${domain}`;
}
