import { isChildElement, kindOf, type VisitElement } from 'visit/estate/elements';

/** What stands above an element's observations. */
export default function labelOf(element: VisitElement): string {
  return isChildElement(element) ? kindOf(element).label : 'Observation';
}
