import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { among } from 'orvane/db/condition';
import Index, { type Id } from 'orvane/db/Index';
import type { EstateType } from 'estate/const/ESTATE_TYPE';
import type Estate from 'estate/model/entity/Estate';
import { ancestorId, LEVELS_UP } from './ancestors';

export default class EstateStore extends AbstractSqlStore<Estate> {
  override readonly _table = 'QN_PATRIMOINES';
  override readonly _map = {
    phoneNumber: 'TELEPHONE',
    faxNumber: 'TELEPHONE_FAX',
    commissioningDate: 'DATEMES',
    decommissioningDate: 'DATEMHS',
  };

  /** With its id, code, label, parent and address alone. */
  async getProgramByHousing(idHousing: Id): Promise<Estate | null> {
    const [program] = await this._query(
      `SELECT ID, CODE, LIBELLE, PARENT_ID, ADRESSE FROM QN_PATRIMOINES WHERE ID = ${ancestorId(LEVELS_UP.program)}`,
      [idHousing ?? null],
    );
    return program ?? null;
  }

  /** The nearest node of a level, from this one up; the top of the tree when there is none. Null where a parent is missing. */
  async getEstate(estate: Estate | null | undefined, type: EstateType): Promise<Estate | null> {
    if (!estate) return null;
    if (estate.endsClimbTo(type)) return estate;
    return (await this.listAncestors(estate)).find((node) => node.endsClimbTo(type)) ?? null;
  }

  /** From the parent up, as far as the rows go. */
  async listAncestors(estate: Estate): Promise<Estate[]> {
    const nodes = await this.findWithAncestors([estate.get('parentId')]);
    const ancestors = new Set<Estate>();
    let node = nodes.get(estate.get('parentId'));
    for (; node && !ancestors.has(node); node = nodes.get(node.get('parentId'))) ancestors.add(node);
    return [...ancestors];
  }

  /** These nodes and all that stand above them, in one question. */
  async findWithAncestors(ids: Iterable<Id>): Promise<Index<Estate>> {
    if (!this._dataManager.getTableInfo().tableExists(this._table)) return new Index<Estate>([]);
    const { clause, values } = this._generateWhere({ id: among(ids) });
    const nodes = await this._query(
      `WITH RECURSIVE chain (ID) AS (
         SELECT ID FROM QN_PATRIMOINES${clause}
         UNION SELECT node.PARENT_ID FROM QN_PATRIMOINES node JOIN chain ON node.ID = chain.ID
       ) SELECT * FROM QN_PATRIMOINES WHERE ID IN chain`,
      values,
    );
    return new Index(nodes);
  }
}
