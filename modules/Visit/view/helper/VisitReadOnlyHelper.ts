import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import Visit from 'visit/base/entity/Visit';
import {
  isChildElement,
  roomOf,
  visitOf,
  type Inspected,
  type VisitChildElement,
} from 'visit/estate/elements';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import VisitIF from 'visit/invOfFix/entity/VisitIF';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'visit-read-only': HelperFunction<VisitReadOnlyHelper>;
  }
}

export type FinishedSections = Readonly<Record<'keys' | 'meters' | 'works', boolean>>;

/** Tells what may no longer be changed: a closed visit, a finished section, a finished element and all below it. */
export default class VisitReadOnlyHelper extends AbstractHelper {
  override process(subject: Visit | VisitChildElement, finishedLocks?: boolean): boolean;
  override process(subject: VisitIF): FinishedSections;
  override process(subject: unknown, finishedLocks?: boolean): boolean | FinishedSections | null;
  override process(subject: unknown, finishedLocks?: boolean): boolean | FinishedSections | null {
    if (subject instanceof Visit) return subject.isClosed;
    if (isChildElement(subject)) return isLocked(subject, finishedLocks);
    if (!(subject instanceof VisitIF)) return null;
    return {
      keys: Boolean(subject.get('keysFinished')),
      meters: Boolean(subject.get('metersFinished')),
      works: Boolean(subject.get('worksFinished')),
    };
  }
}

/** A closed visit locks all of it. What is finished locks itself and all below it, unless the company lets it be changed. */
export function isLocked(element: VisitChildElement, finishedLocks = true): boolean {
  return lockOf(element, finishedLocks) !== undefined;
}

/** What has to give way first: the closed visit, or the uppermost of what is finished. What is not linked locks nothing. */
export function lockOf(
  element: VisitChildElement,
  finishedLocks = true,
): Visit | VisitChildElement | undefined {
  const trade = element instanceof VisitRoomComponent ? element.get('visitRoomBuildingTrade') : null;
  const visit = visitOf(trade ?? element);
  if (visit?.isClosed) return visit;
  const wayDown = finishedLocks ? [roomOf(trade ?? element), trade, element] : [];
  return wayDown.find((each: Inspected | null) => each?.get('finished')) ?? undefined;
}
