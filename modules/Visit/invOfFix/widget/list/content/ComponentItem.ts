/*
 * Writes what a component is into its line: quantity with unit, label, code and, if the list shows
 * it, the place. `ElementItem` clones the template, wires the buttons and calls `describe` at each
 * drawing, before it copies the label into the aria-label.
 */
import formatMeasure from 'core/tool/formatMeasure';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import template from '../template/VisitRoomComponentItemNew.html?raw';
import { COMPONENT_ACTIONS } from './actions';
import ElementItem, { type ContentList } from './ElementItem';

type Nodes = Record<
  'quantity' | 'code' | 'componentLocalizationContainer' | 'visitRoomComponentLocalization',
  HTMLElement
>;

export default class ComponentItem extends ElementItem<VisitRoomComponent, Nodes> {
  constructor(list: ContentList, component: VisitRoomComponent) {
    super(list, component, template, COMPONENT_ACTIONS);
    // An attribute of this kind is what the list's `reveal` searches for.
    this.node.setAttribute('data-ov-idVisitRoomComponent', String(component.get('id')));
  }

  protected override describe(): void {
    const { attachPoint: nodes, element } = this;
    const code = element.get('component.code');
    // Read at each drawing; null empties the text and hides its container below.
    const place = this.list.componentLocalizationShowed ? element.get('localization.code') : null;
    nodes.quantity.textContent = formatMeasure(
      element.get('quantity'),
      element.get('component.measurementUnit.code'),
    );
    nodes.label.textContent = element.get('component.label');
    nodes.code.textContent = code ? `[${code}]` : '';
    nodes.visitRoomComponentLocalization.textContent = place;
    nodes.componentLocalizationContainer.classList.toggle('ov-hidden', !place);
  }
}
