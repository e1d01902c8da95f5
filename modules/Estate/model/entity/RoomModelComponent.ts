import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Localization from 'core/entity/Localization';
import type Component from './Component';
import type HousingModelRooms from './HousingModelRooms';

/** A line of a room model, or of a room of a housing model. */
export default class RoomModelComponent extends entity(
  {
    id: number,
    idComponent: idOf('component'),
    idLocalization: idOf('localization'),
    idRoomModel: number,
    idHousingModelRoom: idOf('housingModelRoom'),
    reference: text,
    quantity: number,
    component: link<Component>(),
    localization: link<Localization>(),
    housingModelRoom: link<HousingModelRooms>(),
  },
  ObservableEntity,
) {}
