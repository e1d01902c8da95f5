/*
 * Supplies a small, fixed set of accounts and table rows for starting a back office in tests. Each
 * call builds new objects, so a change made by one test doesn't reach another.
 */
import type { Agency } from '../server.ts';

const mobile = { administrator: false, mobile: true };

/** Two inspectors with a visit each in the same town, and an administrator without a tablet. */
export function smallAgency(): Agency {
  // A visit belongs to the account whose user ID equals its ID_COWORKER, not its ID_UTILISATEUR:
  // room 1 leads to estate 1, visit 1 and so to 11, Claire. The two article components both read
  // 123 when their numbers are joined, which exercises keys that can't be told apart.
  return {
    accounts: [
      {
        username: 'claire',
        password: 'clé d’or',
        ...mobile,
        user: { ID: 11, ID_UTILISATEUR: 1, PRENOM: 'Claire', NOM: 'Morel', EMAIL: null },
      },
      {
        username: 'hugo',
        password: 'serrure',
        ...mobile,
        user: { ID: 12, ID_UTILISATEUR: 2, PRENOM: 'Hugo', NOM: 'Petit', EMAIL: null },
      },
      {
        username: 'admin',
        password: 'bureau',
        administrator: true,
        mobile: false,
        user: { ID: 13, ID_UTILISATEUR: 3, PRENOM: 'Anne', NOM: 'Roy', EMAIL: null },
      },
    ],
    tables: {
      QN_KEYS: [{ ID: 1, CODE: 'P', LABEL: 'Porte palière', PRICE: 12.5 }],
      QN_ARTICLE_COMPONENTS: [
        { ID_ARTICLE: 1, ID_COMPONENT: 23 },
        { ID_ARTICLE: 12, ID_COMPONENT: 3 },
      ],
      QN_VISITS: [
        { ID: 1, ID_COWORKER: 11, STATUS: 'E', LABEL: 'Visite de Claire' },
        { ID: 2, ID_COWORKER: 12, STATUS: 'E', LABEL: 'Visite de Hugo' },
      ],
      QN_VISITS_IF: [{ ID: 1 }, { ID: 2 }],
      QN_VISIT_ESTATES: [
        { ID: 1, ID_VISIT: 1, ID_PATRIMOINE: 7 },
        { ID: 2, ID_VISIT: 2, ID_PATRIMOINE: 8 },
      ],
      QN_VISIT_ROOMS: [
        { ID: 1, ID_VISIT_ESTATE: 1, ID_ROOM: 1, REFERENCE: 'séjour de Claire' },
        { ID: 2, ID_VISIT_ESTATE: 2, ID_ROOM: 1, REFERENCE: 'séjour de Hugo' },
      ],
    },
  };
}
