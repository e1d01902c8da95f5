/*
 * Opens the office's SQLite database and decides whether the file in the folder can still be used.
 * The whole text that creates the tables is stored in the database and compared at the next
 * opening; if it differs, the old file is set aside and a new one is made and filled. Opening only
 * looks for another server's claim in server.json; claimFolder writes that claim and releaseFolder
 * removes it.
 */
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { connect } from 'node:net';
import { join } from 'node:path';
import { type Table, creationScript } from './catalogue.ts';
import Database, { type Row } from './Database.ts';

/**
 * The journal takes a line number of one device again only with another digest, so a line sent
 * twice can't be stored twice. AUTOINCREMENT keeps the numbers of deleted uploads and lines from
 * being given out again.
 */
const OWN_TABLES = `
  CREATE TABLE OFFICE_LAYOUT (TEXT TEXT);
  CREATE TABLE OFFICE_ACCOUNTS (USERNAME TEXT PRIMARY KEY, PASSWORD TEXT, ADMINISTRATOR INTEGER, MOBILE INTEGER,
    ID INTEGER, ID_UTILISATEUR INTEGER, PRENOM TEXT, NOM TEXT, EMAIL TEXT);
  CREATE TABLE OFFICE_DEVICES (DEVICE TEXT, INSPECTOR INTEGER, PRIMARY KEY (DEVICE, INSPECTOR)) WITHOUT ROWID;
  CREATE TABLE OFFICE_UPLOADS (PID INTEGER PRIMARY KEY AUTOINCREMENT, DEVICE TEXT);
  CREATE TABLE OFFICE_JOURNAL (SEQ INTEGER PRIMARY KEY AUTOINCREMENT, DEVICE TEXT, UPLOAD INTEGER, LINE INTEGER,
    DIGEST TEXT, STATE TEXT DEFAULT 'new', REASON TEXT, REQUETE TEXT, REFERENCE TEXT, VALEURS TEXT,
    UNIQUE (DEVICE, LINE, DIGEST));
  CREATE INDEX OFFICE_JOURNAL_STATE ON OFFICE_JOURNAL (DEVICE, STATE, UPLOAD);
  CREATE TABLE OFFICE_NUMBERS (DEVICE TEXT, NAME TEXT, DEVICE_NUMBER INTEGER, NUMBER INTEGER,
    PRIMARY KEY (NAME, DEVICE_NUMBER, DEVICE)) WITHOUT ROWID;
  CREATE INDEX OFFICE_NUMBERS_NUMBER ON OFFICE_NUMBERS (NAME, NUMBER);
  CREATE TABLE OFFICE_CHANGES (NAME TEXT, ROW INTEGER, PRIMARY KEY (NAME, ROW)) WITHOUT ROWID;
`;

interface Opening {
  /** Forgets what was kept. */
  fresh: boolean;
  /**
   * Runs in the transaction that creates the tables, and only when they are new; if it throws, the
   * tables go too.
   */
  fill: (database: Database) => void;
  warn: (message: string) => void;
}

/** Opens the office's database in its folder; a new one is made and filled in one go, or not at all. */
export async function openStorage(
  folder: string,
  catalogue: Map<string, Table>,
  { fresh, fill, warn }: Opening,
): Promise<Database> {
  mkdirSync(folder, { recursive: true });
  // Must come before anything is removed: the database and lock below could belong to a server
  // that still runs.
  await refuseSharedFolder(folder);
  const path = join(folder, 'office.db');
  if (fresh) rmSync(path, { force: true });
  // A server that was stopped from outside leaves the lock of its database behind.
  rmSync(`${path}.lock`, { recursive: true, force: true });
  const layout = layoutOf(catalogue);
  let database = new Database(path);
  if (hasOtherTables(database, layout)) {
    database.close();
    // Colons are replaced because Windows doesn't allow them in file names.
    const kept = join(folder, `office-until-${new Date().toISOString().replaceAll(':', '-')}.db`);
    renameSync(path, kept);
    warn(
      `The database was made by another version. It is kept as ${kept}, and the office starts with a new one.`,
    );
    database = new Database(path);
  }
  try {
    // No layout means a new file, or one whose making was undone. Otherwise the stored rows stay
    // and fill isn't called.
    if (!readLayout(database)) database.transaction(() => make(database, layout, fill));
    return database;
  } catch (error) {
    // The caller gets no database on failure, so nobody else could close it.
    database.close();
    throw error;
  }
}

