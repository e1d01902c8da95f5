import AbstractEntity from './AbstractEntity';
import { accessTo, type Linked, type Schema } from './schema';

export { flag, idOf, link, number, text } from './schema';

type EntityClass = new () => AbstractEntity;

/** The attributes that a base has declared itself; the plain entity takes any. */
type Inherited<B extends EntityClass> = string extends keyof InstanceType<B>['schema']
  ? unknown
  : InstanceType<B>['schema'];

/**
 * What a base adds to the plain entity: the members that it declares itself. A base whose members speak of the
 * class at hand (`this`) names them as an interface in the member `adds`, where `this` stays what it says.
 */
type Added<B extends EntityClass> =
  InstanceType<B> extends { readonly adds: infer A }
    ? A & Omit<InstanceType<B>, keyof AbstractEntity | keyof A | 'adds'>
    : Omit<InstanceType<B>, keyof AbstractEntity>;

/**
 * The base of an entity class, from its attributes. Another base than the plain one may be given; its own attributes
 * are kept:
 *
 *     class Civility extends entity({ id: number, abbreviation: text }) {}
 *     class Room extends entity({ id: number, label: text }, ObservableEntity) {}
 */
export function entity<const S extends Schema, B extends EntityClass = typeof AbstractEntity>(
  schema: S & Linked<S>,
  base?: B,
): new () => AbstractEntity<S & Inherited<B>> & Added<B> {
  const Base: EntityClass = base ?? AbstractEntity;
  class Entity extends Base {}
  const attributes = { ...Base.prototype.schema, ...schema };
  Object.defineProperties(Entity.prototype, {
    schema: { value: attributes },
    access: { value: accessTo(attributes) },
  });
  return Entity as unknown as new () => AbstractEntity<S & Inherited<B>> & Added<B>;
}
