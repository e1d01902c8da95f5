import type AbstractEntity from 'orvane/db/AbstractEntity';
import AbstractSqlStore, { type ColumnName } from 'orvane/db/AbstractSqlStore';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import type { ServiceEntry } from 'orvane/manager/config/ServiceConfig';
import type { ServiceName, Services } from 'orvane/manager/ServiceManager';

type Columns<E extends AbstractEntity> = { readonly [K in ColumnName<E>]?: string };

/** A table of the database: the class of its rows, and that of its store. */
interface Table<E, S> {
  readonly entity: new () => E;
  readonly store: new (db: SqlDataManager, template: E) => S;
}

/**
 * Declares a table by the class of its rows and its name in the database. Columns are named where the rule does not
 * give them (`idVisitRoom` is `ID_VISIT_ROOM`). A store with queries of its own stands in the place of the name.
 * Each table makes two services, "vat-entity" and "vat-store" for the one named `vat`:
 *
 *     const tables = {
 *       vat: table(Vat, 'QN_VAT'),
 *       'core/civility': table(Civility, 'QNR_CIVILITES', { abbreviation: 'ABREVIATION' }),
 *       identity: table(Identity, IdentityStore),
 *     };
 *     declare module 'orvane/manager/ServiceManager' {
 *       interface Services extends Tables<typeof tables> {}
 *     }
 *     export default [...tableServices(tables)] satisfies ServiceList;
 */
export function table<E extends AbstractEntity>(
  entity: new () => E,
  name: string,
  columns?: Columns<E>,
): Table<E, AbstractSqlStore<E>>;
export function table<E extends AbstractEntity, S>(
  entity: new () => E,
  store: Table<E, S>['store'],
): Table<E, S>;
export function table<E extends AbstractEntity>(
  entity: new () => E,
  store: string | Table<E, unknown>['store'],
  columns: Columns<E> = {},
): Table<E, unknown> {
  return { entity, store: typeof store === 'string' ? plainStore(store, columns) : store };
}

/** The services that a package's tables make. */
export type Tables<T> = {
  [N in keyof T & string as `${N}-entity`]: T[N] extends Table<infer E, unknown> ? E : never;
} & {
  [N in keyof T & string as `${N}-store`]: T[N] extends Table<infer _, infer S> ? S : never;
};

export function tableServices(
  tables: Readonly<Record<string, Record<keyof Table<unknown, unknown>, unknown>>>,
): ServiceEntry[] {
  return Object.entries(tables).flatMap(([name, { entity, store }]) => [
    { name: `${name}-entity`, service: () => Promise.resolve({ default: entity }), dependencies: [] },
    {
      name: `${name}-store`,
      service: () => Promise.resolve({ default: store }),
      dependencies: ['db', `${name}-entity` as ServiceName],
    },
  ]);
}

/** For a table whose entity is known under a second name, one that does not end in "-entity". */
export function entityService<N extends ServiceName>(name: N, entity: new () => Services[N]): ServiceEntry {
  return { name, service: () => Promise.resolve({ default: entity }), dependencies: [] };
}

/** The store of a table that needs no more than the common operations. */
function plainStore<E extends AbstractEntity>(name: string, columns: Columns<E>) {
  return class extends AbstractSqlStore<E> {
    override readonly _table = name;
    override readonly _map = columns;
  };
}
