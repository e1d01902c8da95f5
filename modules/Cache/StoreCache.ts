import { registerCache } from 'orvane/base/caches';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type { ColumnName, Criteria } from 'orvane/db/AbstractSqlStore';
import type { Comparator } from 'observer/ObservableList';
import type CacheInterface from './CacheInterface';

export interface StoreCacheOptions<E extends AbstractEntity> {
  /** The attribute by which the elements are found; the id when nothing is said. */
  readonly key?: ColumnName<E>;
  /** The rows to read; all of them when nothing is said. */
  readonly where?: Criteria<E>;
  /** Of several elements with one key, the last one that passes is found, or else the last of all. */
  readonly prefer?: (element: E) => boolean;
  /** A long column that stays in the database until an element's `fetch` asks for it: the content of files. */
  readonly without?: ColumnName<E>;
}

type Store<E extends AbstractEntity> = Pick<AbstractSqlStore<E>, 'list'> &
  Partial<Pick<AbstractSqlStore<E>, 'listWithout'>>;

interface Content<E> {
  readonly list: E[];
  readonly hashMap: Record<string, E>;
}

type Each<E> = (element: E) => void;

/**
 * Reads a table once, then serves its rows from memory, as a list and by key. Both are the cache's own: who changes
 * them changes what the others receive.
 */
export default class StoreCache<E extends AbstractEntity = AbstractEntity> implements CacheInterface {
  readonly #store: Store<E>;
  readonly #ordering: Comparator<E> | false | undefined;
  readonly #key: ColumnName<E>;
  readonly #where: Criteria<E> | undefined;
  readonly #prefer: ((element: E) => boolean) | undefined;
  readonly #without: ColumnName<E> | undefined;
  #content: Content<E> = { list: [], hashMap: {} };
  /** Under way, or done; a failed one is forgotten, so that the next request reads again. */
  #load: Promise<Content<E>> | undefined;

  /** Without an ordering, the list keeps the order of the rows; with `false`, there is no list. */
  constructor(
    store: Store<E>,
    ordering?: Comparator<E> | false,
    { key = 'id' as ColumnName<E>, where, prefer, without }: StoreCacheOptions<E> = {},
  ) {
    this.#store = store;
    this.#ordering = ordering;
    this.#key = key;
    this.#where = where;
    this.#prefer = prefer;
    this.#without = without;
    registerCache(this, (cache) => cache.clear());
  }

  /** Reads the table unless that is done or under way. Only the request that starts the reading has its function called. */
  async cache(each?: Each<E>): Promise<void> {
    await this.#request(each);
  }

  async list(each?: Each<E>): Promise<E[]> {
    return (await this.#request(each)).list;
  }

  async hashMap(each?: Each<E>): Promise<Record<string, E>> {
    return (await this.#request(each)).hashMap;
  }

  /** Makes a new element known by its key; the list stays as it was read. */
  addElement(element: E): this {
    this.#content.hashMap[this.#keyOf(element)] = element;
    return this;
  }

  removeElement(element: E): this {
    delete this.#content.hashMap[this.#keyOf(element)];
    return this;
  }

  /** A load under way still serves those who wait for it, and nobody else. */
  clear(): void {
    this.#load = undefined;
    this.#content = { list: [], hashMap: {} };
  }

  #request(each: Each<E> | undefined): Promise<Content<E>> {
    if (this.#load) return this.#load;
    const load = this.#read(each).then(
      (content) => {
        if (this.#load === load) this.#content = content;
        return content;
      },
      (error: unknown) => {
        if (this.#load === load) this.#load = undefined;
        throw error;
      },
    );
    this.#load = load;
    return load;
  }

  async #read(each: Each<E> | undefined): Promise<Content<E>> {
    const list: E[] = [];
    const preferred: Record<string, E> = {};
    const take = (element: E) => {
      each?.(element);
      if (this.#prefer?.(element)) preferred[this.#keyOf(element)] = element;
      if (this.#ordering !== false) list.push(element);
    };
    const found = await this.#find(take);
    if (this.#ordering) list.sort(this.#ordering);
    return { list, hashMap: { ...found, ...preferred } };
  }

  async #find(take: Each<E>): Promise<Record<string, E>> {
    const short = this.#without && (await this.#store.listWithout?.(this.#without, this.#where));
    if (!short) return this.#store.list(this.#where, this.#key, take);
    for (const element of short) take(element);
    return Object.fromEntries(short.map((element) => [this.#keyOf(element), element]));
  }

  #keyOf(element: E): string {
    return String(element.get(this.#key as never));
  }
}
