import type AbstractEntity from 'orvane/db/AbstractEntity';

/** Writes a form's values into the attributes of the same names. An id that a select answers as a text is a number again. */
export default function fill<E extends AbstractEntity>(entity: E, values: object): E {
  const row: AbstractEntity = entity;
  for (const [name, value] of Object.entries(values) as [string, unknown][]) {
    if (name in row.schema) row.set<string>(name, /^id[A-Z]/.test(name) && value ? Number(value) : value);
  }
  return entity;
}
