/*
 * Counts entries in the lists of an inspected home or of a single room, as a view helper. A home
 * is first reduced to its rooms, so components and meters are counted the same way for both. A
 * list that hasn't been set counts as 0.
 */
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    countHouseElements: HelperFunction<CountHousesElementsHelper>;
  }
}

export type CountedKind = 'rooms' | 'equipments' | 'components' | 'meters';

/** What has been counted in a house, or in one room. */
export default class CountHousesElementsHelper extends AbstractHelper {
  override process(kind: CountedKind, element: VisitEstate | VisitRoom): number {
    const house = element instanceof VisitEstate ? element : null;
    // Takes the rooms of this home itself, not those of the homes below it in `visitEstates`.
    const rooms = element instanceof VisitEstate ? [...(element.get('visitRooms') ?? [])] : [element];
    // Rooms and equipment are counted for a home; a single room gives 0 for both.
    if (kind === 'rooms') return house ? rooms.length : 0;
    if (kind === 'equipments') return house?.get('visitEquipments')?.length ?? 0;
    if (kind === 'components') return sum(rooms.map((room) => this.countVisitRoomComponents(room)));
    return kind === 'meters' ? sum(rooms.map((room) => this.countVisitRoomMeters(room))) : 0;
  }

  countVisitRoomMeters(room: VisitRoom): number {
    return room.get('visitRoomMeters')?.length ?? 0;
  }

  /**
   * Counts entries, not their `quantity`: two trades with 2 and 3 components give 5, whatever
   * amounts these hold. Trades folded under another one aren't looked for among its children.
   */
  countVisitRoomComponents(room: VisitRoom): number {
    const trades = [...(room.get('visitRoomBuildingTrades') ?? [])];
    return sum(trades.map((trade) => trade.get('visitRoomComponents')?.length ?? 0));
  }
}

function sum(counts: readonly number[]): number {
  return counts.reduce((total, count) => total + count, 0);
}
