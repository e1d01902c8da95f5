/*
 * Shows equipment as a table in which several rows can be selected, and reports two separate
 * things: the selection after a touch of a row, and the one piece of equipment whose magnifier was
 * touched.
 */
import type List from 'observer/List';
import type VisitEquipment from 'visit/estate/entity/VisitEquipment';
import { isDate } from '../survey';
import AbstractRowList, { type Selection } from './AbstractRowList';

interface VisitEquipmentPanelEvents {
  'equipment-selected': [selection: Selection<VisitEquipment>];
  'modify-equipment': [equipment: VisitEquipment];
}

/** The equipment of a house as a table, of which several can be selected. */
export default class VisitEquipmentPanel extends AbstractRowList<VisitEquipment, VisitEquipmentPanelEvents> {
  protected override readonly looks = ['openable'] as const;
  protected override readonly none = 'Aucun équipement';
  protected override readonly columns = {
    Équipement: (each: VisitEquipment) => each.get('equipment.label'),
    Quantité: (each: VisitEquipment) => each.get('quantity'),
    'Date MES': (each: VisitEquipment) => stored(each.get('commissioningDate')),
    'Date MHS': (each: VisitEquipment) => stored(each.get('decommissioningDate')),
  };

  /**
   * Assigning the same list again still empties the selection, because show clears it without
   * comparing.
   */
  set visitEquipmentPanel(equipments: List<VisitEquipment> | readonly VisitEquipment[]) {
    this.show(equipments);
  }

  /**
   * The map is keyed by id, so of several selected elements whose id is null, the last one shown
   * is kept.
   */
  protected override selected(): void {
    this.emit('equipment-selected', this.selection);
  }

  protected override opened(equipment: VisitEquipment): void {
    this.emit('modify-equipment', equipment);
  }
}

/**
 * A date is written as it is stored, without formatting; what isDate turns down becomes an empty
 * string, for which the cell leaves out its head too.
 */
function stored(date: string | null): string {
  return isDate(date) ? date : '';
}
