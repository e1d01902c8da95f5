import type { Row } from 'platform/database/statement';
import HttpError from 'platform/http/HttpError';
import type { LongList } from 'platform/http/longLists';
import CodedError from 'orvane/base/CodedError';
import type { RowSignature } from 'orvane/db/adapter/HashAdapter';
import type { DataRecord } from 'orvane/db/record';

const REFUSED = 'SYNC_PROVIDER-REFUSED';

/** A line of the change journal, without the change itself: that may be a photo. */
export interface JournalLine extends Row {
  readonly JOURNALSYNCID: number;
  readonly NOMTABLE: string;
  /** The upload that has carried the line; null until the back office has accepted it. */
  readonly PID: number | null;
}

export interface Journal {
  readonly data: { readonly tablename: string; readonly items: readonly JournalLine[] };
  readonly tableName: string;
  /** Neighbouring lines with all their columns, as they are sent. */
  readonly read: (lines: readonly JournalLine[]) => Promise<readonly Row[]>;
}

export interface TableSignatures {
  readonly data: { readonly tablename: string; readonly items: readonly RowSignature[] };
  readonly tableName: string;
}

/** The rows of an answer. Long ones stay in the browser's keeping: `for await` reads both kinds. */
export type Rows<T> = readonly T[] | LongList<T>;

/** What a table lacks: the rows to delete, marked with the signature "-", then the rows to insert. */
export interface Delta {
  readonly items: readonly [
    { readonly items: Rows<RowSignature> },
    { readonly tablename: string; readonly items: Rows<DataRecord> },
  ];
}

/** Values that the back office gave to rows of the device, by table and by reference. */
export type Report = Readonly<Record<string, Readonly<Record<string, ReportedRow>>>>;

export interface ReportedRow {
  readonly params: readonly { readonly column: string; readonly value: string | number | null }[];
  /** The column that holds the reference, `REFERENCE` when nothing is said. */
  readonly referenceColumn?: string;
}

/** How an upload ended. */
export interface UploadResult {
  readonly result?: unknown;
  readonly message?: string;
  readonly TableProviderReport?: Report;
  /** The numbers of the accepted lines. */
  readonly insertedLines?: readonly number[];
}

/** The back office accepts with true, or with the same as text. */
export function isAccepted(answer: { readonly result?: unknown } | null | undefined): boolean {
  return answer?.result === true || answer?.result === 'true';
}

/** The server says no; its own words are for whoever looks into it. */
export function refusalOf({ message }: { readonly message?: unknown }): CodedError {
  const words = typeof message === 'string' && message ? ` (${message})` : '';
  return new CodedError(REFUSED, `Le serveur a refusé les données envoyées${words}`);
}

/** By these a server says that it knows nothing of the kind (any more). */
const [NOT_FOUND, GONE] = [404, 410];

/**
 * Whether the back office takes no more of an upload: it says so in words of the exchange, or knows no such thing. Any
 * other error may come from a gateway on the way to it.
 */
export function isForgotten(error: unknown): boolean {
  if (error instanceof HttpError) return error.status === NOT_FOUND || error.status === GONE;
  return error instanceof CodedError && (error.code === REFUSED || isForgotten(error.cause));
}
