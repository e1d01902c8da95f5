import type AbstractEntity from 'orvane/db/AbstractEntity';
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type { ServiceName, Services } from 'orvane/manager/ServiceManager';
import type { SortKey } from 'cache/factory/sortFactory';
import type { StoreCacheOptions } from 'cache/StoreCache';

/** The services that are stores of entities. */
export type StoreName = {
  [N in ServiceName]: Services[N] extends Pick<AbstractSqlStore<AbstractEntity>, 'list' | 'create'>
    ? N
    : never;
}[ServiceName];

/** An attribute, or several that lead through the levels of a nested map. */
export type Keys = string | readonly string[];

/** What ties an element to a parent of another type. */
export interface Dependency {
  /** The parent's rule, and the attribute of the element that receives the parent. */
  readonly name: string;
  /** The element's attributes that find the parent; "idRoom" for a parent named `room`. */
  readonly key?: Keys;
  /** Receives the parent instead of the attribute `name`. */
  readonly customName?: string;
  /** The element receives this attribute of the parent instead of the parent. */
  readonly extract?: string;
  /** The parent's attribute that receives the element, in its list if it holds one; true for "rooms" of `room`. */
  readonly reverse?: string | true;
  /** The parent learns of the element, not the element of the parent; the parents need not be loaded first. */
  readonly reverseOnly?: boolean;
  readonly condition?: (element: AbstractEntity) => boolean;
  /** Where the parent is looked up, instead of among all elements of its type. */
  readonly sharedHashMap?: string;
  /** A missing parent is created with these attributes, each copied from the element's attribute that it names. */
  readonly autoCreate?: Readonly<Record<string, string>>;
}

/** What ties elements of one type to each other. */
export interface Link {
  readonly name?: string;
  readonly reverse?: string | true;
  readonly keys?: readonly string[];
  /** The elements are filed by these attributes while the parents are looked up, instead of by the type's key. */
  readonly hashMapKeys?: readonly string[];
}

export interface TreeRule {
  readonly store?: StoreName;
  /** `false` for a type that is found by key alone. */
  readonly sort?: SortKey<AbstractEntity> | readonly SortKey<AbstractEntity>[] | false;
  readonly storeCache?: StoreCacheOptions<AbstractEntity>;
  readonly dependencies?: readonly (string | Dependency)[];
  /** Values for attributes that are still empty, or functions that make them. */
  readonly init?: Readonly<Record<string, unknown>>;
  readonly link?: Link;
  /** Further indexes of the elements, by name; several types may share one. */
  readonly sharedHashMaps?: Readonly<Record<string, Keys>>;
}

export interface ReverseDependency {
  readonly name: string;
  readonly listAttribute: string;
}

/** How the elements of each type are read, ordered and tied together. */
export default class TreeRuleConfig {
  readonly #rules = new Map<string, TreeRule>();
  readonly #reverse = new Map<string, ReverseDependency[]>();

  constructor(rules: Readonly<Record<string, TreeRule>> = {}) {
    for (const [name, rule] of Object.entries(rules)) this.set(name, rule);
  }

  set(name: string, rule: TreeRule): this {
    this.#rules.set(name, rule);
    for (const dependency of rule.dependencies ?? []) {
      if (typeof dependency === 'string' || !dependency.reverse) continue;
      const entry = { name, listAttribute: reverseName(name, dependency.reverse) };
      this.#reverse.set(dependency.name, [...this.getReverseDependencies(dependency.name), entry]);
    }
    return this;
  }

  get(name: string): TreeRule {
    return this.#rules.get(name) ?? {};
  }

  has(name: string): boolean {
    return this.#rules.has(name);
  }

  /** The types whose elements hang below one of the type `name`, with the attribute that holds them. */
  getReverseDependencies(name: string): readonly ReverseDependency[] {
    return this.#reverse.get(name) ?? [];
  }

  /** The dependencies of a type, each as a record. */
  getDependencies(name: string): readonly Dependency[] {
    return (this.get(name).dependencies ?? []).map((each) =>
      typeof each === 'string' ? { name: each } : each,
    );
  }
}

export function reverseName(name: string, reverse: string | true): string {
  return reverse === true ? `${name}s` : reverse;
}
