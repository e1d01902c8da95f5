import { entity, idOf, link, number, text } from 'orvane/db/entity';
import type GeneralState from 'core/entity/GeneralState';
import type Localization from 'core/entity/Localization';
import type Component from './Component';
import type EstateRoom from './EstateRoom';

/** A component that the office knows to be installed in a room. */
export default class EstateRoomComponent extends entity({
  id: number,
  idEstateRoom: idOf('estateRoom'),
  idComponent: idOf('component'),
  idLocalization: idOf('localization'),
  idGeneralState: idOf('generalState'),
  commissioningDate: text,
  decommissioningDate: text,
  quantity: number,
  reference: text,
  estateRoom: link<EstateRoom>(),
  component: link<Component>(),
  generalState: link<GeneralState>(),
  localization: link<Localization>(),
}) {}
