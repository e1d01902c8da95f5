/*
 * Says how many pieces of one kind of equipment a housing model has; the two ids tie the line to
 * its model and its equipment.
 */
import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Equipment from './Equipment';
import type HousingModel from './HousingModel';

export default class HousingModelEquipment extends entity(
  {
    id: number,
    idHousingModel: idOf('housingModel'),
    idEquipment: idOf('equipment'),
    quantity: number,
    reference: text,
    housingModel: link<HousingModel>(),
    equipment: link<Equipment>(),
  },
  ObservableEntity,
) {}
