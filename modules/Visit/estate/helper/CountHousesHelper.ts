/*
 * Counts the houses among the nodes of a survey, and those of them that are finished, for views
 * that call `countHouses`.
 */
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import { nodesFrom, type Surveyed } from 'visit/estate/census/walk';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    countHouses: HelperFunction<CountHousesHelper>;
  }
}

export default class CountHousesHelper extends AbstractHelper {
  override process(surveyed: Surveyed): Record<'nbHouses' | 'nbHousesFinished', number> {
    // The type is read from the estate behind each node, so nodes of other types never reach
    // either count.
    const houses = nodesFrom(surveyed).filter((node) => node.get('estate.type') === ESTATE_TYPE.MODULE);
    return {
      nbHouses: houses.length,
      nbHousesFinished: houses.filter((house) => house.get('finished')).length,
    };
  }
}
