import { entity, idOf, link, number, text } from 'orvane/db/entity';
import type HouseType from './HouseType';

/** The measures of a housing; it has the id of its node in the estate tree. */
export default class HouseEstate extends entity({
  id: number,
  idHouseType: idOf('houseType'),
  idHouseCategory: number,
  floorArea: number,
  livingArea: number,
  surfaceRegime: number,
  usefulArea: number,
  correctedArea: number,
  /** Where on its floor: "Porte gauche". */
  location: text,
  suitableForDisabled: number,
  houseType: link<HouseType>(),
}) {}
