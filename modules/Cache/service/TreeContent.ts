import type AbstractEntity from 'orvane/db/AbstractEntity';
import type ServiceManager from 'orvane/manager/ServiceManager';
import sortFactory from 'cache/factory/sortFactory';
import StoreCache from 'cache/StoreCache';
import type TreeRuleConfig from './config/TreeRuleConfig';
import { reverseName, type Dependency, type Link, type TreeRule } from './config/TreeRuleConfig';
import { give, linkSiblings, takeBack, type SiblingLink } from './links';
import { fileIn, findIn, removeFrom, type NestedMap } from './nestedMap';

/** What to leave out when an element is tied to its surroundings. */
export interface Without {
  readonly reverse?: boolean;
  readonly hashMaps?: boolean;
  readonly init?: boolean;
}

type TreeStore = {
  create(): AbstractEntity;
} & ConstructorParameters<typeof StoreCache>[0];

/**
 * The elements that a tree has read since it was last emptied. Each type is read once, after the types that it
 * depends on, and its elements are tied to their parents on the way.
 */
export default class TreeContent {
  readonly #services: ServiceManager;
  readonly #rules: TreeRuleConfig;
  readonly #caches = new Map<string, Promise<StoreCache>>();
  readonly #loads = new Map<string, Promise<void>>();
  readonly #types = new Map<string, NestedMap>();
  readonly #shared = new Map<string, NestedMap>();

  constructor(services: ServiceManager, rules: TreeRuleConfig) {
    this.#services = services;
    this.#rules = rules;
  }

  /** Requests that overlap share one load; a failed one is tried again by the next request. */
  load(name: string): Promise<void> {
    const known = this.#loads.get(name);
    if (known) return known;
    const load = this.#load(name).catch((error: unknown) => {
      this.#loads.delete(name);
      throw error;
    });
    this.#loads.set(name, load);
    return load;
  }

  async list(name: string): Promise<AbstractEntity[]> {
    return (await this.getStoreCache(name)).list();
  }

  find(name: string, key: string | number): AbstractEntity | undefined {
    const elements = this.#types.get(name) ?? {};
    return Object.hasOwn(elements, key) ? (elements[key] as AbstractEntity) : undefined;
  }

  async getStore(name: string): Promise<TreeStore> {
    const { store } = this.#rules.get(name);
    // Callers know this failure by its text.
    // oxlint-disable-next-line no-throw-literal
    if (!store) throw `store is not defined for ${name}`;
    return (await this.#services.get(store)) as unknown as TreeStore;
  }

  getStoreCache(name: string): Promise<StoreCache> {
    const known = this.#caches.get(name);
    if (known) return known;
    const cache = this.getStore(name).then(
      (store) => new StoreCache(store, ordering(this.#rules.get(name)), this.#rules.get(name).storeCache),
    );
    this.#caches.set(name, cache);
    cache.catch(() => this.#caches.delete(name));
    return cache;
  }

  /** Ties an element to its parents, files it in the shared indexes and fills its empty attributes. */
  inject(name: string, element: AbstractEntity, without: Without = {}): void {
    const { sharedHashMaps = {} } = this.#rules.get(name);
    if (!without.hashMaps) {
      for (const [map, keys] of Object.entries(sharedHashMaps)) fileIn(this.#sharedMap(map), keys, element);
    }
    for (const dependency of this.#rules.getDependencies(name)) {
      if (dependency.condition && !dependency.condition(element)) continue;
      const parent = this.findParent(dependency, element);
      if (!parent) continue;
      const { reverse, reverseOnly, extract } = dependency;
      if (reverse && (!without.reverse || reverseOnly)) {
        give(parent, reverseName(name, reverse), element);
      }
      if (!reverseOnly) element.set(forwardName(dependency), extract ? parent.get(extract) : parent);
    }
    if (!without.init) this.initialize(name, element);
  }

  initialize(name: string, element: AbstractEntity): void {
    for (const [attribute, value] of Object.entries(this.#rules.get(name).init ?? {})) {
      if (element.get(attribute)) continue;
      element.set(attribute, typeof value === 'function' ? (value(element) as unknown) : value);
    }
  }

  findParent(dependency: Dependency, element: AbstractEntity): AbstractEntity | undefined {
    const { name, key = `id${name.charAt(0).toUpperCase()}${name.slice(1)}`, sharedHashMap } = dependency;
    const shared = sharedHashMap === undefined ? undefined : this.#shared.get(sharedHashMap);
    return findIn(shared ?? this.#types.get(name), key, element) as AbstractEntity | undefined;
  }

  /** Ties a saved element to its parent of the same type. */
  link(name: string, element: AbstractEntity): void {
    const link = this.#link(name);
    const key = link?.keys[0];
    const parent = key && (findIn(this.#types.get(name), key, element) as AbstractEntity | undefined);
    if (!link || !parent) return;
    if (link.name) element.set(link.name, parent);
    if (link.reverse) give(parent, link.reverse, element);
  }

  /** Takes an element out of its parents and of every index. */
  async remove(name: string, element: AbstractEntity): Promise<void> {
    for (const dependency of this.#rules.getDependencies(name)) {
      if (!dependency.reverse) continue;
      const parent = dependency.reverseOnly
        ? this.findParent(dependency, element)
        : (element.get(forwardName(dependency)) as AbstractEntity | null);
      if (parent) takeBack(parent, reverseName(name, dependency.reverse), element);
    }
    for (const [map, keys] of Object.entries(this.#rules.get(name).sharedHashMaps ?? {})) {
      removeFrom(this.#shared.get(map), keys, element);
    }
    (await this.getStoreCache(name)).removeElement(element);
  }

  async #load(name: string): Promise<void> {
    for (const dependency of this.#rules.getDependencies(name)) {
      if (!dependency.reverseOnly) await this.load(dependency.name);
    }
    const { sharedHashMaps = {} } = this.#rules.get(name);
    const link = this.#link(name);
    for (const map of Object.keys(sharedHashMaps)) this.#sharedMap(map);
    const siblings: NestedMap = {};
    const cache = await this.getStoreCache(name);
    const elements = await cache.hashMap((element) => {
      this.inject(name, element);
      if (link?.hashMapKeys) fileIn(siblings, link.hashMapKeys, element);
    });
    this.#types.set(name, elements);
    if (link) linkSiblings(await cache.list(), link.hashMapKeys ? siblings : elements, link);
  }

  /** How a type's elements are tied to each other, if they are. */
  #link(name: string): (SiblingLink & Pick<Link, 'hashMapKeys'>) | undefined {
    const { keys, reverse, ...link } = this.#rules.get(name).link ?? {};
    return keys && { ...link, keys, reverse: reverse && reverseName(name, reverse) };
  }

  #sharedMap(name: string): NestedMap {
    const map = this.#shared.get(name) ?? {};
    this.#shared.set(name, map);
    return map;
  }
}

function forwardName({ customName, name }: Dependency): string {
  return customName ?? name;
}

function ordering({ sort }: TreeRule): ConstructorParameters<typeof StoreCache>[1] {
  if (sort === undefined || sort === false || typeof sort === 'function') return sort;
  return sortFactory(sort);
}
