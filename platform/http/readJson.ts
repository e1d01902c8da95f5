import HttpError from './HttpError';

/** Reads an answer that must be a JSON record. */
export default async function readJson(answer: Blob): Promise<Record<string, unknown>> {
  try {
    const value: unknown = JSON.parse(await answer.text());
    if (typeof value === 'object' && value !== null && !Array.isArray(value)) return { ...value };
  } catch {
    // told below, as for an answer of another kind
  }
  throw new HttpError('UNREADABLE');
}
