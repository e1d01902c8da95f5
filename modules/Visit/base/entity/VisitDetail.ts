import { entity, idOf, link } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type BaseVisitVisitorInterface from 'visit/base/visitor/BaseVisitVisitorInterface';
import type Visit from './Visit';

/** The base of what a kind of visit adds to it, under the visit's own id. */
export default class VisitDetail extends entity(
  { id: idOf('visit'), visit: link<Visit>() },
  ObservableEntity,
) {
  accept(visitor: BaseVisitVisitorInterface<unknown>): void {
    visitor.visitVisitDetail(this);
  }
}
