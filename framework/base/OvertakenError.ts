/** What was asked for is no longer wanted: the inspector has gone on to another screen. Nobody needs to hear of it. */
export class OvertakenError extends Error {
  override name = 'OvertakenError';
}
