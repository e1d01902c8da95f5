/*
 * Maps one measured amount with its unit, its localization and the room it belongs to. Unlike
 * rooms, trades and components it doesn't take in `inspected`, so it carries no general state and
 * no finished flag.
 */
import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Localization from 'core/entity/Localization';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import type EstateVisitVisitorInterface from 'visit/estate/visitor/EstateVisitVisitorInterface';
import type VisitRoom from './VisitRoom';

/** A measure taken in a room: so many square metres of wall. */
export default class VisitRoomMeter extends entity(
  {
    id: number,
    idVisitRoom: idOf('visitRoom'),
    idLocalization: idOf('localization'),
    idMeasurementUnit: idOf('measurementUnit'),
    quantity: number,
    reference: text,
    visitRoom: link<VisitRoom>(),
    localization: link<Localization>(),
    measurementUnit: link<MeasurementUnit>(),
  },
  ObservableEntity,
) {
  /**
   * The visitor gets the measure, not its room.
   */
  accept(visitor: EstateVisitVisitorInterface): void {
    visitor.visitVisitRoomMeter(this);
  }
}
