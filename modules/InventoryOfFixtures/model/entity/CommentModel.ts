import { entity, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';

/** A ready-made observation: for a component, else a trade, else a kind of room, else the home as a whole. */
export default class CommentModel extends entity(
  {
    id: number,
    idRoom: number,
    idComponent: number,
    idBuildingTrade: number,
    comment: text,
  },
  ObservableEntity,
) {}
