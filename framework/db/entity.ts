import AbstractEntity from './AbstractEntity';
import type { Schema } from './schema';

export { link, number, text } from './schema';

type EntityClass = new () => AbstractEntity;

/** What a base adds to the plain entity: the methods that it declares itself. */
type Added<B extends EntityClass> = Omit<InstanceType<B>, keyof AbstractEntity>;

/**
 * The base of an entity class, from its attributes. Another base than the plain one may be given:
 *
 *     class Civility extends entity({ id: number, abbreviation: text }) {}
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
