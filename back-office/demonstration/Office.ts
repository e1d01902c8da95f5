import type Calendar from './Calendar.ts';
import type { Catalogue } from './catalogue.ts';
import type Chance from './Chance.ts';
import type { Company } from './companies.ts';
import type { References } from './references.ts';
import type Register from './Register.ts';
import type { Works } from './works.ts';

/** What everybody in the agency has at hand when writing about a home of one company. */
export default interface Office {
  register: Register;
  calendar: Calendar;
  chance: Chance;
  references: References;
  company: Company;
  catalogue: Catalogue;
  works: Works;
}
