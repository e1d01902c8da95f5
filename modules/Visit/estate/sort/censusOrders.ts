import sortFactory from 'cache/factory/sortFactory';
import type Localization from 'core/entity/Localization';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Equipment from 'estate/model/entity/Equipment';
import type Estate from 'estate/model/entity/Estate';
import type Room from 'estate/model/entity/Room';
import estateSortFactory from 'estate/sort/estateSortFactory';
import type { Comparator } from 'observer/ObservableList';
import type VisitEquipment from 'visit/estate/entity/VisitEquipment';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';

// What the catalogue doesn't know comes first. Were it equal to all others, those around it would not be sorted.
const rooms = sortFactory<Room>(['order', 'label']);
const trades = sortFactory<BuildingTrade>('label');
const places = sortFactory<Localization>('label');
const equipments = sortFactory<Equipment>('label');

export const byRoom: Comparator<VisitRoom> = (a, b) => rooms(a.get('room'), b.get('room'));
export const byTrade: Comparator<VisitRoomBuildingTrade> = (a, b) =>
  trades(a.get('buildingTrade'), b.get('buildingTrade'));
export const byPlace: Comparator<VisitRoomMeter> = (a, b) =>
  places(a.get('localization'), b.get('localization'));
export const byEquipment: Comparator<VisitEquipment> = (a, b) =>
  equipments(a.get('equipment'), b.get('equipment'));

/** The order of what stands below a node of the estate. */
export function below(estate: Estate | null): Comparator<VisitEstate> {
  const compare = estate ? estateSortFactory(estate) : sortFactory<Estate>('code');
  const hasAddress = (node: VisitEstate) => Number(Boolean(node.get('estate.address')));
  return (a, b) => {
    const known = estate?.get('type') === ESTATE_TYPE.BUILDING ? hasAddress(a) - hasAddress(b) : 0;
    return known || compare(a.get('estate'), b.get('estate'));
  };
}
