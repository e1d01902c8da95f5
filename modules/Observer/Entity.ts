import { entity, number, text } from 'orvane/db/entity';
import ObservableEntity from './AbstractEntity';

/** An observable row that has but a name. */
export default class Entity extends entity({ id: number, label: text }, ObservableEntity) {}
