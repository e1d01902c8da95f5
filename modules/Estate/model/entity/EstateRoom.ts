import { entity, idOf, link, number, text } from 'orvane/db/entity';
import type GeneralState from 'core/entity/GeneralState';
import type Estate from './Estate';
import type Room from './Room';

/** A room of a housing as the office knows it, apart from any visit. */
export default class EstateRoom extends entity({
  id: number,
  idEstate: idOf('estate'),
  idRoom: idOf('room'),
  floorArea: number,
  livingArea: number,
  valuationPoints: number,
  idGeneralState: idOf('generalState'),
  commissioningDate: text,
  decommissioningDate: text,
  reference: text,
  estate: link<Estate>(),
  room: link<Room>(),
  generalState: link<GeneralState>(),
}) {}
