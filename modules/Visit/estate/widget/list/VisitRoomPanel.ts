/*
 * Lists rooms with their label and floor area, and emits the room that gets selected. Colour and
 * finished state are handed to the base class through the overrides below.
 */
import formatMeasure from 'core/tool/formatMeasure';
import type List from 'observer/List';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import { coded } from '../survey';
import AbstractRowList from './AbstractRowList';
import { NEUTRAL } from './SurveyHead';

interface VisitRoomPanelEvents {
  'visit-room-selected': [room: VisitRoom];
}

/** The rooms of a house, of which one is selected. */
export default class VisitRoomPanel extends AbstractRowList<VisitRoom, VisitRoomPanelEvents> {
  protected override readonly looks = ['single', 'stacked'] as const;
  protected override readonly none = 'Aucune pièce';
  protected override readonly columns = {
    Pièce: (each: VisitRoom) => coded(each.get('room.code'), each.get('room.label')),
    'Surface réelle :': (each: VisitRoom) => formatMeasure(each.get('floorArea'), 'm²'),
  };

  set visitRoomPanel(rooms: List<VisitRoom> | readonly VisitRoom[]) {
    this.show(rooms);
  }

  /**
   * Selects through the same inherited method for any room, and returns the panel so that calls
   * can be chained.
   */
  setSelected(room: VisitRoom): this {
    this.touch(room);
    return this;
  }

  protected override selected(room: VisitRoom): void {
    this.emit('visit-room-selected', room);
  }

  protected override colorOf(room: VisitRoom): string {
    // An empty colour counts as none, so it gives the neutral one as well.
    return room.get('room.color1') || NEUTRAL;
  }

  protected override isFinished(room: VisitRoom): boolean {
    // Read as a truthy value: 1 means finished, while 0, null and undefined do not.
    return Boolean(room.get('finished'));
  }
}
