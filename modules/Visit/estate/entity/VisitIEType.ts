import { entity, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';

/** With the code "ALL" a census counts housings and common areas; with any other, common areas alone. */
export default class VisitIEType extends entity({ id: number, code: text }, ObservableEntity) {}
