import type { ResultSet, Row, SqlValue, Transaction } from 'platform/database/statement';
import Cache from 'orvane/base/Cache';
import AbstractEntity from './AbstractEntity';
import type { EntityErrors, EntityStore, SaveOptions, WriteOptions } from './AbstractEntity';
import type AbstractValidator from './AbstractValidator';
import { among, condition, type Condition, type Criterion } from './condition';
import Index, { type Id } from './Index';
import InSqlObject from './InSqlObject';
import type SqlDataManager from './manager/SqlDataManager';
import { updateWhere } from './record';
import type { ColumnOf } from './schema';
import { quote } from './sql';
import StaleEntityError from './StaleEntityError';
import TableNotFoundError from './TableNotFoundError';

/** The attributes of an entity that are columns of its table: the others live in memory. */
export type ColumnName<E extends AbstractEntity> = ColumnOf<E['schema']>;

/** What the rows must match, by attribute. */
export type Criteria<E extends AbstractEntity> = { readonly [K in ColumnName<E>]?: Criterion };

/** An entity stands for the values that it has been given. */
type Wanted<E extends AbstractEntity> = Criteria<E> | E | null | undefined;

type Columns = Record<string, string | number | null>;

/** How the reference of a row that a device has made begins, by the application. */
const REFERENCE_PREFIX: Readonly<Record<string, string>> = { IF: 'EDL', IE: 'REC' };

/** The office keeps a row's reference, so this holds after a synchronisation too. */
export function isMadeOnDevice(reference: string | null): boolean {
  return Object.values(REFERENCE_PREFIX).some((prefix) => reference?.startsWith(`${prefix}|`));
}

/** The same, asked within a statement. */
export const MADE_ON_DEVICE = `(${Object.values(REFERENCE_PREFIX)
  .map((prefix) => `REFERENCE LIKE '${prefix}|%'`)
  .join(' OR ')})`;

/**
 * Reads and writes the rows of one table as entities:
 *
 *     export default class CivilityStore extends AbstractSqlStore<Civility> {
 *       override readonly _table = 'QNR_CIVILITES';
 *       override readonly _map = { abbreviation: 'ABREVIATION' };
 *     }
 */
export default abstract class AbstractSqlStore<E extends AbstractEntity> implements EntityStore<E> {
  abstract readonly _table: string;
  /** The columns of attributes whose names don't follow the rule (`idVisitRoom` is `ID_VISIT_ROOM`). */
  readonly _map: { readonly [K in ColumnName<E>]?: string } = {};
  protected readonly _dataManager: SqlDataManager;
  protected readonly _validator: AbstractValidator | undefined;
  /** For a derived store whose finders leave out some of the rows. */
  protected readonly _filter: unknown;
  /** The counter in the references of new rows. */
  protected _sequence = 0;
  readonly #template: E;
  /** What rows are read with; an attribute is missing where the entity declares none for the column. */
  readonly #attributes = new Map<string, string | undefined>();
  /** The end of the last write of each entity that is being written. */
  readonly #writes = new Map<E, Promise<unknown>>();
  #toldOfValidator = false;

  constructor(dataManager: SqlDataManager, template: E, validator?: AbstractValidator, filter?: unknown) {
    this._dataManager = dataManager;
    this._validator = validator;
    this._filter = filter;
    this.#template = template;
  }

  /** The store is handed out once it knows its table's counter. */
  async _deferred(): Promise<void> {
    this._sequence = await this._dataManager.getSequence(this._table);
  }

  /** The name of the table in the references of its rows. */
  get _resource(): string {
    return camelCase(this._table.replace(/^QNR?_/i, ''));
  }

  /** A new entity, not yet saved, with the values of the template. */
  create(): E {
    this.#requireTable();
    return this.#instance().startFrom(this.#template);
  }

