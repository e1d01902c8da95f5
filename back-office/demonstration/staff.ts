import type People from './People.ts';
import { MAIL_DOMAIN, mailAddress } from './People.ts';

interface Account {
  username: string;
  password: string;
  administrator: boolean;
  mobile: boolean;
  user: { ID: number; ID_UTILISATEUR: number; PRENOM: string; NOM: string; EMAIL: string };
}

const staff = [
  { username: 'claire', password: 'visite', firstName: 'Claire', lastName: 'Morvan', woman: true },
  { username: 'karim', password: 'visite', firstName: 'Karim', lastName: 'Bensaïd', woman: false },
  { username: 'admin', password: 'gestion', firstName: 'Isabelle', lastName: 'Rocher', woman: true },
  { username: 'bureau', password: 'gestion', firstName: 'Paul', lastName: 'Guillou', woman: false },
  { username: 'solene', password: 'visite', firstName: 'Solène', lastName: 'Le Bihan', woman: true },
];

/** Two inspectors, an administrator, somebody of the office who may not use a tablet, and a surveyor. */
export const accounts: Account[] = staff.map(({ username, password, firstName, lastName }, rank) => ({
  username,
  password,
  administrator: username === 'admin',
  mobile: username !== 'bureau',
  user: {
    ID: rank + 1,
    ID_UTILISATEUR: 101 + rank,
    PRENOM: firstName,
    NOM: lastName,
    EMAIL: mailAddress(firstName, lastName, MAIL_DOMAIN),
  },
}));

/** Numbers of those who make visits. */
export const CLAIRE = 1;
export const KARIM = 2;
export const PAUL = 4;
export const SOLENE = 5;

/** The staff come first among the agency's persons, so that their numbers are those of their accounts. */
export function addStaff(people: People): void {
  staff.forEach(({ firstName, lastName, woman }, rank) =>
    people.employee(firstName, lastName, woman, 101 + rank),
  );
}
