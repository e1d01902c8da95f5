/** A write that was undone; the cause says why. */
export default class WriteError extends Error {
  override name = 'WriteError';
}
