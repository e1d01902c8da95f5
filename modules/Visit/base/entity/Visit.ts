import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type List from 'observer/List';
import type Estate from 'estate/model/entity/Estate';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import type BaseVisitVisitorInterface from 'visit/base/visitor/BaseVisitVisitorInterface';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitIE from 'visit/estate/entity/VisitIE';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type VisitDetail from './VisitDetail';
import type VisitStatus from './VisitStatus';
import type VisitType from './VisitType';

/** An appointment that the office has planned. The device changes nothing of it but its status. */
export default class Visit extends entity(
  {
    id: number,
    /** A code of `VISIT_TYPE`. */
    type: text,
    idCoworker: number,
    idEstate: idOf('estate'),
    /** A code of `VISIT_STATUS`. */
    status: text,
    visitDate: text,
    /** "HH:mm", with or without seconds. */
    visitTime: text,
    /** The number under which the report is known. */
    label: text,
    comment: text,
    order: number,
    reference: text,
    idStatus: idOf('visitStatus'),
    idType: idOf('visitType'),
    detail: link<VisitDetail>(),
    visitIF: link<VisitIF>(),
    visitEstate: link<VisitEstate>(),
    /** The visit from which a transfer takes over into this one, and the first that takes over from this one. */
    previousVisit: link<Visit>(),
    nextVisit: link<Visit>(),
    /** Of a census. */
    visitEstates: link<List<VisitEstate>>(),
    visitIE: link<VisitIE>(),
    visitStatus: link<VisitStatus>(),
    visitType: link<VisitType>(),
    estate: link<Estate>(),
  },
  ObservableEntity,
) {
  /** Validated or cancelled: nothing in it changes until it is taken up again. */
  get isClosed(): boolean {
    const status = this.get('status');
    return status === VISIT_STATUS.VALIDATED || status === VISIT_STATUS.CANCELLED;
  }

  accept<R>(visitor: BaseVisitVisitorInterface<R>): R {
    return visitor.visitVisit(this);
  }
}
