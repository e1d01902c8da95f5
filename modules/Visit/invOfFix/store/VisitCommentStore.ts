import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type { VisitChildElement } from 'visit/estate/elements';
import { onAny, onElements } from 'visit/estate/store/withinHome';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';

export default class VisitCommentStore extends AbstractSqlStore<VisitComment> {
  override readonly _table = 'QN_VISIT_COMMENTS';

  /** Those on rooms, building trades and components; not those on the home as a whole. */
  listByIdVisitEstate(idVisitEstate: number | null): Promise<VisitComment[]> {
    return this._query(...onElements(this._table, 'visitEstate', idVisitEstate));
  }

  listOn(elements: readonly VisitChildElement[]): Promise<VisitComment[]> {
    return this._query(...onAny(this._table, elements));
  }
}
