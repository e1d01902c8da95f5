/*
 * Lists measures in two columns, the place and the quantity with its unit, and passes on the one
 * that is opened.
 */
import formatMeasure from 'core/tool/formatMeasure';
import type List from 'observer/List';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import AbstractRowList from './AbstractRowList';

interface VisitRoomMeterRowsEvents {
  opened: [meter: VisitRoomMeter];
}

/** The measures taken in a room. */
export default class VisitRoomMeterRows extends AbstractRowList<VisitRoomMeter, VisitRoomMeterRowsEvents> {
  protected override readonly looks = ['openable'] as const;
  protected override readonly none = 'Aucun métré';
  protected override readonly columns = {
    Localisation: (each: VisitRoomMeter) => each.get('localization.label'),
    // The unit is read from each measure, so one list can mix m² and m.
    Quantité: (each: VisitRoomMeter) => formatMeasure(each.get('quantity'), each.get('measurementUnit.code')),
  };

  /**
   * Takes an observed list or a plain array, such as the empty one VisitRoomDetails gives for a
   * room without measures.
   */
  set meters(meters: List<VisitRoomMeter> | readonly VisitRoomMeter[]) {
    this.keep(meters);
  }

  /** The owner asks for the selection when it needs it. */
  protected override selected(): void {}

  protected override opened(meter: VisitRoomMeter): void {
    this.emit('opened', meter);
  }
}
