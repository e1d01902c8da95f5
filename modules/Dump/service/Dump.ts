import type { Row } from 'platform/database/statement';
import { messageOf } from 'orvane/base/CodedError';
import { parseRecord } from 'orvane/base/storedRecord';
import { isRecord } from 'orvane/Config';
import TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';

export type StoredTexts = Readonly<Record<string, string>>;

/** All that a device holds. */
export interface Dump {
  /** The versions of the application that made it. */
  readonly _header?: unknown;
  readonly application?: unknown;
  readonly localStorage?: StoredTexts;
  readonly sessionStorage?: StoredTexts;
  /** What is half-written, by its names. Earlier versions left it out. */
  readonly drafts?: Readonly<Record<string, object>>;
  /** The rows of each table. */
  readonly database?: Readonly<Record<string, readonly Row[]>>;
}

/** The value is no dump, or none that this device could hold. */
export class UnreadableDumpError extends Error {
  override name = 'UnreadableDumpError';
}

/** Takes a value from anywhere for a dump, or fails. A dump that holds nothing is none. */
export function readDump(value: unknown): Dump {
  if (!isRecord(value)) throw new UnreadableDumpError('Not a record');
  const { localStorage, sessionStorage, drafts, database } = value;
  if (!localStorage && !sessionStorage && !database) throw new UnreadableDumpError('It holds nothing');
  expect(isAbsentOr(localStorage, isText), 'localStorage');
  expect(isAbsentOr(sessionStorage, isText), 'sessionStorage');
  expect(isAbsentOr(drafts, isRecord), 'drafts');
  expect(isAbsentOr(database, isTable), 'database');
  expectTables(value);
  return value;
}

/** A table that can't be made would leave half a device behind. */
function expectTables({ localStorage = {}, database = {} }: Dump): void {
  const catalogue = new TableInfoAdapter(parseRecord(localStorage['TABLESYNC'] ?? null, 'TABLESYNC') ?? {});
  try {
    for (const table of Object.keys(database)) catalogue.getCreation(table);
  } catch (error) {
    throw new UnreadableDumpError(messageOf(error));
  }
}

function expect(valid: boolean, member: string): void {
  if (!valid) throw new UnreadableDumpError(`Its member "${member}" is malformed`);
}

function isAbsentOr(member: unknown, isValid: (value: unknown) => boolean): boolean {
  return member === undefined || isRecordOf(member, isValid);
}

function isRecordOf(value: unknown, isValid: (value: unknown) => boolean): boolean {
  return isRecord(value) && !Array.isArray(value) && Object.values(value).every(isValid);
}

function isTable(rows: unknown): boolean {
  return Array.isArray(rows) && rows.every((row) => isRecordOf(row, isValue));
}

function isValue(value: unknown): boolean {
  return value === null || typeof value === 'number' || isText(value);
}

function isText(value: unknown): boolean {
  return typeof value === 'string';
}
