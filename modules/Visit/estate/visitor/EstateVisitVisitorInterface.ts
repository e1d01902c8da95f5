/*
 * Sets the contract for code that handles the records of a surveyed home by kind, with a separate
 * method for each kind. The methods return nothing, so an implementation has to keep what it
 * gathers in its own state.
 */
import type VisitEquipment from 'visit/estate/entity/VisitEquipment';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';

export default interface EstateVisitVisitorInterface {
  visitVisitEquipment(equipment: VisitEquipment): void;
  visitVisitEstate(estate: VisitEstate): void;
  visitVisitRoom(room: VisitRoom): void;
  visitVisitRoomBuildingTrade(trade: VisitRoomBuildingTrade): void;
  visitVisitRoomComponent(component: VisitRoomComponent): void;
  visitVisitRoomMeter(measure: VisitRoomMeter): void;
}
