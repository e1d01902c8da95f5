/*
 * Times two steps of the import by their events: one without a `result` starts the clock, and one
 * with a `result`, good or bad, stores the time under the table's name.
 */
import { subscribe } from 'platform/toolkit/hub';
import Time from 'orvane/benchmark/Time';
import type { TableInfo } from 'synchro/manager/topics';

/** Seconds by table. */
type Durations = Record<string, number>;

/** Measures, for developers, how long the signatures and the integration of each table take. */
export default class ImportSyncProgression {
  readonly #time = new Time();
  #signatures: Durations = {};
  #data: Durations = {};

  constructor() {
    subscribe('sync-service/init', () => {
      // New objects replace the old ones, so what a getter gave out after an earlier run keeps its
      // times.
      this.#signatures = {};
      this.#data = {};
    });
    subscribe('sync-service/import-signatures', (info) => this.#measure('Signature', this.#signatures, info));
    subscribe('sync-service/import-data', (info) => this.#measure('Integration', this.#data, info));
  }

  getSignatures(): Durations {
    return this.#signatures;
  }

  getData(): Durations {
    return this.#data;
  }

  #measure(step: string, durations: Durations, { table = '', result }: TableInfo = {}): void {
    if (result === undefined) this.#time.start(table);
    else durations[table] = this.#time.message(step);
  }
}
