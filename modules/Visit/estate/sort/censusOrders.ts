import sortFactory from 'cache/factory/sortFactory';
import type Estate from 'estate/model/entity/Estate';
import estateSortFactory from 'estate/sort/estateSortFactory';
import type { Comparator } from 'observer/ObservableList';
import type VisitEquipment from 'visit/estate/entity/VisitEquipment';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';

export const byRoom: Comparator<VisitRoom> = sortFactory<VisitRoom>(['room.order', 'room.label']);
export const byTrade: Comparator<VisitRoomBuildingTrade> =
  sortFactory<VisitRoomBuildingTrade>('buildingTrade.label');
export const byPlace: Comparator<VisitRoomMeter> = sortFactory<VisitRoomMeter>('localization.label');
export const byEquipment: Comparator<VisitEquipment> = sortFactory<VisitEquipment>('equipment.label');

/** The order of what stands below a node of the estate. */
export function below(estate: Estate | null): Comparator<VisitEstate> {
  const compare = estate ? estateSortFactory(estate) : sortFactory<Estate>('code');
  return (a, b) => compare(a.get('estate'), b.get('estate'));
}
