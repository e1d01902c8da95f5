import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type Room from 'estate/model/entity/Room';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';

// What the popups of the room screen leave out: each answers true for it.

/** A visit has each kind of room once. */
export function roomExcludeFunction(room: Room, home: VisitEstate): boolean {
  return [...(home.get('visitRooms') ?? [])].some((present) => present.get('idRoom') === room.get('id'));
}

/** Main trades alone, and none that the room shows, be it through one of its sub-trades. */
export function buildingTradeExcludeFunction(trade: BuildingTrade, room: VisitRoom): boolean {
  if (trade.get('idBuildingTradeParent')) return true;
  return tradesOf(room).some((present) => present.get('buildingTrade')?.main.get('id') === trade.get('id'));
}

/** Only a component that the catalogue says is not separable comes once in a room; one that says nothing may return. */
export function componentExcludeFunction(component: Component, room: VisitRoom): boolean {
  if (Number.parseInt(String(component.get('separable')), 10) !== 0) return false;
  return tradesOf(room)
    .flatMap((trade) => [...(trade.get('visitRoomComponents') ?? [])])
    .some((present) => present.get('idComponent') === component.get('id'));
}

export function tradesOf(room: VisitRoom) {
  return [...(room.get('visitRoomBuildingTrades') ?? [])];
}
