/**
 * Shows a step's status as a CSS class, of which a label has one at most.
 */
export const STATUS = { NONE: '', CURRENT: 'current', DONE: 'done', ERROR: 'error', HOLD: 'hold' } as const;

export type Status = (typeof STATUS)[keyof typeof STATUS];

/** Shows on some labels where their step stands. */
export function markStep(status: Status, ...labels: readonly HTMLElement[]): void {
  for (const { classList } of labels) {
    classList.remove('current', 'done', 'error', 'hold');
    // `NONE` is the empty string, which `classList.add` refuses with an exception.
    if (status) classList.add(status);
  }
}
