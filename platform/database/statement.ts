/** What a column holds. */
export type SqlValue = string | number | null;

export type Row = Readonly<Record<string, SqlValue>>;

/** What a statement gives back. */
export interface ResultSet {
  readonly rows: readonly Row[];
  /** The row id of the row that an INSERT wrote, else null. */
  readonly insertId: number | null;
  readonly rowsAffected: number;
}

/** A row that a bulk insert left out. */
export interface RefusedRow {
  readonly index: number;
  readonly message: string;
}

/** Characters of a row's digest. */
export const DIGEST_LENGTH = 32;

/** The keys of rows and, in the same order, the digests of their other columns. */
export interface Signatures {
  readonly keys: readonly string[];
  /** One after another in a single text, which travels fastest. */
  readonly digests: string;
}

/**
 * The statements of one open transaction, run in the order of their calls. A statement that fails undoes only itself:
 * work that catches the failure goes on, and commits with what ran before.
 */
export interface Transaction {
  run(sql: string, values?: readonly SqlValue[]): Promise<ResultSet>;

  /** Runs a statement that nobody waits for. Should it fail, the transaction fails at its end. */
  write(sql: string, values: readonly SqlValue[]): void;

  /**
   * Runs one INSERT, which ends with `VALUES (?, …)`, for many rows, and leaves out those that the table refuses. The
   * values of all rows stand in a single list, which travels fastest.
   */
  insertMany(sql: string, columns: number, values: readonly SqlValue[]): Promise<readonly RefusedRow[]>;

  /**
   * Signs each row of a query: its first column is the key, the MD5 digest is made of the text of the others without
   * separator. `decimals` has an element for each of those: the number of decimals to write it with, if any.
   */
  sign(
    sql: string,
    decimals: readonly (number | undefined)[],
    values?: readonly SqlValue[],
  ): Promise<Signatures>;
}
