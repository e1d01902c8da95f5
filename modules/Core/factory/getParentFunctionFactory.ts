import type AbstractEntity from 'orvane/db/AbstractEntity';

/** Makes a function that goes from an entity to the last one of the chain that an attribute forms. */
export default function getParentFunctionFactory<E extends AbstractEntity>(
  attribute: string,
): (entity: E) => E {
  return (entity) => {
    // A chain that leads back to itself ends where it would begin again.
    const passed = new Set([entity]);
    let last = entity;
    for (let next = last.get(attribute) as E | null; next && !passed.has(next);) {
      passed.add(next);
      last = next;
      next = last.get(attribute) as E | null;
    }
    return last;
  };
}
