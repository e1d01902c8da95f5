/*
 * Adds up one kind of area, the floor area unless told otherwise, over a house's rooms.
 */
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import type VisitEstate from 'visit/estate/entity/VisitEstate';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'visit/estate/house-area': HelperFunction<HouseAreaHelper>;
  }
}

const AREAS = { FLOOR_AREA: 'floorArea', LIVING_AREA: 'livingArea' } as const;

/** The areas of a house's rooms together. */
export default class HouseAreaHelper extends AbstractHelper {
  override process(house: VisitEstate, area: (typeof AREAS)[keyof typeof AREAS] = AREAS.FLOOR_AREA): number {
    // Summing whole hundredths avoids binary fractions: 0.1 and 0.2 become 10 and 20, which give
    // 0.3. A room without a value counts as 0.
    const hundredths = [...(house.get('visitRooms') ?? [])].map((room) =>
      Math.round((room.get(area) ?? 0) * 100),
    );
    return hundredths.reduce((total, each) => total + each, 0) / 100;
  }

  override constants(): typeof AREAS {
    return AREAS;
  }
}
