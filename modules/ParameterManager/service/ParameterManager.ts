import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type ParameterEntity from 'param-manager/entity/ParameterEntity';

/** Reads the parameters that the back office sends for each company. */
export default class ParameterManager {
  readonly #store: AbstractSqlStore<ParameterEntity>;

  constructor(store: AbstractSqlStore<ParameterEntity>) {
    this.#store = store;
  }

  /** The company's value; null when it has none, or when it can’t be read. */
  async get(key: string, idCompany?: number | null): Promise<string | null> {
    return (await this.#find(key, idCompany))?.get('value') ?? null;
  }

  /** True when the company has the parameter, whatever its value; null when not, false when that can't be read. */
  async is(key: string, idCompany?: number | null): Promise<boolean | null> {
    const parameter = await this.#find(key, idCompany);
    return parameter === undefined ? false : parameter && true;
  }

  /** Whether any company has exactly this key with this value. "1" and "01" are both the number 1. */
  async some(key: string, value: string | number | null): Promise<boolean> {
    const parameters = await this.#store.listAll();
    return parameters.some((parameter) => {
      const stored = parameter.get('value');
      if (parameter.get('key') !== key) return false;
      return typeof value === 'number' && stored !== null ? Number(stored) === value : stored === value;
    });
  }

  /** Screens ask for parameters while they open: one that can't be read leaves them with their own default. */
  async #find(key: string, idCompany?: number | null): Promise<ParameterEntity | null | undefined> {
    try {
      return await this.#store.first({ key, idCompany: idCompany || null });
    } catch (error) {
      console.error(`The parameter ${key} could not be read`, error);
      return undefined;
    }
  }
}
