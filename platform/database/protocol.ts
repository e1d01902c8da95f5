import type { DatabaseErrorCode } from './DatabaseError';
import type { RefusedRow, Signatures, SqlValue } from './statement';

/** A result set as it travels: the values of all rows in a single list. */
export interface PackedResult {
  readonly columns: readonly string[];
  readonly values: readonly SqlValue[];
  readonly insertId: number | null;
  readonly rowsAffected: number;
}

/** What the page asks of the worker that holds the database. */
export interface Operations {
  begin(): void;
  commit(): void;
  rollback(): void;
  run(sql: string, values: readonly SqlValue[]): PackedResult;
  write(sql: string, values: readonly SqlValue[]): void;
  insertMany(sql: string, columns: number, values: readonly SqlValue[]): RefusedRow[];
  sign(sql: string, decimals: readonly (number | undefined)[], values: readonly SqlValue[]): Signatures;
  close(): void;
  drop(): Promise<void>;
}

export type OperationName = keyof Operations;

export interface Step {
  /** The first request opens the database of that name. */
  readonly operation: OperationName | 'open';
  readonly values: readonly unknown[];
}

export interface Request extends Step {
  readonly id: number;
  /** Done first, without an answer of their own; when one of them fails, so does the request. */
  readonly before: readonly Step[];
}

export interface Answer {
  readonly id: number;
  readonly result?: unknown;
  readonly failure?: { readonly code: DatabaseErrorCode; readonly detail: string };
}
