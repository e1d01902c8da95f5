/*
 * Loads entities type by type and ties them into a tree in memory. A load first awaits the parent
 * types that forward ties name, then reads the rows through a `StoreCache`, filing each one and
 * finding its parents as it passes. The parents' lists are filled when all rows are in, and links
 * within a type come last. Lookups read what earlier loads have filed, so they need `load` to be
 * awaited first.
 */
import type AbstractEntity from 'orvane/db/AbstractEntity';
import type ServiceManager from 'orvane/manager/ServiceManager';
import sortFactory from 'cache/factory/sortFactory';
import StoreCache from 'cache/StoreCache';
import Arrivals, { takeBack } from './Arrivals';
import type TreeRuleConfig from './config/TreeRuleConfig';
import type { Tie, TreeRule } from './config/TreeRuleConfig';
import { emptyMap, fileIn, findIn, removeFrom, type NestedMap } from './nestedMap';

/** What to leave out when an element is tied to its surroundings. */
interface Without {
  /**
   * Spares only the ties that also have a `forward`; one with `reverse` alone is still followed.
   */
  readonly reverse?: boolean;
  readonly hashMaps?: boolean;
  readonly init?: boolean;
}

type TreeStore = { create(): AbstractEntity } & ConstructorParameters<typeof StoreCache>[0];

/**
 * The elements that a tree has read since it was last emptied. Each type is read once, after the types that it
 * depends on, and its elements are tied to their parents on the way.
 */
export default class TreeContent {
  readonly #services: ServiceManager;
  readonly #rules: TreeRuleConfig;
  readonly #caches = new Map<string, Promise<StoreCache>>();
  /**
   * Finished loads stay here too, which is what keeps a type from being tied twice.
   */
  readonly #loads = new Map<string, Promise<void>>();
  readonly #types = new Map<string, NestedMap>();
  /**
   * By the name that the rules give an index; several types may file their elements in the same
   * one.
   */
  readonly #shared = new Map<string, NestedMap>();

  constructor(services: ServiceManager, rules: TreeRuleConfig) {
    this.#services = services;
    this.#rules = rules;
  }