function make(database: Database, layout: string, fill: (database: Database) => void): void {
  database.define(layout);
  database.insert('OFFICE_LAYOUT', { TEXT: layout });
  fill(database);
}

/** Tells other servers that this one uses the folder. */
export function claimFolder(folder: string, port: number): void {
  writeFileSync(join(folder, 'server.json'), JSON.stringify({ pid: process.pid, port }));
}

export function releaseFolder(folder: string): void {
  rmSync(join(folder, 'server.json'), { force: true });
}

/**
 * Opens no transaction of its own; a caller who needs all rows or none must provide one.
 */
export function fillTables(database: Database, tables: Record<string, Row[]>): void {
  for (const [name, rows] of Object.entries(tables)) for (const row of rows) database.insert(name, row);
}

/** After a change of the application's tables or of the office's own, the rows of before can't be served any more. */
function hasOtherTables(database: Database, layout: string): boolean {
  // A file without a layout is new rather than different, and isn't set aside.
  const known = readLayout(database);
  return known !== undefined && known !== layout;
}

function readLayout(database: Database): string | undefined {
  // Asked first, because SQLite refuses a query on a table that doesn't exist.
  const isMade = database.get(`SELECT 1 FROM sqlite_master WHERE name = 'OFFICE_LAYOUT'`);
  return isMade && String(database.get('SELECT TEXT FROM OFFICE_LAYOUT')?.['TEXT']);
}

async function refuseSharedFolder(folder: string): Promise<void> {
  const path = join(folder, 'server.json');
  if (!existsSync(path)) return;
  const { pid, port } = JSON.parse(readFileSync(path, 'utf8')) as { pid: number; port: number };
  // Both must hold: after a crash the file stays behind, and its process number or its port may
  // since have passed to another program.
  if (isRunning(pid) && (await answers(port))) {
    throw new Error(`Another back office, on port ${port}, uses ${folder}. Stop it, or name another folder.`);
  }
}

function isRunning(pid: number): boolean {
  try {
    // Signal 0 sends nothing and only tests for the process; kill throws when there is none.
    return process.kill(pid, 0);
  } catch {
    return false;
  }
}

function answers(port: number): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(port, '127.0.0.1');
    const settle = (answer: boolean) => {
      socket.destroy();
      resolve(answer);
    };
    socket.once('connect', () => settle(true)).once('error', () => settle(false));
  });
}

/**
 * Compared as plain text, so even another order of the tables in the catalogue counts as a change.
 */
function layoutOf(catalogue: Map<string, Table>): string {
  return [OWN_TABLES, ...[...catalogue.values()].flatMap(tableLayout)].join(';\n');
}

function tableLayout(table: Table): string[] {
  // However often a row changes, it leaves one entry, as the table's key is the name and row.
  // Inserts leave none.
  const note = `INSERT OR IGNORE INTO OFFICE_CHANGES VALUES ('${table.name}', OLD.rowid)`;
  // These columns serve the search for an inspector's rows: QN_VISIT_ROOMS, for instance, gets an
  // index on ID_VISIT_ESTATE.
  const links = [...table.columns.keys()].filter(
    (column) => table.writtenOnDevices && (column.startsWith('ID_VISIT') || column === 'REFERENCE'),
  );
  return [
    creationScript(table),
    `CREATE TRIGGER ${table.name}_CHANGED AFTER UPDATE ON ${table.name} BEGIN ${note}; END`,
    `CREATE TRIGGER ${table.name}_DELETED AFTER DELETE ON ${table.name} BEGIN ${note}; END`,
    ...links.map((column) => `CREATE INDEX ${table.name}_${column} ON ${table.name} (${column})`),
    ...(table.columns.has('REFTABLE')
      ? [`CREATE INDEX ${table.name}_OWNER ON ${table.name} (REFTABLE, REFID)`]
      : []),
  ];
}
