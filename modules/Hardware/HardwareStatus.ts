import type Config from 'orvane/Config';
import OS from 'orvane/const/OS';

/** Tells a browser from the phone's shell. */
export default class HardwareStatus {
  readonly #environment: Config;

  constructor(environment: Config) {
    this.#environment = environment;
  }

  isBrowser(): boolean {
    return this.#environment.get('env') === OS.WEB;
  }
}
