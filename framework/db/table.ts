import type AbstractEntity from 'orvane/db/AbstractEntity';
import AbstractSqlStore, { type ColumnName } from 'orvane/db/AbstractSqlStore';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import type { ServiceEntry } from 'orvane/manager/config/ServiceConfig';
import type { ServiceName, Services } from 'orvane/manager/ServiceManager';

/**
 * The services of a package's tables, "vat-entity" and "vat-store" for the table named `vat`. A table without queries
 * of its own names its entity, another one its store:
 *
 *     declare module 'orvane/manager/ServiceManager' {
 *       interface Services extends Tables<{ vat: Vat; identity: IdentityStore }> {}
 *     }
 */
export type Tables<T> = { [N in keyof T & string as `${N}-entity`]: EntityOf<T[N]> } & {
  [N in keyof T & string as `${N}-store`]: StoreOf<T[N]>;
};

type EntityOf<T> = T extends AbstractSqlStore<infer E> ? E : T;
type StoreOf<T> = T extends AbstractEntity ? AbstractSqlStore<T> : T;

type TableName = ServiceName extends infer S ? (S extends `${infer N}-store` ? N : never) : never;
type Service<S extends string> = S extends ServiceName ? Services[S] : never;
type Columns<E> = E extends AbstractEntity ? { readonly [K in ColumnName<E>]?: string } : never;

/**
 * The two entries of a table in a service list, from the class of its rows and the table's name in the database.
 * Columns are named where the rule does not give them (`idVisitRoom` is `ID_VISIT_ROOM`). A store with queries of its
 * own stands in the place of the name:
 *
 *     table('vat', Vat, 'QN_VAT'),
 *     table('core/civility', Civility, 'QNR_CIVILITES', { abbreviation: 'ABREVIATION' }),
 *     table('identity', Identity, IdentityStore),
 */
export function table<N extends TableName>(
  name: N,
  entity: new () => Service<`${N}-entity`>,
  store: string | (new (db: SqlDataManager, template: Service<`${N}-entity`>) => Service<`${N}-store`>),
  columns?: Columns<Service<`${N}-entity`>>,
): readonly ServiceEntry[] {
  const create = (_: unknown, db: SqlDataManager, template: Service<`${N}-entity`>) =>
    typeof store === 'string'
      ? new NamedStore(store, columns, db, template as AbstractEntity)
      : new store(db, template);
  const [entityName, storeName] = [`${String(name)}-entity`, `${String(name)}-store`];
  return [
    { name: entityName, service: () => Promise.resolve({ default: entity }), dependencies: [] },
    {
      name: storeName,
      service: () => Promise.resolve({ default: store }),
      dependencies: ['db', entityName as ServiceName],
      factory: create,
    },
  ];
}

/** The store of a table that needs no more than the common operations. */
class NamedStore<E extends AbstractEntity> extends AbstractSqlStore<E> {
  override readonly _table: string;
  override readonly _map: AbstractSqlStore<E>['_map'];

  constructor(name: string, columns: AbstractSqlStore<E>['_map'] = {}, db: SqlDataManager, template: E) {
    super(db, template);
    this._table = name;
    this._map = columns;
  }
}
