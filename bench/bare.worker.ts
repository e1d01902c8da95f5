import type { Database } from '@sqlite.org/sqlite-wasm';
import { createMD5 } from 'hash-wasm';
import { openStorage } from 'platform/database/storage';
import { COLUMNS, makeValues, TABLE, type Values } from './rows';

/** The work with nothing around it, in the same kind of database: gives the milliseconds that it takes. */
const works = { write, insert, sign };

export type Work = keyof typeof works;
export interface Order {
  readonly work: Work;
  readonly count: number;
}

const columns = Object.entries(COLUMNS).map((column) => column.join(' '));
const marks = columns.map(() => '?').join(', ');

const opened = openStorage('bare').then(({ database }) => {
  database.exec(`DROP TABLE IF EXISTS ${TABLE}; CREATE TABLE ${TABLE} (${columns.join(', ')})`);
  database.exec(
    'CREATE TABLE IF NOT EXISTS JOURNAL (ID INTEGER PRIMARY KEY AUTOINCREMENT, REQUETE, VALEURS)',
  );
  return database;
});

addEventListener('message', ({ data: { work, count } }: MessageEvent<Order>) => {
  void opened.then((database) => works[work](database, count)).then((time) => postMessage(time));
});

/** Single transactions of a row and its line in a journal. */
function write(database: Database, count: number): number {
  database.exec(`DELETE FROM ${TABLE}`);
  const row = database.prepare(`INSERT INTO ${TABLE} VALUES (${marks})`);
  const line = database.prepare('INSERT INTO JOURNAL (REQUETE, VALEURS) VALUES (?, ?)');
  const start = performance.now();
  for (let id = 1; id <= count; id++) {
    const values = makeValues(id);
    database.exec('BEGIN');
    row.bind(values).stepReset();
    line.bind([`INSERT INTO ${TABLE} VALUES (${marks})`, JSON.stringify(values)]).stepReset();
    database.exec('COMMIT');
  }
  const time = performance.now() - start;
  row.finalize();
  line.finalize();
  return time;
}

/** One transaction. */
function insert(database: Database, count: number): number {
  database.exec(`DELETE FROM ${TABLE}`);
  const rows = Array.from({ length: count }, (_, index) => makeValues(index + 1));
  const statement = database.prepare(`INSERT INTO ${TABLE} VALUES (${marks})`);
  const start = performance.now();
  database.exec('BEGIN');
  for (const values of rows) statement.bind(values).stepReset();
  database.exec('COMMIT');
  const time = performance.now() - start;
  statement.finalize();
  return time;
}

/** Reads all rows and digests them. */
async function sign(database: Database): Promise<number> {
  const hasher = await createMD5();
  const statement = database.prepare(`SELECT * FROM ${TABLE}`);
  const start = performance.now();
  while (statement.step())
    hasher
      .init()
      .update((statement.get([]) as Values).join(''))
      .digest();
  const time = performance.now() - start;
  statement.finalize();
  return time;
}
