import { type Appointment, planAppointments } from './agenda.ts';
import Calendar from './Calendar.ts';
import { addCatalogue } from './catalogue.ts';
import { addCensus } from './census.ts';
import Chance from './Chance.ts';
import { addCompany, addEstate, type Home } from './estate.ts';
import Pictograms from './Pictograms.ts';
import { fitHome } from './fittings.ts';
import { addMeasures, addMeters } from './metering.ts';
import { addModels } from './models.ts';
import type Office from './Office.ts';
import { addParameters } from './parameters.ts';
import People from './People.ts';
import { addReferences } from './references.ts';
import Register, { type Row } from './Register.ts';
import { letHome } from './rental.ts';
import { addStaff, CLAIRE, KARIM, PAUL } from './staff.ts';
import { addCommentModels, addPrintTexts } from './texts.ts';
import { addReport, addVisitKinds, type Household } from './visits.ts';
import { addWearScales } from './wear.ts';
import { addWorks } from './works.ts';

export { accounts } from './staff.ts';

const SEED = 44_000;
const SURVEYED = 'SA';

/**
 * The rows of a small French landlord, by table: its homes, tenants and prices, and the visits of two
 * inspectors over last week, this one and the next. The same day always gives the same rows.
 */
export function demonstration(today: Date): Record<string, Row[]> {
  const register = new Register();
  const calendar = new Calendar(today);
  const chance = new Chance(SEED);
  const people = new People(register, chance);
  const pictograms = new Pictograms(register, calendar.yearsAgo(1));

  addStaff(people);
  const company = addCompany(register, calendar);
  const references = addReferences(register);
  const catalogue = addCatalogue(register, pictograms, references, company, addWearScales(register));
  const works = addWorks(register, calendar, references, catalogue, company);
  addModels(register, references, catalogue, company);
  addCommentModels(register, catalogue);
  addPrintTexts(register, company);
  addParameters(register, company);

  const homes = addEstate(register, chance, people, references, company);
  addMeasures(register, calendar, pictograms, programmesOf(register));

  const inNantes = (home: Home) => home.programme === 'QV';
  const surveyed = homes.filter((home) => home.programme === SURVEYED);
  const inspected = homes.filter((home) => home.programme !== SURVEYED);
  const appointments = planAppointments(calendar, [
    { inspector: CLAIRE, homes: inspected.filter(inNantes) },
    { inspector: KARIM, homes: inspected.filter((home) => !inNantes(home)) },
  ]);

  const office: Office = { register, calendar, chance, references, catalogue, works };
  const households = new Map(
    homes.map((home) => [home, settle(office, people, home, appointments)] as const),
  );
  const kinds = addVisitKinds(office);
  for (const appointment of appointments) {
    const household = households.get(appointment.home);
    if (household) addReport(office, kinds, appointment, household);
  }
  addCensus(office, kinds, PAUL, surveyed);
  return register.tables;
}

function settle(office: Office, people: People, home: Home, appointments: Appointment[]): Household {
  const { register, calendar, chance, references, catalogue } = office;
  const own = appointments.filter((appointment) => appointment.home === home);
  const tenancies = letHome(register, calendar, chance, people, home, own);
  const rooms = fitHome(register, calendar, chance, references, catalogue, home);
  const meters = addMeters(register, calendar, chance, home, tenancies.present.agreement);
  return { home, rooms, meters, tenancies, inspected: false };
}

function programmesOf(register: Register): number[] {
  const estates = register.tables['QN_PATRIMOINES'] ?? [];
  return estates.filter((estate) => estate['TYPE'] === 'P').map((estate) => Number(estate['ID']));
}
