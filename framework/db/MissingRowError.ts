import PlainError from 'orvane/base/PlainError';

/** A row without which an operation can't go on is not on the device. */
export default class MissingRowError extends PlainError<'NOT_FOUND'> {
  override name = 'MissingRowError';

  /** What is missing, as an inspector would call it: "Visite". */
  constructor(what: string) {
    super('NOT_FOUND', `${what} introuvable sur cet appareil.`);
  }
}

export function required<T>(found: T | null | undefined, what: string): T {
  if (found === null || found === undefined) throw new MissingRowError(what);
  return found;
}
