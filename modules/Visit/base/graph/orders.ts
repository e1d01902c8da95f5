/*
 * Comparators for the lists and pickers of a visit. Those with a dotted path, and the one for
 * trades, read through links, so rows must be linked before they are sorted.
 */
import type AbstractEntity from 'orvane/db/AbstractEntity';
import sortFactory from 'cache/factory/sortFactory';
import type { Comparator } from 'observer/ObservableList';
import type Room from 'estate/model/entity/Room';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

export const byId = sortFactory<AbstractEntity>('id');
export const byLabel = sortFactory<AbstractEntity>('label');
export const roomOrder = sortFactory<Room>(['order', 'label']);
export const visitRoomOrder = sortFactory<VisitRoom>('room.order');
export const visitComponentOrder = sortFactory<VisitRoomComponent>('component.code');
export const statementOrder = sortFactory<AbstractEntity>(['order', 'id']);

/** A sub-trade that stands in for its main trade stands where that would. */
export const visitTradeOrder: Comparator<VisitRoomBuildingTrade> = (a, b) =>
  byLabel(a.get('buildingTrade')?.main, b.get('buildingTrade')?.main);
