/*
 * Lists equipment with one row selected at a time and emits the equipment touched. A touch by the
 * user and a call of setSelected take the same path through touch in the base class.
 */
import type List from 'observer/List';
import type VisitEquipment from 'visit/estate/entity/VisitEquipment';
import { coded } from '../survey';
import AbstractRowList from './AbstractRowList';
import { NEUTRAL } from './SurveyHead';

interface VisitEquipmentListEvents {
  'visit-equipment-selected': [equipment: VisitEquipment];
}

/** The equipment of a house, of which one is selected. */
export default class VisitEquipmentList extends AbstractRowList<VisitEquipment, VisitEquipmentListEvents> {
  /**
   * With 'single', touch clears the selection before it looks at the row, so touching the selected
   * row selects it again instead of giving it back.
   */
  protected override readonly looks = ['single', 'stacked'] as const;
  protected override readonly none = 'Aucun équipement';
  protected override readonly columns = {
    Équipement: (each: VisitEquipment) => coded(each.get('equipment.code'), each.get('equipment.label')),
    'Quantité :': (each: VisitEquipment) => each.get('quantity'),
  };

  setVisitEquipments(equipments: List<VisitEquipment> | readonly VisitEquipment[]): this {
    this.show(equipments);
    return this;
  }

  /**
   * Call it after setVisitEquipments, which empties the selection; equipment outside the shown
   * list is ignored, and a successful call emits the event too.
   */
  setSelected(equipment: VisitEquipment): this {
    this.touch(equipment);
    return this;
  }

  protected override selected(equipment: VisitEquipment): void {
    this.emit('visit-equipment-selected', equipment);
  }

  protected override colorOf(): string {
    return NEUTRAL;
  }
}