  /** The rows that match, in the database's order; with an attribute's name, a record of them by its value. */
  list(criteria?: Wanted<E>, key?: null, each?: (entity: E) => void): Promise<E[]>;
  list(criteria: Wanted<E>, key: ColumnName<E>, each?: (entity: E) => void): Promise<Record<string, E>>;
  async list(
    criteria?: Wanted<E>,
    key?: string | null,
    each?: (entity: E) => void,
  ): Promise<E[] | Record<string, E>> {
    if (!this._dataManager.getTableInfo().tableExists(this._table)) return [];
    const { clause, values } = this._generateWhere(criteria);
    const entities = await this._query(`SELECT * FROM ${quote(this._table)}${clause}`, values);
    if (each) entities.forEach((entity) => each(entity));
    if (!key) return entities;
    return Object.fromEntries(entities.map((entity) => [String(entity.get(key)), entity]));
  }

  listAll(key?: null, each?: (entity: E) => void): Promise<E[]>;
  listAll(key: ColumnName<E>, each?: (entity: E) => void): Promise<Record<string, E>>;
  listAll(key?: ColumnName<E> | null, each?: (entity: E) => void): Promise<E[] | Record<string, E>> {
    return this.list(null, key as ColumnName<E>, each);
  }

  /** As `list`, but a long column stays in the database until an entity's `fetch` asks for it: the content of files. */
  async listWithout(long: ColumnName<E>, criteria?: Wanted<E>): Promise<E[]> {
    const tableInfo = this._dataManager.getTableInfo();
    if (!tableInfo.tableExists(this._table)) return [];
    const columns = Object.keys(this.#template.toArray())
      .filter((attribute) => attribute !== long)
      .map((attribute) => this.#column(attribute))
      .filter((column) => tableInfo.hasColumn(this._table, column));
    const { clause, values } = this._generateWhere(criteria);
    return this._query(`SELECT ${columns.map(quote).join(', ')} FROM ${quote(this._table)}${clause}`, values);
  }

  /** The rows with these ids, by id: one question for the links of many rows. */
  async find(ids: Iterable<Id>): Promise<Index<E>> {
    const wanted = [...ids].filter(Boolean);
    return new Index(wanted.length ? await this.list({ id: among(wanted) } as Criteria<E>) : []);
  }

  /** A new cache that reads each row when its id is first asked for. */
  cacheById(): Cache<number, E | null> {
    return new Cache((id) => this.get({ id } as Criteria<E>));
  }

  /**
   * The first row that matches, or null: for all look-ups but those by id. What the office holds twice is told in the
   * console, and closes no screen.
   */
  async first(criteria: Criteria<E>): Promise<E | null> {
    const [entity = null, ...others] = await this.list(criteria);
    if (others.length)
      console.warn(`The first of ${others.length + 1} rows of ${this._table} counts, for`, criteria);
    return entity;
  }

  /** The one row with an id, or null; several are an error. */
  async get(criteria: Criteria<E> | E): Promise<E | null> {
    const entities = await this.list(criteria);
    if (entities.length <= 1) return entities[0] ?? null;
    const message =
      `the clause : '${JSON.stringify(criteria)}' return ${entities.length} results. ` +
      'Please use the store.list function or check the data';
    console.error(message);
    throw new Error(message);
  }

  /** For the criteria of another store: its column is in no matching row of this table. */
  notIn(attribute: ColumnName<E>, criteria?: Wanted<E>): InSqlObject {
    const { clause, values } = this._generateWhere(criteria);
    const column = quote(this.#column(attribute));
    // One row without a value would make the answer unknown for all.
    const present = `${clause ? `${clause} AND` : ' WHERE'} ${column} IS NOT NULL`;
    const query = `SELECT ${column} FROM ${quote(this._table)}${present}`;
    return new InSqlObject(false, query, values);
  }

  /** Reads the entity's row again. */
  async load(entity: E): Promise<void> {
    const identity = this.#identity(this.#columns(entity));
    const row = identity && (await this.#row(identity));
    if (!row) throw new Error(`${this._table} has no row for this entity`);
    this.#fill(entity, row);
  }

  async readColumn(entity: E, attribute: string): Promise<unknown> {
    if (entity.isOutdated()) throw new StaleEntityError('DATA_REPLACED');
    const identity = this.#identity(this.#columns(entity));
    const row = identity && (await this.#row(identity));
    if (!row) throw new StaleEntityError('ROW_MISSING');
    return row[this.#column(attribute)] ?? null;
  }

  async hasRow(entity: E): Promise<boolean> {
    const identity = this.#identity(this.#columns(entity));
    return Boolean(identity && (await this.#row(identity)));
  }

  /** Whether every key column of the table holds a value, in an entity or in a record of attributes. */
  hasIdentity(row: Criteria<E> | E): boolean {
    return this.#identity(this.#criteria(row) as Columns) !== undefined;
  }

  /**
   * Inserts the entity's row, or updates it, with the values that it holds now; resolves once that is on disk. Fails
   * with a `StaleEntityError` when the row is gone or the device's data has been replaced.
   */
  async save(entity: E, options: SaveOptions = {}): Promise<true | ResultSet> {
    this.#requireTable();
    if (!this.isValid(entity)) throw new Error('object is not valid');
    const values = this.#columns(entity);
    return this.#inTurn(entity, async () => {
      const record = this.#completed(values, entity);
      const identity = this.#identity(record);
      if (identity && !options.forceInsert) return this.#update(record, identity, options);
      await this.#insert(entity, record, options);
      return true;
    });
  }

  /** Whether the row has been deleted; an entity without identity has none. */
  async delete(entity: E, options: WriteOptions = {}): Promise<boolean> {
    try {
      return await this.#inTurn(entity, async () => {
        const identity = this.#identity(this.#columns(entity));
        if (identity) await this._dataManager.deleteData(this._table, identity, options);
        return identity !== undefined;
      });
    } catch (error) {
      console.error(`A row of ${this._table} could not be deleted`, error);
      return false;
    }
  }

  isValid(entity: E): boolean {
    const validator = this.#requireValidator();
    if (!validator) return true;
    validator.clearErrors();
    validator.isValid(entity.toArray());
    entity.setErrors(validator.getErrors());
    return !validator.hasErrors();
  }

  getErrors(_entity: E): EntityErrors {
    return this.#requireValidator()?.getErrors() ?? {};
  }

  createFromRow(row: Row): E {
    return this._hydrate(row);
  }

  /** For finders with SQL of their own: " WHERE …" with its values, or an empty text. */
  protected _generateWhere(criteria?: Wanted<E>): Condition {
    return condition(Object.entries(this.#criteria(criteria ?? {})));
  }

  /** The entities that a query finds. */
  protected async _query(sql: string, values?: readonly SqlValue[]): Promise<E[]> {
    return this._hydrateAll(await this._dataManager.query(sql, values));
  }

  protected _hydrate(row: Row): E {
    return this.#fill(this.#instance(), row);
  }

  protected _hydrateAll(result: ResultSet): E[] {
    return result.rows.map((row) => this._hydrate(row));
  }

  /** The writes of one entity run in order: each must know whether the one before has made a row. */
  async #inTurn<T>(entity: E, write: () => Promise<T>): Promise<T> {
    const begin = async () => {
      if (entity.isOutdated()) throw new StaleEntityError('DATA_REPLACED');
      return write();
    };
    const turn = this.#writes.get(entity)?.then(begin, begin) ?? begin();
    this.#writes.set(entity, turn);
    try {
      return await turn;
    } finally {
      if (this.#writes.get(entity) === turn) this.#writes.delete(entity);
    }
  }

  /** The values of a save, with the number and the reference that an insert has given the entity while it waited. */
  #completed(values: Columns, entity: E): Columns {
    const record = { ...values };
    for (const attribute of ['id', 'reference']) {
      const given = declares(entity, attribute) && (entity.get(attribute) as string | number | null);
      if (given) record[this.#column(attribute)] ||= given;
    }
    return record;
  }

  async #insert(entity: E, values: Columns, options: SaveOptions): Promise<void> {
    const record = { ...this.#columns(entity, this._map), ...values };
    const referenced = declares(entity, 'reference');
    if (referenced) record['REFERENCE'] ??= this.#reference(entity);
    const { insertId } = await this._dataManager.insertData(this._table, record, options);
    if (insertId !== null && declares(entity, 'id') && !entity.get('id')) entity.set('id', insertId);
    if (referenced) entity.set('reference', record['REFERENCE']);
  }

  async #update(record: Columns, identity: Columns, { within }: SaveOptions): Promise<ResultSet> {
    const changes = Object.fromEntries(
      Object.entries(record).filter(([column]) => !Object.hasOwn(identity, column)),
    );
    const result = await this._dataManager.updateData(this._table, changes, identity, { within });
    // With no column to write nothing changes either, and all is well as long as the row is there.
    if (!result.rowsAffected && !(await this.#row(identity, within)))
      throw new StaleEntityError('ROW_MISSING');
    return result;
  }

  async #row(identity: Columns, within?: Transaction): Promise<Row | undefined> {
    const { clause, values } = updateWhere(identity);
    const sql = `SELECT * FROM ${quote(this._table)}${clause}`;
    return (await (within ? within.run(sql, values) : this._dataManager.query(sql, values))).rows[0];
  }

  /** "EDL|<mobile identifier>|visitRooms|<milliseconds>|<counter>": no two rows of all devices share one. */
  #reference(entity: E): string {
    const session = this._dataManager.getAuthSession();
    const application = session.getAppInfo().getIdApplication() ?? '';
    const prefix = REFERENCE_PREFIX[application] ?? this._dataManager.getReferenceGenerator()(entity);
    this._sequence += 1;
    return [prefix, session.getMobileId(), this._resource, Date.now(), this._sequence].join('|');
  }

  #instance(): E {
    const entity = new (this.#template.constructor as new () => E)();
    return entity.setStore(this as unknown as EntityStore);
  }

  #fill(entity: E, row: Row): E {
    for (const column in row) {
      const attribute = this.#attribute(column);
      if (attribute) entity.set(attribute, row[column]);
    }
    return entity;
  }

  /** What is given by attribute, by column. */
  #criteria(given: Criteria<E> | E): Record<string, Criterion> {
    if (given instanceof AbstractEntity) return this.#columns(given);
    const entries = Object.entries<Criterion>(given);
    return Object.fromEntries(entries.map(([attribute, criterion]) => [this.#column(attribute), criterion]));
  }

  /** The columns of the attributes that were assigned, and of some that are written even when they are empty. */
  #columns(entity: E, always: object = {}): Columns {
    const record: Columns = {};
    for (const [attribute, value] of Object.entries(entity.toArray())) {
      if (entity.isAssigned(attribute) || attribute in always) {
        record[this.#column(attribute)] = (value ?? null) as string | number | null;
      }
    }
    return record;
  }

  #identity(record: Columns): Columns | undefined {
    const keys = this._dataManager.getTableInfo().getKeyFields(this._table) ?? [];
    // Without key columns, an identity would stand for every row of the table.
    if (!keys.length || !keys.every((key) => record[key])) return undefined;
    return Object.fromEntries(keys.map((key) => [key, record[key] ?? null]));
  }

  #column(attribute: string): string {
    const map: Readonly<Record<string, string | undefined>> = this._map;
    return map[attribute] ?? attribute.replace(/[A-Z]/g, '_$&').toUpperCase();
  }

  /** A column that the entity doesn't know is told once, not for every row. */
  #attribute(column: string): string | undefined {
    if (this.#attributes.has(column)) return this.#attributes.get(column);
    const mapped = Object.entries<string | undefined>(this._map).find(
      ([, name]) => name === column.toUpperCase(),
    );
    const attribute = mapped?.[0] ?? camelCase(column);
    const known = declares(this.#template, attribute);
    if (!known) console.error(`${attribute} is not settable in this entity (table ${this._table})`);
    this.#attributes.set(column, known ? attribute : undefined);
    return this.#attributes.get(column);
  }

  #requireTable(): void {
    if (this._dataManager.getTableInfo().tableExists(this._table)) return;
    throw new TableNotFoundError(`Table '${this._table}' not found.`);
  }

  #requireValidator(): AbstractValidator | undefined {
    if (!this._validator && !this.#toldOfValidator) console.warn('No validator attached to the store');
    this.#toldOfValidator = true;
    return this._validator;
  }
}

function declares(entity: AbstractEntity, attribute: string): boolean {
  return Object.hasOwn(entity.schema as object, attribute);
}

function camelCase(name: string): string {
  return name.toLowerCase().replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase());
}
