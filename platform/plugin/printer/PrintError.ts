/** How a reason that is meant for the inspector begins. A stylesheet gives one by `xsl:message terminate="yes"`. */
export const REFUSAL = 'Édition impossible';

/** No document came of a print. */
export default class PrintError extends Error {
  override name = 'PrintError';

  /** The reason in plain French; none for a fault of the program's own. */
  get errorMessage(): string | undefined {
    return this.message.startsWith(REFUSAL) ? this.message : undefined;
  }
}
