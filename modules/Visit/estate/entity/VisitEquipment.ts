/*
 * Maps one row of counted equipment: the table handed to `entity` gives the attributes with their
 * kinds, and the links lead to the equipment itself and to the home. A visitor gets the row
 * through `accept`, which picks the method meant for equipment.
 */
import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Equipment from 'estate/model/entity/Equipment';
import type EstateVisitVisitorInterface from 'visit/estate/visitor/EstateVisitVisitorInterface';
import type VisitEstate from './VisitEstate';

/** Equipment that a census has counted in a housing. */
export default class VisitEquipment extends entity(
  {
    id: number,
    idVisitEstate: number,
    idEquipment: idOf('equipment'),
    quantity: number,
    commissioningDate: text,
    decommissioningDate: text,
    reference: text,
    equipment: link<Equipment>(),
    visitEstate: link<VisitEstate>(),
    visitEstateParent: link<VisitEstate>(),
  },
  ObservableEntity,
) {
  accept(visitor: EstateVisitVisitorInterface): void {
    visitor.visitVisitEquipment(this);
  }
}
