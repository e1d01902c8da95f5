import type { Transaction } from 'platform/database/statement';

/** A numbered change of the application's own tables, run once on each device. */
export default abstract class AbstractUpdate {
  protected readonly _name: string = '';
  protected readonly _description: string = '';
  #version = 0;

  /** Must bear being run again: it may have been cut off. */
  execute(_transaction: Transaction): Promise<void> {
    return Promise.reject(new Error('SynchroManagerUpdate not defined'));
  }

  getVersion(): number {
    return this.#version;
  }

  getName(): string {
    return this._name;
  }

  getDescription(): string {
    return this._description;
  }

  setVersion(version: number | string): this {
    this.#version = Number.parseInt(String(version), 10);
    return this;
  }
}
