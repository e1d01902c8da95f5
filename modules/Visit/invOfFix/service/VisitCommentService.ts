import { among } from 'orvane/db/condition';
import List from 'observer/List';
import type VisitFileService from 'visit/base/service/VisitFileService';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';
import { levelOf, type Level, type Observed, type VisitElement } from 'visit/estate/elements';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitCommentStore from 'visit/invOfFix/store/VisitCommentStore';

/** An element has at most one observation of this visit, and may carry that of the visit before. */
export default class VisitCommentService {
  readonly COMMENT_TYPE = VisitCommentTypes;
  readonly #store: VisitCommentStore;
  readonly #files: VisitFileService;

  constructor(store: VisitCommentStore, files: VisitFileService) {
    this.#store = store;
    this.#files = files;
  }

  /**
   * A new observation on the element, not yet saved. By its link it finds back to the element also when the graph has
   * been cleared under the screen: the inspector would not see it there, and write it again.
   */
  prepareVisitComment(element: VisitElement): VisitComment {
    const [observed, { id, link }]: [Observed, Level] = [element, levelOf(element)];
    return this.#store
      .create()
      .fromArray({ [id]: observed.get('id'), [link]: element, type: VisitCommentTypes.NEW });
  }

  getVisitCommentByType(
    comments: Iterable<VisitComment> | null | undefined,
    type: string,
  ): VisitComment | null {
    return [...(comments ?? [])].find((comment) => comment.get('type') === type) ?? null;
  }

  findTypeNewVisitComment(comments: Iterable<VisitComment> | null | undefined): VisitComment | null {
    return this.getVisitCommentByType(comments, VisitCommentTypes.NEW);
  }

  /** Links the observation's photo. */
  async getVisitCommentInfos(comment: VisitComment): Promise<VisitComment> {
    await this.#files.linkPhotos([comment]);
    return comment;
  }

  /** The stored observations of an element, and a new one to write into when none is of this visit. */
  async listVisitComments(element: VisitElement): Promise<VisitComment[]> {
    const observed: Observed = element;
    const comments = await this.#store.list({ [levelOf(element).id]: among([observed.get('id')]) });
    return this.findTypeNewVisitComment(comments)
      ? comments
      : [...comments, this.prepareVisitComment(element)];
  }

  /** The element's own list, filled first when it is empty. */
  async getVisitCommentsByVisitElement(element: VisitElement): Promise<List<VisitComment>> {
    const observed: Observed = element;
    const comments = observed.get('visitComments') ?? new List<VisitComment>();
    observed.set('visitComments', comments);
    const stored = comments.length ? [] : await this.listVisitComments(element);
    if (!comments.length) comments.push(...stored);
    return comments;
  }
}
