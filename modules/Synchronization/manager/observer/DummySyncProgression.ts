/*
 * Turns the events of a synchronisation into nested console groups, with a percentage on the main
 * lines. An event whose info has no `result` begins a step and opens a group; one with a `result`
 * ends the step and closes it, so the two must come in pairs. `follow` serves the steps with fixed
 * percentages, while the private methods work out those of the tables from the counters of arrived
 * and expected tables. For each table the initialization must come first and the integration last.
 */
import { subscribe } from 'platform/toolkit/hub';
import type {
  DeltaInfo,
  ExportInfo,
  JournalInfo,
  ListInfo,
  SignaturesInfo,
  StepInfo,
  TableInfo,
} from 'synchro/manager/topics';

type Details = StepInfo & Pick<JournalInfo, 'journal'> & Pick<ExportInfo, 'data'>;

/** Title, percentage and text of the start, percentage and texts of a good and of a bad end. */
const steps = {
  login: ['LOGIN', 1, 'Starting connection...', 2, 'Successful connection', 'Connection error'],
  export: ['EXPORT', 3, 'Starting export...', 10, 'Successful export', 'Export error'],
  'export-journal': [
    'JOURNAL QUERY',
    4,
    'Journal query...',
    5,
    'Successful journal query',
    'Journal query error',
  ],
  'export-connection': [
    'EXPORT CONNECTION',
    6,
    'Export connection...',
    7,
    'Successful export connection',
    'Export connection error',
  ],
  'export-data': [
    'EXPORT DATA',
    8,
    'Export integration...',
    9,
    'Successful export integration',
    'Export integration error',
  ],
  import: ['IMPORT', 11, 'Starting import...', 98, 'Successful import', 'Import error'],
  logout: ['LOGOUT', 99, 'Starting disconnection...', 100, 'Successful disconnection', 'Disconnection error'],
} as const;

/** Where the first table begins, and how far all of them reach, in percent of the run. */
const FIRST_TABLE = 15;
/**
 * With 15 before them the last table ends at 97, just short of the 98 at which the import ends.
 */
const TABLES = 82;

/** Writes a synchronisation to the console, for developers. What a step opens there, its end closes. */
export default class DummySyncProgression {
  /**
   * Signatures and rows together, counted when an integration begins, so a table whose integration
   * then fails is included.
   */
  #rows = 0;
  /** The tables whose rows have arrived, out of those that the run imports. */
  #arrived = 0;
  #tables = 0;

