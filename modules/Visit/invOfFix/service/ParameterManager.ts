import type Parameters from 'param-manager/service/ParameterManager';

/** Reads how the company of a visit wants its inspectors to work. */
export default class ParameterManager {
  readonly #parameters: Parameters;

  constructor(parameters: Parameters) {
    this.#parameters = parameters;
  }

  /** Whether any company has this value under this key. */
  some(key: string, value: string | number | null): Promise<boolean> {
    return this.#parameters.some(key, value);
  }
}
