import { entity, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';

/** A general state of a room, building trade or component. */
export default class GeneralState extends entity(
  {
    id: number,
    code: text,
    label: text,
    /** The rank in which states are shown. */
    order: number,
    /** 0 for a state that is no longer offered. */
    active: number,
  },
  ObservableEntity,
) {}
