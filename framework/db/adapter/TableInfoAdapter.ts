import { setState } from 'platform/database/deviceState';
import { isRecord, type ConfigRecord } from 'orvane/Config';
import { storedRecord } from 'orvane/base/storedRecord';
import TableNotFoundError from 'orvane/db/TableNotFoundError';
import { creationOf, readColumns, type ColumnMark } from './creationScript';

export interface TableInfo {
  /** The columns that the change journal records. */
  readonly fields: readonly string[];
  readonly keyFields: readonly string[];
  readonly hashKeyFields: readonly string[];
  readonly hashFields: readonly string[];
  readonly script: string;
  /** The columns that the script creates. */
  readonly specialFields: ReadonlyMap<string, ColumnMark>;
}

const CATALOGUE = 'TABLESYNC';
/** The tables whose script has changed since they were created. */
const CHANGED = 'TABLESYNC_CHANGED';

/** Tables that the application makes for itself: they take any column. */
const INTERNAL: ReadonlySet<string> = new Set(['JOURNALSYNC', 'QNM_SYNCHRO_MANAGER_UPDATES']);

/** The catalogue of the back office's tables, as its last list described them. */
export default class TableInfoAdapter {
  #tables = new Map<string, TableInfo>();
  #changed = new Set<string>();

  /** Over the list that the device has stored, unless another one is given. */
  constructor(answer?: ConfigRecord) {
    if (answer) this.#tables = readTables(answer);
    else this.load();
  }

  /** Replaces the catalogue by the server's table list. */
  set(answer: ConfigRecord): void {
    const changed = [...readTables(answer)]
      .filter(([name, { script }]) => (this.#tables.get(name)?.script ?? script) !== script)
      .map(([name]) => name);
    // Stored first: should there be no room for the list, a table is recreated for nothing, but none is forgotten.
    this.#storeChanged([...this.#changed, ...changed]);
    setState(CATALOGUE, JSON.stringify(answer));
    this.load();
  }

  load(): void {
    this.#tables = readTables(storedRecord(CATALOGUE));
    const changed = storedRecord(CHANGED);
    this.#changed = new Set(Array.isArray(changed) ? changed.map(String) : []);
  }

  /** Whether the table must be dropped and created again, until `tableCreated` says that this has been done. */
  needCreateTableList(table: string): boolean {
    return this.#changed.has(table.toUpperCase());
  }

  /** To be called once the creation from the present script is on disk. */
  tableCreated(table: string): void {
    this.#storeChanged([...this.#changed].filter((name) => name !== table.toUpperCase()));
  }

  /** What a description from the server's list calls its table; that may be a view. */
  getName(description: ConfigRecord | null | undefined): string | null {
    return description ? nameIn(description) : null;
  }

  getTableNames(): string[] {
    return [...this.#tables.keys()];
  }

  tableExists(table: string): boolean {
    return this.#tables.has(table) || this.isIgnoredTable(table);
  }

  isIgnoredTable(table: string): boolean {
    return INTERNAL.has(table);
  }

  /** Whether the device holds the office's rows of this table: not its own tables, nor the office's signatures. */
  isHeld(table: string): boolean {
    return this.#tables.has(table) && !this.isIgnoredTable(table) && !table.endsWith('_HASH');
  }

  /** The statement that makes the table on this device; nothing for one that it does not hold. */
  getCreation(table: string): string | undefined {
    const script = this.isHeld(table) && this.#tables.get(table)?.script;
    return script ? creationOf(table, script) : undefined;
  }

  /** Whether the table's script creates the column. */
  hasColumn(table: string, column: string): boolean {
    return this.isIgnoredTable(table) || this.#require(table).specialFields.has(column);
  }

  /** Whether the change journal records the column. */
  hasField(table: string, field: string): boolean {
    return this.isIgnoredTable(table) || this.#require(table).fields.includes(field);
  }

  getSpecialFields(table: string): ReadonlyMap<string, ColumnMark> {
    return this.isIgnoredTable(table) ? new Map() : this.#require(table).specialFields;
  }

  get(table: string): TableInfo | undefined {
    const info = this.#tables.get(table);
    if (!info) console.warn(`${table} is not into tableInfo`);
    return info;
  }

  getScript(table: string): string | null {
    return this.get(table)?.script ?? null;
  }

  getKeyFields(table: string): readonly string[] | null {
    return this.get(table)?.keyFields ?? null;
  }

  getHashKeyFields(table: string): readonly string[] | null {
    return this.get(table)?.hashKeyFields ?? null;
  }

  getHashFields(table: string): readonly string[] | null {
    return this.get(table)?.hashFields ?? null;
  }

  getFields(table: string): readonly string[] | null {
    return this.get(table)?.fields ?? null;
  }

  /** The name under which the signatures of the table's rows are sent. */
  getHashTableName(table: string): string {
    return table
      .replace(/_HASH(?:_MOBILE(?:_OUT)?)?$/, '')
      .replace(/^QN[A-Z]?_(\w+)/i, (_, name: string) => `QNM_${name.toUpperCase()}_HASH`);
  }

  #require(table: string): TableInfo {
    const info = this.#tables.get(table);
    if (!info) throw new TableNotFoundError(`Table '${table}' not found.`);
    return info;
  }

  #storeChanged(names: readonly string[]): void {
    this.#changed = new Set(names);
    setState(CHANGED, JSON.stringify([...this.#changed]));
  }
}

function readTables(answer: ConfigRecord | undefined): Map<string, TableInfo> {
  const items = Array.isArray(answer?.['items']) ? (answer['items'] as unknown[]) : [];
  const tables = new Map<string, TableInfo>();
  for (const item of items) {
    const name = isRecord(item) ? nameIn(item) : '';
    if (name) tables.set(withoutView(name), readTable(item as ConfigRecord));
  }
  return tables;
}

function nameIn(description: ConfigRecord): string {
  return text(description['NOM']).toUpperCase();
}

function readTable(description: ConfigRecord): TableInfo {
  const script = text(description['SCRIPT']);
  return {
    fields: names(description['FIELDS']),
    keyFields: names(description['KEYFIELD']),
    hashKeyFields: names(description['HASHKEYFIELD']),
    hashFields: names(description['HASHFIELD']),
    script,
    specialFields: readColumns(script),
  };
}

/** The server may name a table by its view: QNV_VISITS is QN_VISITS, QNRV_ADRESSES is QNR_ADRESSES. */
export function withoutView(name: string): string {
  return name.replace(/QN([A-Z]?)V(_[A-Z_]+)/, 'QN$1$2');
}

function names(value: unknown): string[] {
  return text(value)
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean);
}

function text(value: unknown): string {
  return typeof value === 'string' ? value : '';
}
