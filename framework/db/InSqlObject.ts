import type { SqlValue } from 'platform/database/statement';

/** A criterion that compares a column with the rows of another table; made by a store's `notIn`, or by `among`. */
export default class InSqlObject {
  readonly #isIn: boolean;
  readonly #query: string;
  readonly #params: readonly SqlValue[];

  constructor(isIn: boolean, query: string, params: readonly SqlValue[]) {
    this.#isIn = isIn;
    this.#query = query;
    this.#params = params;
  }

  getQuery(): string {
    return `${this.#isIn ? 'IN' : 'NOT IN'} (${this.#query})`;
  }

  getParams(): readonly SqlValue[] {
    return this.#params;
  }
}
