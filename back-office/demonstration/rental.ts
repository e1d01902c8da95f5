import type { Appointment } from './agenda.ts';
import type Calendar from './Calendar.ts';
import { NO_DATE } from './Calendar.ts';
import type Chance from './Chance.ts';
import type { Home } from './estate.ts';
import type People from './People.ts';
import type { Person } from './People.ts';
import type Register from './Register.ts';

export interface Tenancy {
  agreement: number;
  tenant: Person;
  movedIn: string;
  /** NO_DATE while the lease runs. */
  end: string;
  /** What the tenant still owes, in euros. */
  debt: number;
}

export interface Tenancies {
  /** Who lives in the home, or has just left it. */
  present: Tenancy;
  /** Who moves in next, when somebody does. */
  next?: Tenancy;
}

const categories = ['PLUS', 'PLUS', 'PLAI', 'PLS'];

/** Lets each home to a household, and the homes that empty in these weeks to the next one. */
export function letHome(
  register: Register,
  calendar: Calendar,
  chance: Chance,
  people: People,
  home: Home,
  appointments: Appointment[],
): Tenancies {
  const dateOf = (...types: string[]) => appointments.find(({ type }) => types.includes(type))?.date;
  const left = dateOf('O', 'GO', 'HR') ?? NO_DATE;
  const movesIn = dateOf('I') ?? dateOf('PI');

  const years = chance.whole(1, 12);
  const movedIn = calendar.yearsAgo(years, chance.whole(5, 300));
  const first = movedIn > home.commissioned ? movedIn : home.commissioned;
  const present = addTenancy(register, chance, people, home, { movedIn: first, end: left, type: 'B' });
  if (!movesIn) return { present };
  const type = movesIn > calendar.today ? 'R' : 'B';
  return {
    present,
    next: addTenancy(register, chance, people, home, { movedIn: movesIn, end: NO_DATE, type }),
  };
}

function addTenancy(
  register: Register,
  chance: Chance,
  people: People,
  home: Home,
  { movedIn, end, type }: { movedIn: string; end: string; type: string },
): Tenancy {
  const provisional = type === 'R';
  const debt = !provisional && chance.happens(0.25) ? chance.whole(40, 900) + 0.5 : 0;
  const agreement = register.add('QN_CONTRATS', {
    NUMERO: `${movedIn.slice(0, 4)}-${String(4100 + home.id * 3 + (provisional ? 1 : 0)).padStart(5, '0')}`,
    TYPE: type,
    SOLDE: debt,
  });
  const rent = Math.round(home.area * (home.type === 'GAR' ? 3.6 : 6.9) * 100) / 100;
  register.add('QN_BAUX', {
    DATE_DEBUT: movedIn,
    DATE_FIN: end,
    DATE_SIGNATURE: movedIn,
    MONTANT_DEPOT: Math.round(rent),
    MONTANT_LOYER: rent,
    MONTANT_CHARGE: Math.round(home.area * 1.7),
    ID_LOGEMENT: home.id,
    ID_CONTRAT: agreement,
    CATEGORIE_LOGEMENT: chance.pick(categories),
    TYPE_LOGEMENT: home.type,
    STATUT: end === NO_DATE ? 'A' : 'T',
    TENANT_RANK: chance.whole(1, 4),
  });

  const household = { ID_CONTRAT: agreement, DATE_ARRIVEE: movedIn, DATE_DEPART: end };
  const tenant = people.tenant(home.address);
  const addMember = (person: Person, status: string, kinship: string) =>
    register.link('QN_COMPOSITION', {
      ...household,
      ID_LOCATAIRE: person.id,
      STATUT: status,
      LIEN_PARENTE: kinship,
      REFERENCE_CLIENT: `C${String(20000 + person.id)}`,
    });
  addMember(tenant, 'P', 'Titulaire');
  const large = !['T1', 'GAR'].includes(home.type);
  if (large && chance.happens(0.55)) {
    const family = chance.happens(0.6) ? tenant.lastName : undefined;
    addMember(people.tenant(home.address, family), 'S', 'Conjoint');
  }
  return { agreement, tenant, movedIn, end, debt };
}
