import { entity, idOf, link } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type List from 'observer/List';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type EstateVisitVisitorInterface from 'visit/estate/visitor/EstateVisitVisitorInterface';
import { inspected } from './inspected';
import type VisitRoom from './VisitRoom';
import type VisitRoomComponent from './VisitRoomComponent';

/** Named apart: the compiler can't check a list of a class inside that class's own base. */
type SubTrades = List<VisitRoomBuildingTrade>;

export default class VisitRoomBuildingTrade extends entity(
  {
    ...inspected,
    idVisitRoom: idOf('visitRoom'),
    idBuildingTrade: idOf('buildingTrade'),
    visitRoom: link<VisitRoom>(),
    buildingTrade: link<BuildingTrade>(),
    visitRoomComponents: link<List<VisitRoomComponent>>(),
    /** The sub-trades of the same room that are folded under this one, and the one that this is folded under. */
    visitRoomBuildingTradeChildren: link<SubTrades>(),
    visitRoomBuildingTradeParent: link<VisitRoomBuildingTrade>(),
  },
  ObservableEntity,
) {
  accept(visitor: EstateVisitVisitorInterface): void {
    visitor.visitVisitRoomBuildingTrade(this);
  }
}
