/*
 * Maps a room as one visit found it: the judgement attributes shared through `inspected`, then the
 * room's own measures, dates and links. From here the data goes down to building trades and
 * measures, and up to the home. `accept` hands the room to a visitor.
 */
import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type List from 'observer/List';
import type Room from 'estate/model/entity/Room';
import type EstateVisitVisitorInterface from 'visit/estate/visitor/EstateVisitVisitorInterface';
import { inspected } from './inspected';
import type VisitEstate from './VisitEstate';
import type VisitRoomBuildingTrade from './VisitRoomBuildingTrade';
import type VisitRoomMeter from './VisitRoomMeter';

/**
 * `inspected` is spread first, so an attribute declared below under one of its names would replace
 * the shared one.
 */
export default class VisitRoom extends entity(
  {
    ...inspected,
    idVisitEstate: idOf('visitEstate'),
    idRoom: idOf('room'),
    floorArea: number,
    livingArea: number,
    height: number,
    comment: text,
    commissioningDate: text,
    decommissioningDate: text,
    idVisitRoomOrigin: number,
    roomLocation: text,
    room: link<Room>(),
    visitEstate: link<VisitEstate>(),
    /** Of a census. */
    visitEstateParent: link<VisitEstate>(),
    visitRoomBuildingTrades: link<List<VisitRoomBuildingTrade>>(),
    visitRoomMeters: link<List<VisitRoomMeter>>(),
    /** What the room's form says it is used for: "insert" for a new room. */
    modeInsertInput: link<string>(),
  },
  ObservableEntity,
) {
  /**
   * Passes on the room alone; going on to its trades and meters is left to the visitor.
   */
  accept(visitor: EstateVisitVisitorInterface): void {
    visitor.visitVisitRoom(this);
  }
}
