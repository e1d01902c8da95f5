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
  override process(subject: Visit | VisitChildElement): boolean;
  override process(subject: VisitIF): FinishedSections;
  override process(subject: unknown): boolean | FinishedSections | null;
  override process(subject: unknown): boolean | FinishedSections | null {
    if (subject instanceof Visit) return subject.isClosed;
    if (isChildElement(subject)) return isLocked(subject);
    if (!(subject instanceof VisitIF)) return null;
    return {
      keys: Boolean(subject.get('keysFinished')),
      meters: Boolean(subject.get('metersFinished')),
      works: Boolean(subject.get('worksFinished')),
    };
  }
}

/** What is not linked above an element locks nothing. */
export function isLocked(element: VisitChildElement): boolean {
  const trade = element instanceof VisitRoomComponent ? element.get('visitRoomBuildingTrade') : null;
  const wayUp: (Inspected | null)[] = [element, trade, roomOf(trade ?? element)];
  return wayUp.some((each) => each?.get('finished')) || (visitOf(trade ?? element)?.isClosed ?? false);
}
