import AbstractSqlStore, { type Criteria } from 'orvane/db/AbstractSqlStore';
import type CommentModel from 'invOfFix/model/entity/CommentModel';

export default class CommentModelStore extends AbstractSqlStore<CommentModel> {
  override readonly _table = 'QN_COMMENT_MODELS';

  /** By their text, whatever the case of A to Z. */
  orderedList(criteria?: Criteria<CommentModel>): Promise<CommentModel[]> {
    const { clause, values } = this._generateWhere(criteria);
    return this._query(`SELECT * FROM QN_COMMENT_MODELS${clause} ORDER BY COMMENT COLLATE NOCASE`, values);
  }

  /** Those for the home as a whole. */
  getGeneralCommentModels(): Promise<CommentModel[]> {
    return this.orderedList({ idRoom: null, idBuildingTrade: null, idComponent: null });
  }
}
