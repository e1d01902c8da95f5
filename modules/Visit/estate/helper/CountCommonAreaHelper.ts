import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import Visit from 'visit/base/entity/Visit';
import { nodesFrom, type Surveyed } from 'visit/estate/census/walk';
import VisitEstate from 'visit/estate/entity/VisitEstate';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'visit/estate/countCommonArea': HelperFunction<CountCommonAreaHelper>;
  }
}

/** A room is a common area wherever it hangs above the houses. A visit has none of its own: ask for its programmes. */
export default class CountCommonAreaHelper extends AbstractHelper {
  override process(surveyed: Surveyed): Record<'nbCommonAreas' | 'nbCommonAreasFinished', number> {
    const places = surveyed instanceof Visit || surveyed instanceof VisitEstate ? [surveyed] : [...surveyed];
    const areas = nodesFrom(places.filter((place) => place instanceof VisitEstate))
      .filter((node) => node.get('estate.type') !== ESTATE_TYPE.MODULE)
      .flatMap((node) => [...(node.get('visitRooms') ?? [])]);
    return {
      nbCommonAreas: areas.length,
      nbCommonAreasFinished: areas.filter((area) => area.get('finished')).length,
    };
  }
}
