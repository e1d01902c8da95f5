import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { Attribute } from 'orvane/db/schema';

type AddressLine = 'rue1' | 'rue2' | 'rue3' | 'codePostal' | 'ville' | 'pays';

/** What a postal address holds, wherever its record comes from. */
export type PostalAddress = AbstractEntity<
  Readonly<Record<AddressLine, Attribute<string>> & Record<'id', Attribute<number>>>
>;

/** The address on one line; a separator may stand between the street and the postcode. */
export default function formatAddress(address?: PostalAddress | null, separator = ''): string {
  if (!address) return '';
  const before = (space: string, name: AddressLine) => {
    const line = address.get(name);
    return line ? space + line : '';
  };
  return [
    before('', 'rue1'),
    before(' ', 'rue2'),
    before(' ', 'rue3'),
    before(separator ? ` ${separator} ` : ' ', 'codePostal'),
    before(' ', 'ville'),
    before(' ', 'pays'),
  ].join('');
}
