import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { anyContains, containing } from 'orvane/db/sql';
import type Component from 'estate/model/entity/Component';

export interface Search {
  readonly keywords?: string | null;
}

/** SQL: the room that is bound can take the component `c`, unless it has it already and can have it only once. */
export const FITS_INTO_ROOM = `NOT (c.SEPARABLE IS 0 AND EXISTS (
  SELECT 1 FROM QN_VISIT_ROOM_COMPONENTS WHERE ID_COMPONENT = c.ID AND ID_VISIT_ROOM = ?))`;

/** For the company that is bound, under a trade (bound twice) or its sub-trades. */
const OFFERED = `SELECT * FROM QN_COMPONENTS c WHERE ACTIVE = 1 AND IF_TYPE = 1 AND ID_SOCIETE = ?
  AND ID_BUILDING_TRADE IN (SELECT ID FROM QN_BUILDING_TRADES WHERE ID_BUILDING_TRADE_PARENT = ? OR ID = ?)`;

export default class ComponentStore extends AbstractSqlStore<Component> {
  override readonly _table = 'QN_COMPONENTS';

  /** What can still be added to a visited room under a trade. */
  listAvailableComponentByBuildingTrade(
    idVisitRoom: number,
    idBuildingTrade: number,
    idCompany: number,
    filters?: Search,
  ): Promise<Component[]> {
    return this._query(
      `${OFFERED} AND ${anyContains('LABEL', 'CODE')} AND ${FITS_INTO_ROOM} ORDER BY LABEL, CODE`,
      [idCompany, idBuildingTrade, idBuildingTrade, ...containing(filters?.keywords), idVisitRoom],
    );
  }

  listComponentsByBuildingTrade(
    idBuildingTrade: number,
    idCompany: number,
    text: string,
  ): Promise<Component[]> {
    return this._query(`${OFFERED} AND ${anyContains('LABEL')} ORDER BY LABEL, CODE`, [
      idCompany,
      idBuildingTrade,
      idBuildingTrade,
      ...containing(text, 1),
    ]);
  }
}
