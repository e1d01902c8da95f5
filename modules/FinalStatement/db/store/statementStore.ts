import type AbstractEntity from 'orvane/db/AbstractEntity';
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import { quote } from 'orvane/db/sql';

/** The three tables of a final statement are read alike. */
export abstract class StatementStore<E extends AbstractEntity> extends AbstractSqlStore<E> {
  override readonly _map = { idVisitIF: 'ID_VISIT_IF' } as AbstractSqlStore<E>['_map'];

  /** An office that draws up no statements sends no such tables. */
  get hasTable(): boolean {
    return this._dataManager.getTableInfo().tableExists(this._table);
  }

  listByIdVisitIF(idVisitIF: number | null): Promise<E[]> {
    return this._query(`SELECT * FROM ${quote(this._table)} WHERE ID_VISIT_IF = ? ORDER BY \`ORDER\``, [
      idVisitIF,
    ]);
  }
}

export function statementStore<E extends AbstractEntity>(
  name: string,
): new (db: SqlDataManager, template: E) => StatementStore<E> {
  return class extends StatementStore<E> {
    override readonly _table = name;
  };
}
