/*
 * Finds the band of a scale that an age falls into, with one SQL query. Bands are kept in years
 * and ages come in days, so the query multiplies the years by DAYS_A_YEAR before it compares.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { DAYS_A_YEAR } from 'dilapidation/const/wear';
import type DilapidationScaleLine from 'dilapidation/entity/DilapidationScaleLine';

export default class DilapidationScaleLineStore extends AbstractSqlStore<DilapidationScaleLine> {
  override readonly _table = 'QN_DILAPIDATION_SCALE_LINES';

  /** The first band of the scale that holds an age, given in days. */
  async getLine(idDilapidationScale: number | null, age: number): Promise<DilapidationScaleLine | null> {
    // A band holds its start but not its end: with bands 0 to 5 and 5 to 10, an age of exactly 5 *
    // DAYS_A_YEAR falls into the second. An END_YEAR of 0 or null leaves the band open.
    const [line] = await this._query(
      `SELECT * FROM QN_DILAPIDATION_SCALE_LINES WHERE ID_DILAPIDATION_SCALE = ?
       AND START_YEAR * ${DAYS_A_YEAR} <= ? AND (ifnull(END_YEAR, 0) = 0 OR ? < END_YEAR * ${DAYS_A_YEAR}) LIMIT 1`,
      [idDilapidationScale, age, age],
    );
    return line ?? null;
  }
}
