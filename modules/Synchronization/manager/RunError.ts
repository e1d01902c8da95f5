/** The step at which a synchronisation failed. */
export const ERROR = {
  LIST_TABLE: 1,
  LOGIN: 2,
  EXPORT_JOURNAL: 3,
  EXPORT_DATA: 4,
  IMPORT_LIST: 5,
  IMPORT_SIGNATURES: 6,
  IMPORT_INIT: 7,
  IMPORT_DATA: 8,
  LOGOUT: 9,
  CANCELLED: 255,
} as const;

export type StepCode = (typeof ERROR)[keyof typeof ERROR];

/** Why a synchronisation ended early: the code of its step, and the cause as that step gave it. */
export default class RunError extends Error {
  override name = 'RunError';
  readonly code: StepCode;
  readonly result: unknown;

  constructor(code: StepCode, result: unknown) {
    super(messageOf(result) ?? `The synchronisation failed at step ${code}`, { cause: result });
    this.code = code;
    this.result = result;
  }
}

function messageOf(cause: unknown): string | undefined {
  const message: unknown = (cause as { message?: unknown } | null | undefined)?.message;
  return typeof message === 'string' ? message : undefined;
}
