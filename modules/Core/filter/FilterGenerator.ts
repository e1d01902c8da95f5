import type Field from 'core/form/Field';
import type FilterSpecification from 'core/form/FilterSpecification';
import type { FilterFunction } from 'core/form/FilterSpecification';

interface Filter {
  filter: FilterFunction;
}

/** Makes one function of all the filters of an input. */
export default class FilterGenerator {
  readonly #filters: ReadonlyMap<string, Filter>;

  constructor(filters: Readonly<Record<string, Filter>> = {}) {
    this.#filters = new Map(Object.entries(filters));
  }

  /** A filter given by a name that nobody knows is passed over. */
  process(specifications: readonly FilterSpecification[]): (this: Field) => void {
    const filters = this.#filters;
    return function () {
      for (const { filter, arguments: inputs } of specifications) {
        const run = typeof filter === 'function' ? filter : filters.get(filter)?.filter;
        run?.(this, inputs);
      }
    };
  }
}
