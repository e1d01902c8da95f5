import type { Transaction } from 'platform/database/statement';
import { currentGeneration } from './generation';
import StaleEntityError from './StaleEntityError';
import type { Access, IsPath, Schema, ValueAt, Values } from './schema';

/** What an entity asks of the store that made it. */
export interface EntityStore<E extends AbstractEntity = AbstractEntity> {
  readonly _table: string;
  save(entity: E, options?: SaveOptions): Promise<unknown>;
  delete(entity: E, options?: WriteOptions): Promise<boolean>;
  readColumn?(entity: E, attribute: string): Promise<unknown>;
  hasRow?(entity: E): Promise<boolean>;
  load?(entity: E): Promise<void>;
  isValid(entity: E): boolean;
  hasIdentity(entity: E): boolean;
}

/** Read by what watches the database's writes. */
export interface WriteOptions {
  /** A write with the journal disabled is never uploaded. */
  readonly journalSync?: { readonly disabled?: boolean };
  readonly hash?: { readonly disabled?: boolean };
  /** For rows that only make sense together: the write is part of this open transaction, and stays or goes with it. */
  readonly within?: Transaction;
}

export interface SaveOptions extends WriteOptions {
  /** Inserts the row even when the entity has an identity. */
  readonly forceInsert?: boolean;
}

export type EntityErrors = Readonly<Record<string, string | true>>;

/** Shared by the thousands of entities that stand in memory without errors. */
const NOTHING = {};

type Accessors = Record<string, ((...values: unknown[]) => unknown) | undefined>;

/**
 * One row of a table, with the related entities that the program linked to it. Only the attributes that have been
 * assigned are written to the database. A class may put accessors before an attribute: `getFinished`, `setFinished`.
 */
// oxlint-disable-next-line typescript/no-explicit-any -- an entity of any schema is an AbstractEntity
export default class AbstractEntity<S extends Schema = any> {
  /** The attributes, declared once with the class. */
  declare readonly schema: S;
  /** The same by name, with the way to each. */
  declare protected readonly access: ReadonlyMap<string, Access>;
  readonly #values: Record<string, unknown> = {};
  readonly #generation = currentGeneration();
  #store: EntityStore | undefined;
  #errors = NOTHING as EntityErrors;
  #errorMap = NOTHING as Readonly<Record<string, Element | null | undefined>>;

  /** The value of an attribute, also along links ("visitRoom.visitEstate.visit"); null where there is none. */
  get<const P extends string>(path: IsPath<S, P> extends true ? P : keyof S & string): ValueAt<S, P> {
    if (!path.includes('.')) return this.#read(path) as ValueAt<S, P>;
    const [name = '', ...rest] = path.split('.');
    let value = this.#read(name);
    let previous = name;
    for (const step of rest) {
      if (value === null || value === undefined) break;
      if (!(value instanceof AbstractEntity)) {
        console.log(`${previous} is not an instance of AbstractEntity`);
        value = null;
        break;
      }
      value = value.#read(step);
      previous = step;
    }
    return value as ValueAt<S, P>;
  }

  /** Assigns an attribute; a missing value becomes null. Further values go to the attribute's own accessor. */
  set<const K extends string>(
    name: K extends keyof S ? K : keyof S & string,
    value?: ValueAt<S, K>,
    ...more: unknown[]
  ): this;
  set(name: string, value: unknown = null, ...more: unknown[]): this | undefined {
    const access = this.access.get(name);
    if (!access) {
      console.error(`${name} is not settable in this entity (table ${this.#table()})`);
      return undefined;
    }
    const accessor = (this as unknown as Accessors)[access.setter];
    if (accessor) accessor.call(this, value, ...more);
    else this.#write(name, value, access);
    return this;
  }

  /**
   * For loaders: sets a link to what they have found under its id. Where that is nothing the link is empty and the id
   * stays, so that a later save erases nothing; `set` would empty both.
   */
  attach<const K extends keyof S & string>(name: K, found: ValueAt<S, K> | undefined): this {
    if (found) return this.set(name as never, found as never);
    this.#values[name] = null;
    return this;
  }

