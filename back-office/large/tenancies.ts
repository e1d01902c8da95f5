import { dayAfter, NO_DATE } from './days.ts';
import type { Home } from './estates.ts';
import type Rows from './Rows.ts';
import { inTurn } from './Rows.ts';

export interface Tenancy {
  home: Home;
  agreement: number;
  movedIn: string;
}

/** In days. Nobody has lived in their home for longer, so an earlier tenancy ends before. */
const LONGEST_STAY = 3000;
const SHORTEST_STAY = 200;

const FIRST_NAMES = ['Camille', 'Julien', 'Nadia', 'Erwan', 'Fatou', 'Mehdi', 'Hélène', 'Loïc'];
const LAST_NAMES = 'Moreau Benali Guérin Diallo Rousseau Nguyen Caradec Haddad Pineau Traoré Hamon'.split(
  ' ',
);

/**
 * Lets the homes until the agency has so many agreements; those beyond the number of homes are of former tenants.
 * Gives the tenancies that run.
 */
export function addTenancies(rows: Rows, today: Date, homes: Home[], total: number): Tenancy[] {
  const titles = ['Mme', 'M.'].map((title) => rows.first('QNR_CIVILITES', { ABREVIATION: title }).ID);
  const running: Tenancy[] = [];
  for (let turn = 0; rows.count('QN_CONTRATS') < total; turn++) {
    const home = inTurn(homes, turn);
    const isFormer = turn >= homes.length;
    const stay = SHORTEST_STAY + ((turn * 37) % (LONGEST_STAY - SHORTEST_STAY));
    const movedIn = dayAfter(today, -stay - (isFormer ? LONGEST_STAY : 0));
    const end = isFormer ? dayAfter(today, -LONGEST_STAY) : NO_DATE;
    const agreement = addAgreement(rows, home, movedIn, end);
    // Two households in five are couples.
    for (const status of turn % 5 < 2 ? ['P', 'S'] : ['P']) {
      const tenant = addTenant(rows, home, titles, inTurn(LAST_NAMES, turn));
      rows.link('QN_COMPOSITION', {
        ID_LOCATAIRE: tenant,
        ID_CONTRAT: agreement,
        STATUT: status,
        LIEN_PARENTE: status === 'P' ? 'Titulaire' : 'Conjoint',
        DATE_ARRIVEE: movedIn,
        DATE_DEPART: end,
        REFERENCE_CLIENT: `C${100_000 + tenant}`,
      });
    }
    if (!isFormer) running.push({ home, agreement, movedIn });
  }
  return running;
}

function addAgreement(rows: Rows, home: Home, movedIn: string, end: string): number {
  const rank = rows.count('QN_CONTRATS');
  const agreement = rows.add('QN_CONTRATS', {
    NUMERO: `${movedIn.slice(0, 4)}-${100_000 + rank}`,
    TYPE: 'B',
    SOLDE: rank % 4 === 0 ? 120.5 : 0,
  });
  rows.add('QN_BAUX', {
    DATE_DEBUT: movedIn,
    DATE_FIN: end,
    DATE_SIGNATURE: movedIn,
    MONTANT_DEPOT: home.area * 7,
    MONTANT_LOYER: home.area * 7,
    MONTANT_CHARGE: home.area * 2,
    ID_LOGEMENT: home.id,
    ID_CONTRAT: agreement,
    CATEGORIE_LOGEMENT: 'PLUS',
    TYPE_LOGEMENT: home.type,
    STATUT: end === NO_DATE ? 'A' : 'T',
    TENANT_RANK: 1 + (rank % 4),
  });
  return agreement;
}

/** Titles and first names take turns alike. The phone numbers are of a range that France keeps for fiction. */
function addTenant(rows: Rows, home: Home, titles: number[], lastName: string): number {
  const turn = rows.count('QNR_IDENTITES');
  const digits = String(turn % 10_000).padStart(4, '0');
  return rows.add('QNR_IDENTITES', {
    ID_CIVILITE: inTurn(titles, turn),
    NOM: lastName,
    PRENOM: inTurn(FIRST_NAMES, turn),
    EMAIL: `locataire${turn}@courriel.example`,
    ADRESSE: home.address,
    TELEPHONE_MOBILE: `06 39 98 ${digits.slice(0, 2)} ${digits.slice(2)}`,
  });
}
