/**
 * The attributes of an entity, each with its kind:
 *
 *     class Room extends entity({ id: number, label: text, estate: link<Estate>() }) {}
 */
export interface Attribute<T> {
  readonly kind: 'number' | 'text' | 'link';
  /** Only for the compiler. */
  readonly type?: (value: T) => T;
}

/** A column that holds a number: ids, amounts, flags. */
export const number: Attribute<number> = { kind: 'number' };

/** A column that holds text: dates are text too ("yyyy-MM-dd"). */
export const text: Attribute<string> = { kind: 'text' };

/** A related entity or list that lives in memory and never reaches the database. */
export function link<T>(): Attribute<T> {
  return { kind: 'link' };
}

// The attribute is read and written, so that only `any` takes all of them.
// oxlint-disable-next-line typescript/no-explicit-any
export type Schema = Readonly<Record<string, Attribute<any>>>;

export type ValueOf<A> = A extends Attribute<infer T> ? T : never;

/** The values of an entity's attributes; each may be null. */
export type Values<S> = { -readonly [K in keyof S]: ValueOf<S[K]> | null };

/** The schema of the entity that a link leads to. */
type Beyond<A> = ValueOf<A> extends { readonly schema: infer N } ? N : never;

/** True for an attribute's name, and for a dotted path that leads through links to one. */
export type IsPath<S, P> = P extends keyof S
  ? true
  : P extends `${infer Head}.${infer Rest}`
    ? Head extends keyof S
      ? IsPath<Beyond<S[Head]>, Rest>
      : false
    : false;

export type ValueAt<S, P> = P extends keyof S
  ? ValueOf<S[P]> | null
  : P extends `${infer Head}.${infer Rest}`
    ? Head extends keyof S
      ? ValueAt<Beyond<S[Head]>, Rest>
      : never
    : never;
