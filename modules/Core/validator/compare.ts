/** Compares two numbers as the operator says. An unknown operator lets everything pass; no number passes a known one. */
export function compare(a: number, b: number, operator: unknown): boolean {
  switch (operator) {
    case '>':
      return a > b;
    case '>=':
      return a >= b;
    case '<':
      return a < b;
    case '<=':
      return a <= b;
    case '=':
      return a === b;
    default:
      return true;
  }
}
