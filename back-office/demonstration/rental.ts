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
  /** Who had signed the agreement before the tenant. The office has filled in the visits' records under that name. */
  leaver?: Person | undefined;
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
  /** Who lived there before, when a visit of that time is told. */
  former?: Tenancy;
}

interface Terms extends Pick<Tenancy, 'movedIn' | 'end' | 'balance'> {
  /** The day on which somebody else has left the agreement to the tenant. */
  takenOver?: string | undefined;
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
  const [movedIn, movedOut] = appointments.filter(isOfFormerTenant);
  if (!movedIn || !movedOut) return letNow(office, people, home, past, appointments);
  const former = { movedIn: movedIn.date, end: movedOut.date, balance: 0 };
  return {
    former: addTenancy(office, people, home, former),
    ...letNow(office, people, home, past, appointments.slice(2)),
  };
}

/** Lets a garage under the agreement of a flat, whose tenant has had it for years and keeps it a little longer. */
export function letGarage(office: Office, home: Home, past: Past, { present }: Tenancies): Tenancies {
  const lease = { movedIn: office.calendar.yearsAgo(6), end: NO_DATE };
  const deposit = past.hasNoLease ? 0 : addLease(office, home, present.agreement, lease);
  return { present: { ...present, ...lease, deposit } };
}

export function isOfFormerTenant({ plot }: Appointment): boolean {
  return plot?.ofFormerTenant === true;
}

function letNow(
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
    takenOver: past.isTakenOver && calendar.yearsAgo(1),
  });
  const movedIn = dateOf('I', 'PI');
  if (!movedIn) return { present };
  return { present, next: addTenancy(office, people, home, { movedIn, end: NO_DATE, balance: 0 }) };
}

function addTenancy(office: Office, people: People, home: Home, terms: Terms): Tenancy {
  const { register, calendar } = office;
  const { movedIn, end, balance } = terms;
  const provisional = movedIn > calendar.today;
  const agreement = register.add('QN_CONTRATS', {
    NUMERO: `${movedIn.slice(0, 4)}-${String(4100 + home.id * 3 + (provisional ? 1 : 0)).padStart(5, '0')}`,
    TYPE: provisional ? 'R' : 'B',
    SOLDE: balance,
  });
  const deposit = addLease(office, home, agreement, terms);
  const signatories = addHousehold(office, people, home, agreement, terms);
  return { agreement, ...signatories, movedIn, end, balance, deposit };
}

/** Gives the deposit. */
function addLease(
  { register, chance }: Office,
  home: Home,
  agreement: number,
  { movedIn, end }: Pick<Terms, 'movedIn' | 'end'>,
): number {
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
  return deposit;
}

/** Gives who signs for it, and who did so before. */
function addHousehold(
  { register, chance }: Office,
  people: People,
  home: Home,
  agreement: number,
  { movedIn, end, takenOver }: Terms,
): Pick<Tenancy, 'tenant' | 'leaver'> {
  const tenant = people.tenant(home.address);
  const addMember = (person: Person, status: string, kinship: string, from = movedIn, to = end) =>
    register.link('QN_COMPOSITION', {
      ID_CONTRAT: agreement,
      DATE_ARRIVEE: from,
      DATE_DEPART: to,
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
  addMember(tenant, 'P', 'Titulaire', takenOver);
  // The office has written the departure last.
  const leaver = takenOver ? people.tenant(home.address) : undefined;
  if (leaver) addMember(leaver, 'P', 'Titulaire', movedIn, takenOver);
  return { tenant, leaver };
}
