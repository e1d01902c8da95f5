import type Component from 'estate/model/entity/Component';
import type Estate from 'estate/model/entity/Estate';
import type Room from 'estate/model/entity/Room';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

export type Placed = VisitRoomComponent | VisitRoom | VisitEstate;

/** From the top of the estate tree down to the element's own kind. */
export function placeOf(element: Placed | null): (Estate | Room | Component)[] {
  if (!element) return [];
  if (element instanceof VisitEstate) return ancestry(element);
  const [above, kind] =
    element instanceof VisitRoom
      ? [element.get('visitEstateParent'), element.get('room')]
      : [element.get('visitRoom'), element.get('component')];
  return kind ? [...placeOf(above), kind] : placeOf(above);
}

/** The census knows its own way up as far as it reaches; the estate's leads on. */
function ancestry(visitEstate: VisitEstate): Estate[] {
  const [estate, above] = [visitEstate.get('estate'), visitEstate.get('visitEstateParent')];
  const path = above ? ancestry(above) : estatesAbove(estate);
  return estate ? [...path, estate] : path;
}

function estatesAbove(estate: Estate | null): Estate[] {
  const parent = estate?.get('parentEstate');
  return parent ? [...estatesAbove(parent), parent] : [];
}
