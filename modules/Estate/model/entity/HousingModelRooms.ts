/*
 * Gives the measures of one room of a housing model and ties it to its kind of room and its
 * component lines.
 */
import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type HousingModel from './HousingModel';
import type Room from './Room';
import type RoomModelComponent from './RoomModelComponent';

/** One room of a housing model. */
export default class HousingModelRooms extends entity(
  {
    id: number,
    idHousingModel: idOf('housingModel'),
    idRoom: idOf('room'),
    floorArea: number,
    livingArea: number,
    height: number,
    reference: text,
    room: link<Room>(),
    housingModel: link<HousingModel>(),
    roomModelComponents: link<RoomModelComponent[]>(),
  },
  ObservableEntity,
) {
  constructor() {
    super();
    // Starts as an empty list, so a new room can be gone through before its lines are linked.
    this.set('roomModelComponents', []);
  }
}
