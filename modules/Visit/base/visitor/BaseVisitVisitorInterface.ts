/*
 * Separates what is done with a visit from what is done with a detail.
 */
import type Visit from 'visit/base/entity/Visit';
import type VisitDetail from 'visit/base/entity/VisitDetail';

/**
 * `R` types the visit's result alone; a detail's method hands none back.
 */
export default interface BaseVisitVisitorInterface<R = void> {
  visitVisit(visit: Visit): R;
  visitVisitDetail(detail: VisitDetail): void;
}
