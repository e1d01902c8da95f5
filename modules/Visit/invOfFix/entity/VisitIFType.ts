import { entity, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';

/** A type of condition report; its reference is the code that visits carry. */
export default class VisitIFType extends entity({ id: number, reference: text }, ObservableEntity) {}
