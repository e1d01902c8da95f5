/** Measures elapsed time and logs named timing messages. */
export default class Time {
  #name: string;
  readonly #delta: boolean;
  readonly #trace: boolean;
  readonly #silent: boolean;
  #start = Date.now();
  #last = this.#start;

  /** `delta` adds the seconds since the previous message, `trace` the call stack; `silent` prints nothing. */
  constructor(name = '', delta = false, trace = false, silent = false) {
    this.#name = name;
    this.#delta = delta;
    this.#trace = trace;
    this.#silent = silent;
  }

  start(name: string): this {
    this.#name = name;
    this.#start = Date.now();
    return this;
  }

  /** Returns the seconds since the start. */
  message(text: string): number {
    const now = Date.now();
    const seconds = (now - this.#start) / 1000;
    if (!this.#silent) {
      const name = this.#name && `[${this.#name}]`;
      const delta = this.#delta ? `[d = ${(now - this.#last) / 1000}s]` : '';
      console.groupCollapsed(`${name}${delta}[${text}: ${seconds}s]`);
      if (this.#trace) console.trace();
      console.groupEnd();
    }
    this.#last = now;
    return seconds;
  }
}
