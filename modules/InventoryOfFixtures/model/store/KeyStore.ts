/*
 * Queries the kinds of key that have both a label and a code, either all of them or those that can
 * still be added to a visit.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { anyContains, containing } from 'orvane/db/sql';
import type Key from 'invOfFix/model/entity/Key';

/**
 * It ends inside its WHERE, so conditions are added with AND. The alias k lets the subquery below
 * refer to the outer row.
 */
const NAMED_KEYS = `SELECT * FROM QN_KEYS k WHERE LABEL <> '' AND CODE <> ''`;

export default class KeyStore extends AbstractSqlStore<Key> {
  override readonly _table = 'QN_KEYS';

  /** The kinds of key that the visit does not count yet. */
  listAvailableKeys(keywords: string | null | undefined, idVisitEstate: number): Promise<Key[]> {
    // The keyword values come first because their placeholders precede that of the visit.
    return this._query(
      `${NAMED_KEYS} AND ${anyContains('LABEL', 'CODE')}
       AND NOT EXISTS (SELECT 1 FROM QN_VISIT_KEYS WHERE ID_KEY = k.ID AND ID_VISIT_ESTATE = ?)
       ORDER BY LABEL, CODE`,
      [...containing(keywords), idVisitEstate],
    );
  }

  orderedList(): Promise<Key[]> {
    return this._query(`${NAMED_KEYS} ORDER BY LABEL, CODE`);
  }
}
