import { registerCache } from 'orvane/base/caches';
import { levelOf, type Observed, type VisitElement } from 'visit/estate/elements';
import type Photo from 'visit/invOfFix/entity/Photo';

/** What the popup opens with in the place of what is stored. */
export interface Draft {
  readonly text?: string | null;
  readonly picture?: Photo | null;
}

/** Of the elements whose observation was being written when the screen was left. An import gives them other numbers. */
const drafts = new Map<string, Draft>();
registerCache(drafts, (kept) => kept.clear());

export function keepDraft(element: VisitElement, draft: Draft): void {
  drafts.set(keyOf(element), { ...drafts.get(keyOf(element)), ...draft });
}

/** It is given once. */
export function takeDraft(element: VisitElement): Draft | undefined {
  const draft = drafts.get(keyOf(element));
  drafts.delete(keyOf(element));
  return draft;
}

function keyOf(element: VisitElement): string {
  const observed: Observed = element;
  return `${levelOf(element).link}${observed.get('id')}`;
}
