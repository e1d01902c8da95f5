import type { VisitElement } from 'visit/estate/elements';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

/** What stands above an element's observations. A sub-trade goes by the name of its main trade. */
export default function labelOf(element: VisitElement): string {
  if (element instanceof VisitEstate) return 'Observation';
  if (element instanceof VisitRoom) return element.get('room.label') ?? '';
  if (element instanceof VisitRoomComponent) return element.get('component.label') ?? '';
  return element.get('buildingTrade')?.main.get('label') ?? '';
}
