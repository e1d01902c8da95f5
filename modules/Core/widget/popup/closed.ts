import { OvertakenError } from 'orvane/base/OvertakenError';

/**
 * What a popup's promise fails with when the inspector closes the popup instead of answering. Nothing went wrong:
 * code that only goes on with an answer need not catch it.
 */
export class ClosedError extends OvertakenError {
  override name = 'ClosedError';

  constructor() {
    super('The popup was closed');
  }
}

/**
 * The answer to a popup, or nothing when it was closed:
 *
 *     const deleteWorks = await unlessClosed(this.m_question.showDeletion('Suppression', 'Supprimer aussi le bon ?'));
 *     if (deleteWorks === undefined) return;
 */
export async function unlessClosed<T>(answer: Promise<T>): Promise<T | undefined> {
  try {
    return await answer;
  } catch (error) {
    if (error instanceof ClosedError) return undefined;
    throw error;
  }
}
