import type AbstractEntity from 'orvane/db/AbstractEntity';
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type { ShortPath } from 'orvane/db/schema';
import type { ServiceName, Services } from 'orvane/manager/ServiceManager';
import type { SortKey } from 'cache/factory/sortFactory';
import type { StoreCacheOptions } from 'cache/StoreCache';

/** The elements of a tree by the names of their types. */
export type Elements<E = Record<string, unknown>> = { readonly [N in keyof E]: AbstractEntity };

/** The services that are stores of such entities. */
type StoreOf<T extends AbstractEntity> = {
  [N in ServiceName]: Services[N] extends Pick<AbstractSqlStore<T>, 'list' | 'create'> ? N : never;
}[ServiceName];

type Attribute<T extends AbstractEntity> = keyof T['schema'] & string;

/** An attribute, or several that lead through the levels of a nested map. */
export type Keys<T extends AbstractEntity = AbstractEntity> =
  ShortPath<T['schema']> | readonly ShortPath<T['schema']>[];

/** What ties an element (`T`) to a parent of another type (`P`). */
export interface Dependency<
  T extends AbstractEntity = AbstractEntity,
  P extends AbstractEntity = AbstractEntity,
  N extends string = string,
> {
  /** The parent's rule, and the attribute of the element that receives the parent. */
  readonly name: N;
  /** The element's attributes that find the parent; "idRoom" for a parent named `room`. */
  readonly key?: Keys<T>;
  /** Receives the parent instead of the attribute `name`. */
  readonly customName?: Attribute<T>;
  /** The element receives this attribute of the parent instead of the parent. */
  readonly extract?: Attribute<P>;
  /** The parent's attribute that receives the element, in its list if it holds one; true for "rooms" of `room`. */
  readonly reverse?: Attribute<P> | true;
  /** The parent learns of the element, not the element of the parent; the parents need not be loaded first. */
  readonly reverseOnly?: boolean;
  readonly condition?: (element: T) => boolean;
  /** Where the parent is looked up, instead of among all elements of its type. */
  readonly sharedHashMap?: string;
  /** A missing parent is created with these attributes, each copied from the element's attribute that it names. */
  readonly autoCreate?: { readonly [A in Attribute<P>]?: ShortPath<T['schema']> };
}

/** What ties elements of one type to each other. */
export interface Link<T extends AbstractEntity = AbstractEntity> {
  readonly name?: Attribute<T>;
  readonly reverse?: Attribute<T> | true;
  readonly keys?: readonly ShortPath<T['schema']>[];
  /** The elements are filed by these attributes while the parents are looked up, instead of by the type's key. */
  readonly hashMapKeys?: readonly ShortPath<T['schema']>[];
}

/** How the elements of one type are read, ordered and tied together. */
export interface TreeRule<T extends AbstractEntity = AbstractEntity, E extends Elements<E> = Elements> {
  readonly store?: StoreOf<T>;
  /** `false` for a type that is found by key alone. */
  readonly sort?: SortKey<T> | readonly SortKey<T>[] | false;
  readonly storeCache?: StoreCacheOptions<T>;
  readonly dependencies?: readonly DependencyOf<T, E>[];
  /** Values for attributes that are still empty, or functions that make them. */
  readonly init?: { readonly [A in Attribute<T>]?: unknown };
  readonly link?: Link<T>;
  /** Further indexes of the elements, by name; several types may share one. */
  readonly sharedHashMaps?: Readonly<Record<string, Keys<T>>>;
}

/** The name alone is enough where the rest follows from it. */
type DependencyOf<T extends AbstractEntity, E extends Elements<E>> = {
  [N in keyof E & string]: (N & Attribute<T>) | Dependency<T, E[N], N>;
}[keyof E & string];

/** What ties an element to a parent, with everything that its rule leaves unsaid. */
export interface Tie extends Pick<Dependency, 'extract' | 'condition' | 'sharedHashMap' | 'autoCreate'> {
  /** The parent's type. */
  readonly parent: string;
  /** The element's attributes that find the parent. */
  readonly keys: readonly string[];
  /** The element's attribute that receives the parent; none when only the parent learns of the element. */
  readonly forward?: string;
  /** The parent's attribute that receives the element. */
  readonly reverse?: string;
}

/** What ties an element to a parent of its own type. */
export interface SiblingTie extends Tie {
  /** What the parents are found by, instead of the type's key. */
  readonly parentKeys?: readonly string[];
}

export interface ReverseDependency {
  readonly name: string;
  readonly listAttribute: string;
}

/** The rules of a tree. `E` names the elements of each type, so that the compiler checks their attributes. */
export default class TreeRuleConfig<E extends Elements<E> = Elements> {
  readonly #rules = new Map<string, TreeRule>();
  readonly #ties = new Map<string, readonly Tie[]>();
  readonly #reverse = new Map<string, ReverseDependency[]>();

  constructor(rules: { readonly [N in keyof E]?: TreeRule<E[N], E> } = {}) {
    for (const [name, rule] of Object.entries(rules)) this.set(name, rule as TreeRule);
  }

  set(name: string, rule: TreeRule): this {
    const ties = (rule.dependencies ?? []).map((dependency) => tieOf(name, dependency));
    this.#rules.set(name, rule);
    this.#ties.set(name, ties);
    for (const { parent, reverse } of ties) {
      if (!reverse) continue;
      const entry = { name, listAttribute: reverse };
      this.#reverse.set(parent, [...this.getReverseDependencies(parent), entry]);
    }
    return this;
  }

  get(name: string): TreeRule {
    return this.#rules.get(name) ?? {};
  }

  has(name: string): boolean {
    return this.#rules.has(name);
  }

  /** The ties of a type's elements to parents of other types. */
  getTies(name: string): readonly Tie[] {
    return this.#ties.get(name) ?? [];
  }

  getSiblingTie(name: string): SiblingTie | undefined {
    const { name: forward, reverse, keys, hashMapKeys } = this.get(name).link ?? {};
    return (
      keys && { parent: name, keys, forward, reverse: reverseName(name, reverse), parentKeys: hashMapKeys }
    );
  }

  /** The types whose elements hang below one of the type `name`, with the attribute that holds them. */
  getReverseDependencies(name: string): readonly ReverseDependency[] {
    return this.#reverse.get(name) ?? [];
  }
}

function tieOf(type: string, dependency: string | Dependency): Tie {
  const { name, key, customName, reverse, reverseOnly, ...rest }: Dependency =
    typeof dependency === 'string' ? { name: dependency } : dependency;
  return {
    ...rest,
    parent: name,
    keys: [key ?? `id${name.charAt(0).toUpperCase()}${name.slice(1)}`].flat(),
    forward: reverseOnly ? undefined : (customName ?? name),
    reverse: reverseName(type, reverse),
  };
}

function reverseName(type: string, reverse: string | true | undefined): string | undefined {
  return reverse === true ? `${type}s` : reverse;
}
