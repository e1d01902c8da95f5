/*
 * Fills one register with the whole demonstration and returns its tables. Staff and shared
 * references come first, then each landlord with its catalogue, works and homes, and last the
 * visits, which need all of these. Every home goes through the same path: settle gives it
 * tenancies, rooms and meters, and its reports are then added in turn on that household. A single
 * seeded Chance serves all the steps, so a change in their order alters the rows drawn afterwards.
 */
import { type Appointment, planAppointments } from './agenda.ts';
import Calendar from './Calendar.ts';
import { addCatalogue, addNomenclature, type Nomenclature } from './catalogue.ts';
import { addCensus } from './census.ts';
import Chance from './Chance.ts';
import { addCompany, type CompanyCode } from './companies.ts';
import { addEstate, type Home } from './estate.ts';
import { fitHome } from './fittings.ts';
import { addMeasures, addMeters } from './metering.ts';
import { addModels } from './models.ts';
import type Office from './Office.ts';
import { addParameters } from './parameters.ts';
import People from './People.ts';
import Pictograms from './Pictograms.ts';
import { addPrintTexts } from './printTexts.ts';
import { addReferences } from './references.ts';
import Register, { type Row } from './Register.ts';
import { letGarage, letHome } from './rental.ts';
import { isShowcase, pastOf, showcaseAppointments } from './showcase.ts';
import { addStaff, KARIM } from './staff.ts';
import { addCommentModels, addComponentCommentModels } from './texts.ts';
import { addReport, addVisitKinds, type Household } from './visits.ts';
import { addWearScales } from './wear.ts';
import { addWorks } from './works.ts';

export { accounts } from './staff.ts';

type Agency = Pick<Office, 'register' | 'calendar' | 'chance' | 'references'>;

const SEED = 44_000;
const SURVEYED = 'SA';

/**
 * The rows of a small French agency, by table: the homes, tenants and prices of two landlords, and the visits of
 * its inspectors around today. The same day always gives the same rows.
 */
export function demonstration(today: Date): Record<string, Row[]> {
  const register = new Register();
  const calendar = new Calendar(today);
  const chance = new Chance(SEED);
  const people = new People(register, chance);
  const pictograms = new Pictograms(register, calendar.yearsAgo(1));

  addStaff(people);
  const agency = { register, calendar, chance, references: addReferences(register) };
  const nomenclature = addNomenclature(register, pictograms, addWearScales(register));
  addCommentModels(register, nomenclature);
  const first = addLandlord(agency, people, nomenclature, 'RH');
  const second = addLandlord(agency, people, nomenclature, 'LE');
  addPrintTexts(register, [first.office.company, second.office.company]);
  addMeasures(register, calendar, pictograms);

  const kinds = addVisitKinds(register);
  // Households by home code, kept so that a garage can find the flat it is let with.
  const settled = new Map<string, Household>();
  const visit = (office: Office, home: Home, appointments: Appointment[]) => {
    // The flat has to be settled before its garage. Otherwise nothing is found here, and settle
    // would let the garage as a home with a tenant of its own.
    const flat = settled.get(pastOf(home).flat ?? '');
    const household = settle(office, people, home, appointments, flat);
    settled.set(home.code, household);
    for (const appointment of appointments) addReport(office, kinds, appointment, household);
    return household;
  };

  // Claire's homes come first: Karim's round, and so the draws of chance, depend on the day of the week.
  for (const { office, homes } of [first, second]) {
    for (const home of homes.filter(isShowcase)) visit(office, home, showcaseAppointments(calendar, home));
  }
  const { office, homes } = first;
  const surveyed = homes.filter((home) => home.programme === SURVEYED);
  // These homes get no appointments, only a household, which the census then works from.
  const households = surveyed.map((home) => visit(office, home, []));
  addCensus(office, kinds, households);
  const others = homes.filter((home) => !isShowcase(home) && !surveyed.includes(home));
  // The round is planned over all the remaining homes at once, then shared out below by object
  // identity, so the homes must not be copied in between. A home without an appointment is settled
  // all the same.
  const round = planAppointments(calendar, KARIM, others);
  for (const home of others) {
    const appointments = round.filter((appointment) => appointment.home === home);
    visit(office, home, appointments);
  }
  return register.tables;
}

function addLandlord(agency: Agency, people: People, nomenclature: Nomenclature, code: CompanyCode) {
  const { register, calendar, chance, references } = agency;
  const company = addCompany(register, calendar, code);
  // Made in two steps because addWorks already needs the company and its catalogue, while an
  // Office is complete only with the works.
  const known = { ...agency, company, catalogue: addCatalogue(register, references, nomenclature, company) };
  const office: Office = { ...known, works: addWorks(known) };
  addModels(office);
  addComponentCommentModels(register, office.catalogue);
  addParameters(register, company);
  return { office, homes: addEstate(register, chance, people, references, company) };
}

function settle(
  office: Office,
  people: People,
  home: Home,
  appointments: Appointment[],
  flat: Household | undefined,
): Household {
  const past = pastOf(home);
  // A garage follows the tenancies of its flat, so it needs neither people nor appointments.
  const tenancies = flat
    ? letGarage(office, home, past, flat.tenancies)
    : letHome(office, people, home, past, appointments);
  // The first appointment is taken as the earliest, so the list must be in date order for the
  // fittings to be older than every report. Without appointments, today is the limit.
  const rooms = fitHome(office, home, past, appointments[0]?.date ?? office.calendar.today);
  return { home, rooms, meters: addMeters(office, home, tenancies.present), tenancies };
}
