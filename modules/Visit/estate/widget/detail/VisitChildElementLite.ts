/*
 * Shows a room, a component or a building trade on the same card, which may pass from one kind to
 * another during its life. The title comes from kindOf; draw then picks the other facts by the
 * class of the element, and a trade gets none.
 */
import formatMeasure from 'core/tool/formatMeasure';
import { kindOf, type VisitChildElement } from 'visit/estate/elements';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import AbstractElementDetail, { TITLE_COLOR } from './AbstractElementDetail';

/**
 * In the order that the base class unpacks: photo, new observation, old observation.
 */
const EVENTS = ['photo-click', 'newVisitComment-click', 'oldVisitComment-click'] as const;

/** An element of any of the three kinds, with the facts that its kind has. */
export default class VisitChildElementLite extends AbstractElementDetail<
  VisitChildElement,
  (typeof EVENTS)[number]
> {
  protected override readonly events = EVENTS;

  protected override init(): void {
    super.init();
    this.domNode.classList.add('on-one-line');
  }

  set visitChildElement(element: VisitChildElement) {
    this.show(element);
  }

  protected override draw(element: VisitChildElement): void {
    this.title = kindOf(element).label;
    // Set before the kinds part, so that a card that showed a room doesn't keep that room's colour
    // for its next element.
    this.color = TITLE_COLOR;
    if (element instanceof VisitRoom) {
      this.color = element.get('room.color1');
      // An unknown area counts as zero here, so a room with a null floorArea reads "0 m²" both in
      // its row and in the subtitle.
      this.floorArea = element.get('floorArea') ?? 0;
      this.subtitle = formatMeasure(element.get('floorArea') ?? 0, 'm²');
      this.livingArea = element.get('livingArea') ?? 0;
    } else if (element instanceof VisitRoomComponent) {
      this.localization = element.get('localization.label');
      this.subtitle = formatMeasure(element.get('quantity'), element.get('component.measurementUnit.code'));
    } else return;
    // Reached by rooms and components only, as a trade has returned above.
    this.commissioningDate = element.get('commissioningDate');
    this.decommissioningDate = element.get('decommissioningDate');
  }
}
