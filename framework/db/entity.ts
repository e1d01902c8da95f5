import AbstractEntity from './AbstractEntity';
import type { Schema } from './schema';

export { link, number, text } from './schema';

type EntityClass = new () => AbstractEntity;

/**
 * What a base adds to the plain entity: the members that it declares itself. A base whose members speak of the
 * class at hand (`this`) names them as an interface in the member `adds`, where `this` stays what it says.
 */
type Added<B extends EntityClass> =
  InstanceType<B> extends { readonly adds: infer A }
    ? A & Omit<InstanceType<B>, keyof AbstractEntity | keyof A | 'adds'>
    : Omit<InstanceType<B>, keyof AbstractEntity>;

/**
 * The base of an entity class, from its attributes. Another base than the plain one may be given:
 *
 *     class Civility extends entity({ id: number, abbreviation: text }) {}
 *     class Room extends entity({ id: number, label: text }, ObservableEntity) {}
 */
export function entity<const S extends Schema, B extends EntityClass = typeof AbstractEntity>(
  schema: S,
  base?: B,
): new () => AbstractEntity<S> & Added<B> {
  const Base: EntityClass = base ?? AbstractEntity;
  class Entity extends Base {}
  Object.defineProperty(Entity.prototype, 'schema', { value: schema });
  return Entity as unknown as new () => AbstractEntity<S> & Added<B>;
}
