import DatabaseError from 'platform/database/DatabaseError';
import PlainError from 'orvane/base/PlainError';

/** What the inspector can be told of a failure; nothing when only a developer could make sense of it. */
export default function plainReason(error: unknown): string | undefined {
  if (error instanceof PlainError) return error.message;
  return error instanceof DatabaseError && error.code !== 'SQL' ? error.message : undefined;
}
