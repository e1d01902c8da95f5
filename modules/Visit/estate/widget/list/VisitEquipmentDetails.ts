/*
 * Shows one piece of equipment as a card whose head has buttons to edit and delete it. The linker
 * is handed the equipment itself instead of a list, and fill both wires the buttons and hands the
 * texts to SurveyHead. The two events carry the equipment the card was filled with.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Item } from 'observer/Linker';
import LinkerAware from 'observer/LinkerAware';
import type VisitEquipment from 'visit/estate/entity/VisitEquipment';
import { bracketed } from '../survey';
import SurveyHead from './SurveyHead';

interface VisitEquipmentDetailsEvents {
  'visit-equipment-edit': [equipment: VisitEquipment];
  'visit-equipment-delete': [equipment: VisitEquipment];
}

/** The card of one piece of equipment. */
export default class VisitEquipmentDetails extends AbstractWidget<VisitEquipmentDetailsEvents> {
  override templateString = '<div></div>';
  override widgets = { SurveyHead };
  readonly #linkers = LinkerAware.of<VisitEquipmentDetailsEvents>(this);

  setVisitEquipments(equipment: VisitEquipment): this {
    this.#linkers.addLinker<VisitEquipment, { m_head: SurveyHead }>(
      equipment,
      this.domNode,
      fill,
      '<article class="ov-card"><div data-ov-type="SurveyHead" data-ov-node="m_head"></div></article>',
    );
    return this;
  }
}

function fill(
  equipment: VisitEquipment,
  card: Item<{ m_head: SurveyHead }, VisitEquipmentDetailsEvents>,
): void {
  // SurveyHead draws the bar and tile in its neutral colour, as no colour is passed to describe.
  const { m_head: head } = card;
  card.connect(head.m_edit, 'clickButton', 'visit-equipment-edit', equipment);
  card.connect(head.m_delete, 'clickButton', 'visit-equipment-delete', equipment);
  const kind = equipment.get('equipment');
  // Equipment without a kind gives bracketed two nulls and has no pictogram, while its quantity
  // and dates are still shown.
  head.describe({
    title: bracketed(kind?.get('code') ?? null, kind?.get('label') ?? null),
    pictogram: kind?.get('pictogram'),
    facts: { 'Quantité :': equipment.get('quantity') },
    dates: {
      'Mise en service:': equipment.get('commissioningDate'),
      'Mise hors service:': equipment.get('decommissioningDate'),
    },
  });
}
