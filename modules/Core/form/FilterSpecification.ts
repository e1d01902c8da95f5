import type Field from './Field';

/** Acts on the input or on its dependent fields by setting their values. */
export type FilterFunction = (input: Field, dependentInputs: readonly (Field | undefined)[]) => void;

/**
 * What an input does to itself or to others when it changes:
 *
 *     new FilterSpecification((floorArea, [livingArea]) => livingArea?.setValue(floorArea.getValue()), ['livingArea'])
 */
export default class FilterSpecification {
  filter: string | FilterFunction;
  dependentFields: readonly string[];
  /** The widgets of the dependent fields, once they are there; nothing in the place of an unknown one. */
  arguments: readonly (Field | undefined)[] = [];

  constructor(filter: string | FilterFunction, dependentFields: readonly string[] = []) {
    this.filter = filter;
    this.dependentFields = dependentFields;
  }
}
