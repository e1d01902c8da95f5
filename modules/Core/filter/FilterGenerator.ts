import type FilterSpecification from 'core/form/FilterSpecification';
import type AbstractInput from 'core/widget/form/input/AbstractInput';

/** Acts on the input or on its dependent fields by setting their values. */
export type FilterFunction = (
  input: AbstractInput,
  dependentInputs: readonly (AbstractInput | undefined)[],
) => void;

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
  process(specifications: readonly FilterSpecification[]): (this: AbstractInput) => void {
    const filters = this.#filters;
    return function () {
      for (const { filter, arguments: inputs } of specifications) {
        const run = typeof filter === 'function' ? filter : filters.get(filter)?.filter;
        run?.(this, inputs);
      }
    };
  }
}