  constructor() {
    subscribe('sync-service/init', () => console.log(0, 'Initialization'));
    follow('login');
    follow('export');
    follow('export-journal', ({ journal }) => {
      if (journal) showRecord('JOURNAL', journal.data);
    });
    follow('export-connection');
    follow('export-data', ({ data }) => {
      if (data) group('RETURNED SERVER DATA', data);
    });
    follow('import', ({ result }) => {
      // This callback runs at both ends of the import; the count restarts only at the beginning,
      // so that it still stands when the logout reports it.
      if (result === undefined) this.#rows = 0;
    });
    subscribe('sync-service/import-list', (info) => this.#list(info));
    subscribe('sync-service/import-init', (info) => initialise(info));
    subscribe('sync-service/import-signatures', (info) => sign(info));
    subscribe('sync-service/import-table', (info) => this.#query(info));
    subscribe('sync-service/import-data', (info) => this.#integrate(info));
    subscribe('sync-service/import-data-line', ({ current, total }) => {
      const low = this.#percent(this.#arrived - 1) + 1;
      console.log(low + (current / total) * (this.#percent(this.#arrived) - low), 'Line integration');
    });
    follow('logout');
    subscribe('sync-service/logout', (info) => {
      if (info) console.log(`Integration of ${this.#rows} lines.`);
    });
    subscribe('sync-service/cancel', () => stop('CANCEL'));
    subscribe('sync-service/error', (error) => stop('Synchronization not finished', error));
  }

  #list({ result, length = 0, tables }: ListInfo = {}): void {
    this.#arrived = 0;
    if (result === undefined) {
      console.groupCollapsed('IMPORT LIST');
      console.log(12, 'Listing table to import...');
      return;
    }
    // Must be set before the first table's query, because `#percent` divides by it.
    this.#tables = length;
    console.log(14, result ? 'Successful listing table to import' : 'Listing table to import error');
    if (result) group('TABLE LIST', tables);
    console.groupEnd();
  }

  #query({ table, result }: TableInfo = {}): void {
    // Taken before the counter rises, so that the question and its answer stay in the same table's
    // share: 15 and 16 for the first table.
    const percent = this.#percent(this.#arrived);
    if (result === undefined) {
      console.group('TABLE QUERY');
      console.log(percent, `Table [${table}] query...`);
      return;
    }
    this.#arrived++;
    console.log(percent + 1, result ? 'Successful table query' : 'Table query error');
    console.groupEnd();
  }

  #integrate({ table, data, result }: DeltaInfo = {}): void {
    if (result === undefined) {
      const [signatures, rows] = data?.items ?? [];
      // Either list may be missing and then counts as 0; 2 signatures and 3 rows make 5 lines.
      const count = (signatures?.items.length ?? 0) + (rows?.items.length ?? 0);
      this.#rows += count;
      console.groupCollapsed(`IMPORT DATA INTEGRATION (${count} line${count > 1 ? 's' : ''})`);
      console.log(this.#percent(this.#arrived - 1) + 2, `Table [${table}] data integration...`);
      return;
    }
    const outcome = result ? 'Successful table integration' : 'Table integration error';
    console.log(this.#percent(this.#arrived), outcome);
    console.groupEnd();
    console.groupEnd();
  }

  /**
   * Gives the point at which that many tables are done: of 4 tables, 0 gives 15, 1 gives 35.5 and
   * 4 gives 97.
   */
  #percent(tables: number): number {
    return FIRST_TABLE + (tables / this.#tables) * TABLES;
  }
}

function follow(name: keyof typeof steps, details?: (info: Details) => void): void {
  const [title, startPercent, start, endPercent, success, failure] = steps[name];
  subscribe(`sync-service/${name}`, (info: Details = {}) => {
    const { result } = info;
    if (result === undefined) {
      console.group(title);
      console.log(startPercent, start);
    } else console.log(endPercent, result ? success : failure);
    // Runs after the step's own line and before its group closes, so that what it prints is nested
    // in the step.
    details?.(info);
    if (result !== undefined) console.groupEnd();
  });
}

/** Opens the group of the table, which the end of its integration closes. */
function initialise({ table, result }: TableInfo = {}): void {
  if (result === undefined) {
    console.groupCollapsed(`[${table?.toUpperCase()}] SYNCHRONIZATION`);
    console.group('TABLE INITIALIZATION');
    console.log(`Table [${table}] initialization`);
    return;
  }
  console.log(result ? 'Table initialization successful' : 'Table initialization error');
  console.groupEnd();
}

function sign({ table, signatures, result }: SignaturesInfo = {}): void {
  if (result === undefined) {
    console.group('TABLE SIGNATURE QUERY');
    console.log(`Table [${table}] signature query...`);
    return;
  }
  console.log(result ? 'Successful table signature query' : 'Table signature query error');
  if (signatures) showRecord('SIGNATURES', signatures.data);
  console.groupEnd();
}

function showRecord(title: string, record: { readonly items: readonly unknown[] }): void {
  console.groupCollapsed(`${title} (${record.items.length})`);
  group('STRING FORMAT', JSON.stringify(record));
  group('JSON FORMAT', record.items);
  console.groupEnd();
}

function group(title: string, content: unknown): void {
  console.group(title);
  console.log(content);
  console.groupEnd();
}

/** The groups of the run, of its step and of that step's part may be open. */
function stop(reason: string, ...details: unknown[]): void {
  // Closing more groups than are open does nothing in the console, so the same three calls serve a
  // stop between steps and one during a table's query, when the import, the table and the query
  // are open.
  for (let open = 0; open < 3; open++) console.groupEnd();
  console.warn(reason, ...details);
}
