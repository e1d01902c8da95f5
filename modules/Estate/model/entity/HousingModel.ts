/*
 * Ties a housing model to its company, its kind of housing, its rooms and its equipment lines.
 */
import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Estate from './Estate';
import type HouseType from './HouseType';
import type HousingModelEquipment from './HousingModelEquipment';
import type HousingModelRooms from './HousingModelRooms';

/** A ready-made housing of a company, with its rooms and its equipment. */
export default class HousingModel extends entity(
  {
    id: number,
    idCompany: idOf('societe'),
    code: text,
    label: text,
    idTypeLogement: idOf('typeLogement'),
    reference: text,
    typeLogement: link<HouseType>(),
    societe: link<Estate>(),
    housingModelRooms: link<HousingModelRooms[]>(),
    housingModelEquipments: link<HousingModelEquipment[]>(),
  },
  ObservableEntity,
) {
  constructor() {
    super();
    // A link that is not set reads as null, so both lists start out empty and a new model can be
    // gone through without a check.
    this.fromArray({ housingModelRooms: [], housingModelEquipments: [] });
  }
}