  load(name: string): Promise<void> {
    return shareRun(this.#loads, name, () => this.#load(name));
  }

  /**
   * Call it after `load`. A reading started here ties nothing, and a later load would find the
   * rows cached and tie nothing either.
   */
  async list(name: string): Promise<AbstractEntity[]> {
    return (await this.#cache(name)).list();
  }

  find(name: string, key: string | number): AbstractEntity | undefined {
    const elements = this.#types.get(name) ?? {};
    // Own properties only, or a key such as `constructor` would find what plain objects inherit.
    return Object.hasOwn(elements, key) ? (elements[key] as AbstractEntity) : undefined;
  }

  /**
   * A shared index is used as soon as it exists, even an empty one; otherwise the parent type's
   * own keys serve.
   */
  findParent({ parent, keys, sharedHashMap = '' }: Tie, element: AbstractEntity): AbstractEntity | undefined {
    return findIn(this.#shared.get(sharedHashMap) ?? this.#types.get(parent), keys, element);
  }

  /** A new element, with the values that its rule gives it. */
  async create(name: string, values: Readonly<Record<string, unknown>>): Promise<AbstractEntity> {
    const element = (await this.#store(name)).create();
    // The defaults come first, so that the given values replace them. A default that is computed
    // sees the element before it has those values.
    this.#initialize(name, element);
    return element.fromArray(values);
  }

  /** Ties an element to its parents, files it in the shared indexes and fills its empty attributes. */
  inject(name: string, element: AbstractEntity, without: Without): void {
    const arrivals = new Arrivals();
    this.#inject(name, element, arrivals, without);
    arrivals.settle();
  }

  /** Makes a saved element known by its key. */
  async add(name: string, element: AbstractEntity): Promise<void> {
    (await this.#cache(name)).addElement(element);
  }

  /** Ties a saved element to its parent of the same type. */
  link(name: string, element: AbstractEntity): void {
    const tie = this.#rules.getSiblingTie(name);
    // `#types` files elements under a single key, so only the first key of the tie is looked up.
    if (tie) linkSiblings([element], this.#types.get(name), { ...tie, keys: tie.keys.slice(0, 1) });
  }

  /** Takes an element out of its parents and of every index. */
  async remove(name: string, element: AbstractEntity): Promise<void> {
    for (const tie of this.#rules.getTies(name)) {
      if (!tie.reverse) continue;
      // A forward tie reads its target off the element. The others search by the element's present
      // values, which must still lead to the parent that holds it.
      const parent: unknown = tie.forward ? element.get(tie.forward) : this.findParent(tie, element);
      if (parent) takeBack(parent as AbstractEntity, tie.reverse, element);
    }
    for (const [map, keys] of this.#indexes(name)) removeFrom(this.#shared.get(map), keys, element);
    (await this.#cache(name)).removeElement(element);
  }

  async #load(name: string): Promise<void> {
    // Parents must be complete before the rows look for them, so forward ties must not form a
    // circle. A tie without `forward` loads nothing: its parent is found only if it is there
    // already.
    for (const { parent, forward } of this.#rules.getTies(name)) if (forward) await this.load(parent);
    // Even a type without rows gets its indexes, or `findParent` would fall back on the parent
    // type's own keys.
    for (const [map] of this.#indexes(name)) this.#sharedMap(map);
    const cache = await this.#cache(name);
    const arrivals = new Arrivals();
    // The cache calls this for each row before it sorts, so an ordering can already compare by
    // what the ties have set.
    const elements = await cache.hashMap((element) => this.#inject(name, element, arrivals));
    arrivals.settle();
    // This is the cache's own map: `find` sees what `add` and `remove` change in it, until the
    // cache is cleared.
    this.#types.set(name, elements);
    const tie = this.#rules.getSiblingTie(name);
    if (!tie) return;
    // An element may be read before its parent of the same type, hence the second pass. It needs
    // the list, so a rule with `sort: false` links nothing here.
    const siblings = await cache.list();
    linkSiblings(siblings, tie.parentKeys ? indexOf(siblings, tie.parentKeys) : elements, tie);
  }

  #inject(name: string, element: AbstractEntity, arrivals: Arrivals, without: Without = {}): void {
    if (!without.hashMaps) {
      for (const [map, keys] of this.#indexes(name)) fileIn(this.#sharedMap(map), keys, element);
    }
    for (const tie of this.#rules.getTies(name)) {
      if (tie.condition && !tie.condition(element)) continue;
      const parent = this.findParent(tie, element);
      if (!parent) continue;
      if (tie.reverse && !(without.reverse && tie.forward)) arrivals.add(parent, tie.reverse, element);
      // With `extract`, the element receives one value of its parent instead of the parent.
      if (tie.forward) element.set(tie.forward, tie.extract ? parent.get(tie.extract) : parent);
    }
    // Last, so that a computed default can read the parents, and an attribute filled by a tie is
    // left alone.
    if (!without.init) this.#initialize(name, element);
  }

  #initialize(name: string, element: AbstractEntity): void {
    for (const [attribute, value] of Object.entries(this.#rules.get(name).init ?? {})) {
      // Whatever is falsy counts as empty: 0, false and an empty text are replaced as well.
      if (element.get(attribute)) continue;
      element.set(attribute, typeof value === 'function' ? (value(element) as unknown) : value);
    }
  }

  #indexes(name: string): [map: string, keys: readonly string[]][] {
    const { sharedHashMaps = {} } = this.#rules.get(name);
    // A single key becomes a list of one: `{ homeByLabel: 'label' }` gives `['homeByLabel',
    // ['label']]`.
    return Object.entries(sharedHashMaps).map(([map, keys]) => [map, [keys].flat()]);
  }

  #sharedMap(name: string): NestedMap {
    const map = this.#shared.get(name) ?? emptyMap();
    this.#shared.set(name, map);
    return map;
  }

  #cache(name: string): Promise<StoreCache> {
    return shareRun(this.#caches, name, async () => {
      const rule = this.#rules.get(name);
      return new StoreCache(await this.#store(name), ordering(rule), rule.storeCache);
    });
  }

  async #store(name: string): Promise<TreeStore> {
    const { store } = this.#rules.get(name);
    // Callers know this failure by its text.
    // oxlint-disable-next-line no-throw-literal
    if (!store) throw `store is not defined for ${name}`;
    return (await this.#services.get(store)) as unknown as TreeStore;
  }
}

function ordering({ sort }: TreeRule): ConstructorParameters<typeof StoreCache>[1] {
  if (sort === undefined || sort === false || typeof sort === 'function') return sort;
  return sortFactory(sort);
}

function indexOf(elements: readonly AbstractEntity[], keys: readonly string[]): NestedMap {
  const index = emptyMap();
  for (const element of elements) fileIn(index, keys, element);
  return index;
}

function linkSiblings(
  elements: readonly AbstractEntity[],
  parents: NestedMap | undefined,
  { keys, forward, reverse }: Tie,
): void {
  const arrivals = new Arrivals();
  for (const element of elements) {
    const parent = findIn(parents, keys, element);
    if (parent && forward) element.set(forward, parent);
    if (parent && reverse) arrivals.add(parent, reverse, element);
  }
  arrivals.settle();
}

/** Requests that overlap share one run; a failed one is started again by the next request. */
function shareRun<T>(runs: Map<string, Promise<T>>, name: string, start: () => Promise<T>): Promise<T> {
  const known = runs.get(name);
  if (known) return known;
  const run = start();
  runs.set(name, run);
  // This branch only forgets the run; whoever awaits `run` itself still receives the failure.
  run.catch(() => runs.delete(name));
  return run;
}
