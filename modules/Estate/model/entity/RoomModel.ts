import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Room from './Room';
import type RoomModelComponent from './RoomModelComponent';

/** A ready-made room of a company: it fills a visited room with its components in one step. */
export default class RoomModel extends entity(
  {
    id: number,
    idRoom: idOf('room'),
    code: text,
    label: text,
    floorArea: number,
    livingArea: number,
    height: number,
    idSociete: number,
    reference: text,
    room: link<Room>(),
    roomModelComponents: link<RoomModelComponent[]>(),
  },
  ObservableEntity,
) {}
