/**
 * The attributes of an entity:
 *
 *     class Room extends entity({
 *       id: number,
 *       label: text,
 *       idEstate: idOf('estate'),
 *       estate: link<Estate>(),
 *     }) {}
 */
export interface Attribute<T> {
  readonly kind: 'column' | 'flag' | 'link';
  /** Only for the compiler. */
  readonly type?: (value: T) => T;
}

interface Id<L extends string> extends Attribute<number> {
  readonly link: L;
}

interface Link<T> extends Attribute<T> {
  readonly kind: 'link';
}

/** A column that holds a number: ids, amounts, flags. */
export const number: Attribute<number> = { kind: 'column' };

/** A column that holds text: dates are text too ("yyyy-MM-dd"). */
export const text: Attribute<string> = { kind: 'column' };

/** A column that is always 1 or 0, whatever it is given: an empty value is 0. */
export const flag: Attribute<number> = { kind: 'flag' };

/** The column with the id of a linked entity: whoever assigns the link assigns its id as well. */
export function idOf<const L extends string>(link: L): Id<L> {
  return { kind: 'column', link };
}

/** What lives in memory and never reaches the database: a related entity, a list of them, a computed value. */
export function link<T>(): Link<T> {
  return { kind: 'link' };
}

// The attribute is read and written, so that only `any` takes all of them.
// oxlint-disable-next-line typescript/no-explicit-any
export type Schema = Readonly<Record<string, Attribute<any>>>;

/** Refuses an id whose link is not among the attributes. */
export type Linked<S> = { readonly [K in keyof S]: S[K] extends Id<string> ? Id<keyof S & string> : unknown };

export type ValueOf<A> = A extends Attribute<infer T> ? T : never;

/** The values of an entity's attributes; each may be null. */
export type Values<S> = { -readonly [K in keyof S]: ValueOf<S[K]> | null };

/** The attributes that are columns of the table. */
export type ColumnOf<S> = { [K in keyof S]: S[K] extends Link<unknown> ? never : K }[keyof S] & string;

/** The schema of the entity that a link leads to. */
type Beyond<A> = ValueOf<A> extends { readonly schema: infer N } ? N : unknown;

/** True for an attribute's name, and for a dotted path that leads through links to one. */
export type IsPath<S, P> = P extends keyof S
  ? true
  : P extends `${infer Head}.${infer Rest}`
    ? Head extends keyof S
      ? IsPath<Beyond<S[Head]>, Rest>
      : false
    : false;

/** An attribute, or one of a linked entity ("room.label"). */
export type ShortPath<S> =
  (keyof S & string) | { [K in keyof S & string]: `${K}.${keyof Beyond<S[K]> & string}` }[keyof S & string];

export type ValueAt<S, P> = P extends keyof S
  ? ValueOf<S[P]> | null
  : P extends `${infer Head}.${infer Rest}`
    ? Head extends keyof S
      ? ValueAt<Beyond<S[Head]>, Rest>
      : never
    : never;

/** How an entity reaches an attribute: its class may put accessors before it. */
export interface Access {
  readonly getter: string;
  readonly setter: string;
  readonly isFlag: boolean;
  /** Receives the id of the linked entity. */
  readonly id: string | undefined;
}

export function accessTo(schema: Schema): ReadonlyMap<string, Access> {
  const attributes = Object.entries(schema);
  const ids = new Map(attributes.map(([name, attribute]) => ['link' in attribute && attribute.link, name]));
  return new Map(
    attributes.map(([name, { kind }]) => {
      const capitalized = name.charAt(0).toUpperCase() + name.slice(1);
      const access = { getter: `get${capitalized}`, setter: `set${capitalized}` };
      return [name, { ...access, isFlag: kind === 'flag', id: ids.get(name) }];
    }),
  );
}
