import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';

/** The home, or an element of it. */
export interface Commented {
  get(name: 'visitComments'): Iterable<VisitComment> | null;
}

/** Those of this visit: what was carried over from the one before is in no document. */
export function newObservationsOf(element: Commented): VisitComment[] {
  return [...(element.get('visitComments') ?? [])].filter(
    (comment) => comment.get('type') === VisitCommentTypes.NEW,
  );
}
