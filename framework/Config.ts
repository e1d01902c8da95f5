export type ConfigRecord = Record<string, unknown>;

export function isRecord(value: unknown): value is ConfigRecord {
  return typeof value === 'object' && value !== null;
}

/** "auth-value-key" names the member `authValueKey`. */
export function memberName(path: string): string {
  return path.replace(/-([a-z])/g, (_, letter: string) => letter.toUpperCase());
}

/**
 * Reads and writes a nested record along a path of keys ("photo/quality"). The record is shared, not copied:
 * every holder of the same record sees a change.
 */
export default class Config {
  #record: ConfigRecord = {};

  constructor(record?: unknown) {
    if (record !== undefined) this.setConfig(record);
  }

  getConfig(): ConfigRecord {
    return this.#record;
  }

  setConfig(record: unknown): this {
    if (record !== null && !isRecord(record)) throw new TypeError('config is not an object');
    this.#record = record ?? {};
    return this;
  }

  /** The value at the path, or nothing when a step is missing or null; 0, false and "" are values. */
  get<T = unknown>(path: string, splitter?: string): T | undefined {
    let value: unknown = this.#record;
    for (const step of this.#steps(path, splitter)) {
      value = isRecord(value) && Object.hasOwn(value, step) ? value[step] : undefined;
      if (value === undefined || value === null) return undefined;
    }
    return value as T;
  }

  /** Creates the missing steps; a text or a number on the way is replaced. */
  set(path: string, value: unknown, splitter?: string): this {
    const steps = this.#steps(path, splitter);
    const last = steps.pop() ?? '';
    let record = this.#record;
    for (const step of steps) {
      const next = Object.hasOwn(record, step) ? record[step] : undefined;
      record = isRecord(next) ? next : define(record, step, {});
    }
    define(record, last, value);
    return this;
  }

  #steps(path: unknown, splitter: unknown): string[] {
    if (typeof path !== 'string') throw new TypeError('key is not a valid string');
    if (splitter && typeof splitter !== 'string') throw new TypeError('splitter is not a valid string');
    return memberName(path).split((splitter as string) || '/');
  }
}

/** Plain assignment would let a step named `__proto__` reach every object of the page. */
function define<T>(record: ConfigRecord, name: string, value: T): T {
  Object.defineProperty(record, name, { value, writable: true, enumerable: true, configurable: true });
  return value;
}
