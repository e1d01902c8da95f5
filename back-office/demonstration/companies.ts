import type Calendar from './Calendar.ts';
import { addNode, addressLines } from './estate.ts';
import { addEstatePhoto } from './files.ts';
import type Register from './Register.ts';

/** The agency works for two landlords, who agree on nothing. */
const companies = {
  RH: {
    name: 'Rives Habitat',
    founded: '1962-01-01',
    agency: ['LA', 'Agence Loire-Atlantique'],
    address: addressLines('2 mail du Front Populaire', '44200', 'Nantes', [47.2063, -1.5401]),
    phones: ['02 61 91 20 20', '02 61 91 20 21'],
  },
  LE: {
    name: "Logis de l'Estuaire",
    founded: '1978-04-01',
    agency: ['SL', 'Agence Sud-Loire'],
    address: addressLines('31 avenue de la Libération', '44400', 'Rezé', [47.1868, -1.5512]),
    phones: ['02 61 91 47 00', '02 61 91 47 01'],
  },
} as const;

export type CompanyCode = keyof typeof companies;

export interface Company {
  id: number;
  code: CompanyCode;
  name: string;
  /** The management unit that holds its programmes. */
  agency: readonly [code: string, label: string];
}

/** A landlord, at the top of its tree, with the logo that its documents carry. */
export function addCompany(register: Register, calendar: Calendar, code: CompanyCode): Company {
  const { name, founded, agency, address, phones } = companies[code];
  const seat = register.addReferenced('QNR_ADRESSES', address);
  const id = addNode(register, null, 'S', code, name, founded, seat, [...phones]);
  addEstatePhoto(register, `logo-${code.toLowerCase()}`, id, calendar.yearsAgo(2));
  return { id, code, name, agency };
}
