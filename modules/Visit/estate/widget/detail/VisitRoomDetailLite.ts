/*
 * Shows a room in the colour of its kind, with its areas and its commissioning date.
 */
import formatMeasure from 'core/tool/formatMeasure';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import AbstractElementDetail, { EVENTS } from './AbstractElementDetail';

export default class VisitRoomDetailLite extends AbstractElementDetail<VisitRoom> {
  protected override readonly events = EVENTS;

  set visitRoom(room: VisitRoom) {
    this.show(room);
  }

  protected override draw(room: VisitRoom): void {
    this.title = room.get('room.label');
    this.color = room.get('room.color1');
    // The area goes on unchanged when null, so its row stays empty instead of reading zero as on
    // VisitChildElementLite.
    this.subtitle = formatMeasure(room.get('floorArea'), 'm²');
    this.floorArea = room.get('floorArea');
    this.livingArea = room.get('livingArea');
    this.commissioningDate = room.get('commissioningDate');
  }
}