  /** The value of a column that the row was read without (see `listWithout`): it is read now, and kept. */
  async fetch<const K extends keyof S & string>(name: K): Promise<ValueAt<S, K>> {
    if (!this.isAssigned(name) && this.hasIdentity()) {
      const value = await this.#requireStore().readColumn?.(this, name);
      if (!this.isAssigned(name)) this.set(name as never, value as never);
    }
    return this.#read(name) as ValueAt<S, K>;
  }

  /** For accessors: the value as it is stored. */
  protected read<K extends keyof S & string>(name: K): Values<S>[K] {
    return (this.#values[name] ?? null) as Values<S>[K];
  }

  /** For accessors: stores the value, with the id of a linked entity. */
  protected write<K extends keyof S & string>(name: K, value: Values<S>[K]): void {
    this.#write(name, value, this.access.get(name));
  }

  fromArray(record: Partial<Values<S>>): this {
    for (const [name, value] of Object.entries(record)) this.set(name as never, value as never);
    return this;
  }

  /** Begins with the values that a template has been given; its links stay its own. */
  startFrom(template: AbstractEntity): this {
    for (const [name, value] of Object.entries(template.#values))
      if (this.schema[name]?.kind !== 'link') this.#values[name] = value;
    return this;
  }

  /** Every attribute with its value; `expand` adds the linked entities and lists. */
  toArray(expand = false): Values<S> {
    const names = Object.keys(this.schema).filter((name) => expand || this.schema[name]?.kind !== 'link');
    return Object.fromEntries(names.map((name) => [name, this.#read(name)])) as Values<S>;
  }

  /** Whether the attribute has been given a value, be it null, on this entity. */
  isAssigned(name: keyof S & string): boolean {
    return Object.hasOwn(this.#values, name);
  }

  /** Whether the device's data has been replaced since the entity was made: its numbers may be other rows' by now. */
  isOutdated(): boolean {
    return this.#generation !== currentGeneration();
  }

  setStore(store: EntityStore): this {
    this.#store = store;
    return this;
  }

  async save(options?: SaveOptions): Promise<unknown> {
    return this.#requireStore().save(this, options);
  }

  async delete(options?: WriteOptions): Promise<boolean> {
    return this.#requireStore().delete(this, options);
  }

  /** Takes the values of the row again, in the place of those that were not saved. Links stay as they are. */
  async reload(): Promise<void> {
    if (this.isOutdated()) throw new StaleEntityError('DATA_REPLACED');
    await this.#requireStore().load?.(this);
  }

  /** Whether the database has the entity's row now. */
  async isStored(): Promise<boolean> {
    return (await this.#requireStore().hasRow?.(this)) ?? false;
  }

  isValid(): boolean {
    if (this.#store) return this.#store.isValid(this);
    console.warn('No store attached to the business class.');
    return true;
  }

  hasIdentity(): boolean {
    return this.#store?.hasIdentity(this) ?? false;
  }

  getErrors(): EntityErrors {
    return this.#errors;
  }

  /** Marks the page nodes of the errors' codes, now and at every later `setErrors`. */
  setErrorMap(nodes: Readonly<Record<string, Element | null | undefined>>): void {
    this.#errorMap = nodes;
    this.setErrors(this.#errors);
  }

  setErrors(errors: EntityErrors): void {
    this.#errors = errors;
    for (const [code, node] of Object.entries(this.#errorMap))
      node?.classList.toggle('error', Boolean(errors[code]));
  }

  #read(name: string): unknown {
    const access = this.access.get(name);
    if (!access) {
      console.error(`${name} is not gettable in this entity (table ${this.#table()})`);
      return undefined;
    }
    const accessor = (this as unknown as Accessors)[access.getter];
    return accessor ? accessor.call(this) : (this.#values[name] ?? null);
  }

  #write(name: string, value: unknown, access: Access | undefined): void {
    this.#values[name] = access?.isFlag ? Number(Boolean(value)) : value;
    if (access?.id) this.#values[access.id] = (value as AbstractEntity | null)?.get('id') ?? null;
  }

  #table(): string {
    return this.#store?._table ?? 'unknown';
  }

  #requireStore(): EntityStore {
    // Callers know this failure by its text.
    // oxlint-disable-next-line no-throw-literal
    if (!this.#store) throw 'No store';
    return this.#store;
  }
}
