const LEVEL = { NORMAL: 'NORMAL', WARNING: 'WARNING', ERROR: 'ERROR', SUCCESS: 'SUCCESS' } as const;

export type Level = keyof typeof LEVEL;

/** A message for the inspector, with its level. */
export default class NotificationDefinition {
  static readonly LEVEL = LEVEL;
  #message = '';
  #level: Level = LEVEL.NORMAL;

  constructor(message?: unknown, level?: unknown) {
    this.setMessage(message).setLevel(level);
  }

  getMessage(): string {
    return this.#message;
  }

  setMessage(message: unknown): this {
    this.#message = message ? String(message as string) : '';
    return this;
  }

  getLevel(): Level {
    return this.#level;
  }

  /** Anything but the name of a level counts as `NORMAL`. */
  setLevel(level: unknown): this {
    this.#level = Object.values(LEVEL).find((name) => name === level) ?? LEVEL.NORMAL;
    return this;
  }
}
