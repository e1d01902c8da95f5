import { entity, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Fichier from 'core/entity/Fichier';
import type RoomModel from './RoomModel';

/** A kind of room. */
export default class Room extends entity(
  {
    id: number,
    code: text,
    /** A code of `ROOM_TYPE`. */
    type: text,
    label: text,
    /** Printed in the place of the label, when there is one. */
    tenantLabel: text,
    idPictogram: number,
    color1: text,
    color2: text,
    reference: text,
    order: number,
    pictogram: link<Fichier>(),
    roomModels: link<RoomModel[]>(),
  },
  ObservableEntity,
) {}
