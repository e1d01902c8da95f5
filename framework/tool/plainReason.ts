import DatabaseError from 'platform/database/DatabaseError';

/** What the inspector can be told of a failure; nothing when only a developer could make sense of it. */
export default function plainReason(error: unknown): string | undefined {
  return error instanceof DatabaseError && error.code !== 'SQL' ? error.message : undefined;
}
