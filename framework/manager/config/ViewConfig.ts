import { isRecord } from 'orvane/Config';

interface HelperEntry {
  readonly name: string;
  /** The module path of the helper's class. */
  readonly helper: string;
}

/** The table of the view helpers that views ask for by name. */
export default class ViewConfig {
  readonly #helpers = new Map<string, string>();

  constructor(section?: unknown) {
    this.setConfig(section);
  }

  setConfig(section: unknown): void {
    const helpers = isRecord(section) ? section['helpers'] : undefined;
    if (!Array.isArray(helpers)) return;
    for (const { name, helper } of helpers as HelperEntry[]) this.#helpers.set(name, helper);
  }

  getHelper(name: string): string | undefined {
    return this.#helpers.get(name);
  }
}
