import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Localization from 'core/entity/Localization';
import type Component from 'estate/model/entity/Component';
import type EstateRoomComponent from 'estate/model/entity/EstateRoomComponent';
import type EstateVisitVisitorInterface from 'visit/estate/visitor/EstateVisitVisitorInterface';
import { inspected } from './inspected';
import type VisitRoom from './VisitRoom';
import type VisitRoomBuildingTrade from './VisitRoomBuildingTrade';

/** Its row hangs on the room: the trade under which it is shown follows from the catalogue. */
export default class VisitRoomComponent extends entity(
  {
    ...inspected,
    idVisitRoom: idOf('visitRoom'),
    idComponent: idOf('component'),
    idLocalization: idOf('localization'),
    idEstateRoomComponent: idOf('estateRoomComponent'),
    quantity: number,
    commissioningDate: text,
    decommissioningDate: text,
    /** The same in every visit that inspects this very component. */
    referenceEstateComponent: text,
    visitRoom: link<VisitRoom>(),
    component: link<Component>(),
    localization: link<Localization>(),
    estateRoomComponent: link<EstateRoomComponent>(),
    visitRoomBuildingTrade: link<VisitRoomBuildingTrade>(),
  },
  ObservableEntity,
) {
  accept(visitor: EstateVisitVisitorInterface): void {
    visitor.visitVisitRoomComponent(this);
  }
}
