/*
 * Shows a component of a room: its label, its quantity, where it lies and its two dates. It
 * redraws through the base card whenever the component is updated.
 */
import formatMeasure from 'core/tool/formatMeasure';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import AbstractElementDetail, { EVENTS, TITLE_COLOR } from './AbstractElementDetail';

/** Its colour is its owner's choice. */
export default class VisitRoomComponentDetailLite extends AbstractElementDetail<VisitRoomComponent> {
  protected override readonly events = EVENTS;

  protected override _initDefault(): void {
    this.color = TITLE_COLOR;
  }

  set visitRoomComponent(component: VisitRoomComponent) {
    this.show(component);
  }

  /**
   * Sets no colour, so that the owner's choice outlasts each redraw.
   */
  protected override draw(component: VisitRoomComponent): void {
    this.title = component.get('component.label');
    // A quantity of 4 with the unit code ml reads "(4 ml)", as the subtitle setter adds the
    // brackets.
    this.subtitle = formatMeasure(component.get('quantity'), component.get('component.measurementUnit.code'));
    this.localization = component.get('localization.label');
    this.commissioningDate = component.get('commissioningDate');
    this.decommissioningDate = component.get('decommissioningDate');
  }
}
