import type { Appointment } from './agenda.ts';
import { latest, NO_DATE } from './Calendar.ts';
import type { Home } from './estate.ts';
import type Office from './Office.ts';
import type People from './People.ts';
import type { Person } from './People.ts';
import type { Past } from './showcase.ts';

export interface Tenancy {
  agreement: number;
  tenant: Person;
  movedIn: string;
  /** NO_DATE while the lease runs. */
  end: string;
  /** What the tenant still owes, in euros; below zero when the landlord does. */
  balance: number;
  deposit: number;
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
  office: Office,
  people: People,
  home: Home,
  past: Past,
  appointments: Appointment[],
): Tenancies {
  const { calendar, chance } = office;
  const [first] = appointments;
  const arrival = first?.type === 'I' ? first : undefined;
  const dateOf = (...types: string[]) =>
    appointments.findLast((visit) => visit !== arrival && types.includes(visit.type))?.date;

  const longAgo = calendar.yearsAgo(chance.whole(1, 12), chance.whole(60, 300));
  const present = addTenancy(office, people, home, {
    movedIn: arrival?.date ?? latest(longAgo, home.commissioned),
    end: dateOf('O', 'GO', 'HR') ?? NO_DATE,
    balance: past.balance ?? (chance.happens(0.25) ? chance.whole(40, 900) + 0.5 : 0),
  });
  const movedIn = dateOf('I', 'PI');
  if (!movedIn) return { present };
  return { present, next: addTenancy(office, people, home, { movedIn, end: NO_DATE, balance: 0 }) };
}

function addTenancy(
  { register, calendar, chance }: Office,
  people: People,
  home: Home,
  { movedIn, end, balance }: Pick<Tenancy, 'movedIn' | 'end' | 'balance'>,
): Tenancy {
  const provisional = movedIn > calendar.today;
  const agreement = register.add('QN_CONTRATS', {
    NUMERO: `${movedIn.slice(0, 4)}-${String(4100 + home.id * 3 + (provisional ? 1 : 0)).padStart(5, '0')}`,
    TYPE: provisional ? 'R' : 'B',
    SOLDE: balance,
  });
  const rent = Math.round(home.area * (home.type === 'GAR' ? 3.6 : 6.9) * 100) / 100;
  const deposit = Math.round(rent);
  register.add('QN_BAUX', {
    DATE_DEBUT: movedIn,
    DATE_FIN: end,
    DATE_SIGNATURE: movedIn,
    MONTANT_DEPOT: deposit,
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
  const large = !['T1', 'GAR'].includes(home.type);
  if (large && chance.happens(0.55)) {
    const family = chance.happens(0.6) ? tenant.lastName : undefined;
    addMember(people.tenant(home.address, family), 'S', 'Conjoint');
  }
  // The census knows one person of a household, the last.
  addMember(tenant, 'P', 'Titulaire');
  return { agreement, tenant, movedIn, end, balance, deposit };
}
