import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import { leadingNumber } from 'estate/tools/floor';
import type VisitEstate from 'visit/estate/entity/VisitEstate';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'visit/estate/floor-attr': HelperFunction<FloorAttrHelper>;
  }
}

/** What stands raised behind a floor's number. */
export default class FloorAttrHelper extends AbstractHelper {
  override process(floor: VisitEstate): FloorSuffix {
    return floorSuffix(floorNumber(floor));
  }
}

export type FloorSuffix = 'ème' | 'er' | 'rdc' | 'ss';

export function floorSuffix(number: number): FloorSuffix {
  if (number > 1) return 'ème';
  if (number === 1) return 'er';
  return number === 0 ? 'rdc' : 'ss';
}

/** By its label, "3", or else by its code. What has no number is the ground floor. */
export function floorNumber(floor: VisitEstate | null | undefined): number {
  const numbers = [floor?.get('estate.libelle'), floor?.get('estate.code')].map(leadingNumber);
  return numbers.find((number) => !Number.isNaN(number)) ?? 0;
}
