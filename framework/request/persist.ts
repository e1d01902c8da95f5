import HttpError from 'platform/http/HttpError';

const TRIES = 3;

/**
 * Asks the back office up to three times, and fails as the last try did. A silent server is not asked again: it may
 * still be at work on the first request, and would do the same work twice.
 */
export default async function persist<T>(ask: () => Promise<T>): Promise<T> {
  for (let tries = 1; ; tries++) {
    try {
      return await ask();
    } catch (error) {
      if (tries === TRIES || isSilence(error)) throw error;
    }
  }
}

function isSilence(error: unknown): boolean {
  if (error instanceof HttpError) return error.code === 'SILENT';
  return error instanceof Error && isSilence(error.cause);
}
