/*
 * Picks one scale of a group in SQL. The choice of the condition is made apart from the query, by
 * what is known of the tenancy.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type DilapidationScale from 'dilapidation/entity/DilapidationScale';

export default class DilapidationScaleStore extends AbstractSqlStore<DilapidationScale> {
  override readonly _table = 'QN_DILAPIDATION_SCALES';

  /** One scale of a group: by the years of occupation where they are known, else by the rank, else the default. */
  async getScale(
    idDilapidation: number,
    occupation?: number | null,
    tenantRank?: number | null,
  ): Promise<DilapidationScale | null> {
    const [condition, ...values] = choice(occupation, tenantRank);
    const [scale] = await this._query(
      `SELECT * FROM QN_DILAPIDATION_SCALES WHERE ID_DILAPIDATION = ? AND ${condition} LIMIT 1`,
      [idDilapidation, ...values],
    );
    return scale ?? null;
  }
}

/**
 * The values follow the order of the placeholders in the condition; the caller binds the group's
 * id before them. An occupation or a rank of 0 counts as unknown here.
 */
function choice(occupation?: number | null, rank?: number | null): [condition: string, ...values: number[]] {
  // The ORDER BY makes LIMIT 1 take the narrowest: for 4 years, with scales up to 3, 6 and 9, it
  // is the one up to 6.
  if (occupation) return [`TYPE = 'O' AND MAX_OCCUPATION >= ? ORDER BY MAX_OCCUPATION`, occupation];
  // Without a highest rank, rank + 1 stands in for it, so the comparison holds: 3 < 4.
  if (rank)
    return [`TYPE = 'T' AND MIN_TENANT_RANK <= ? AND ? < ifnull(MAX_TENANT_RANK, ?)`, rank, rank, rank + 1];
  return [`TYPE = 'D' AND MAX_OCCUPATION = 0 AND MIN_TENANT_RANK = 0 AND MAX_TENANT_RANK = 0`];
}
