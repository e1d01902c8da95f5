import { randomBytes } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import type Accounts from './Accounts.ts';
import { type Table, describe, signatureName } from './catalogue.ts';
import type Database from './Database.ts';
import type { Row } from './Database.ts';
import type Form from './Form.ts';
import type Journal from './Journal.ts';
import type RowNumbers from './RowNumbers.ts';
import type { Signature } from './Signatures.ts';
import type Signatures from './Signatures.ts';
import { UnreadableStatement } from './statement.ts';

export type ProtocolVersion = 1 | 2 | 3;

/** The fields that a device posts, and the record that stands as text in its field "header". */
export interface Request {
  action: string;
  fields: Form;
  header: Header;
}

interface Header {
  auth?: { username?: string; password?: string };
  synchronization?: { action?: string; pid?: number | string };
}

/** Rows are given as pieces of text, since those of a table may hold hundreds of photos. */
export interface Answer {
  status: number;
  body: string | Generator<string>;
}

/** The refusal that tells a person without mobile rights from a wrong password. */
const NOT_A_MOBILE_USER = 10;
const WRONG_CREDENTIALS = 1;
/** Steps of an upload, as devices name them. The first protocol knows a single one, without a name. */
const OPEN_UPLOAD = 'create-import-process';
const STORE_LINES = 'set-journal-sync';
const EXECUTE_LINES = 'execute-journal-sync';
const ALL_AT_ONCE = '';
const LARGEST_WINDOW = 1000;
/** Milliseconds: this office answers so fast that requests sent together would seem to follow one another. */
const LONG_ENOUGH_TO_MEET = 5;
/** Rows read and sent together: many small ones, or a few files of a megabyte each. */
const ROWS_AT_ONCE = 500;
const FILES_AT_ONCE = 4;

export function readRequest(action: string, fields: Form): Request {
  const header: unknown = JSON.parse(fields.get('header') ?? '{}');
  if (typeof header !== 'object' || header === null) throw new SyntaxError('The header is not a record');
  return { action, fields, header };
}

/** Answers the actions by which devices sign in, send what inspectors wrote and fetch what the office holds. */
export default class Exchange {
  readonly #database: Database;
  readonly #catalogue: Map<string, Table>;
  readonly #accounts: Accounts;
  readonly #numbers: RowNumbers;
  readonly #journal: Journal;
  readonly #signatures: Signatures;
  readonly #version: ProtocolVersion;
  readonly #isStrict: boolean;
  readonly #windowSize: number;
  /** By device, in a strict office: the request that has not been answered to its end. */
  readonly #underWay = new Map<string, Request>();

  constructor(
    database: Database,
    catalogue: Map<string, Table>,
    accounts: Accounts,
    numbers: RowNumbers,
    journal: Journal,
    signatures: Signatures,
    version: ProtocolVersion,
    isStrict: boolean,
    windowSize = LARGEST_WINDOW,
  ) {
    this.#database = database;
    this.#catalogue = catalogue;
    this.#accounts = accounts;
    this.#numbers = numbers;
    this.#journal = journal;
    this.#signatures = signatures;
    this.#version = version;
    this.#isStrict = isStrict;
    this.#windowSize = windowSize;
  }

  /** A strict office lets a device ask one thing at a time. */
  async answer(request: Request): Promise<Answer> {
    const device = request.fields.get('mobileid');
    if (!this.#isStrict || !device) return this.#answer(request);
    if (this.#underWay.has(device)) return this.#refuse(500, { message: 'One request at a time' });
    this.#underWay.set(device, request);
    await pause(LONG_ENOUGH_TO_MEET);
    const { status, body } = await this.#answer(request);
    return { status, body: this.#untilItsEnd(request, body) };
  }

  /** The device has its answer, or has gone. */
  endTurn(request: Request): void {
    const device = request.fields.get('mobileid') ?? '';
    if (this.#underWay.get(device) === request) this.#underWay.delete(device);
  }

  *#untilItsEnd(request: Request, body: Answer['body']): Generator<string> {
    yield* typeof body === 'string' ? [body] : body;
    this.endTurn(request);
  }

  async #answer(request: Request): Promise<Answer> {
    const { username = '', password = '' } = request.header.auth ?? {};
    const account = await this.#accounts.find(username, password);
    if (request.action === 'login') return this.#signIn(request, account);
    if (request.action === 'is-admin') return this.#tellAdministrator(account);
    if (this.#isEmptyJournal(request)) return this.#accept();
    const device = request.fields.get('mobileid') ?? '';
    const inspector = Number(account?.['ID']);
    if (!account?.['MOBILE'] || !this.#hasSignedIn(device, inspector)) {
      return this.#refuse(401, { message: 'Sign in first' });
    }
    switch (request.action) {
      case 'logoff':
        return this.#accept();
      case 'get-liste-tables':
        return this.#listTables(device, inspector);
      case 'set-table-hash':
        return this.#compareTable(request, inspector);
      case 'set-journal-sync':
        return this.#takeJournal(request, device);
      default:
        return this.#refuse(404, { message: `No action ${request.action}` });
    }
  }

  #signIn({ fields }: Request, account: Row | undefined): Answer {
    if (!account) return this.#refuse(200, { error_number: WRONG_CREDENTIALS });
    if (!account['MOBILE']) return this.#refuse(200, { error_number: NOT_A_MOBILE_USER });
    const { PASSWORD: _password, ADMINISTRATOR: _administrator, MOBILE: _mobile, ...user } = account;
    const known = fields.get('mobileid') ?? '';
    const device = this.#isDevice(known) ? known : randomBytes(6).toString('hex');
    this.#database.run(
      'INSERT OR IGNORE INTO OFFICE_DEVICES (DEVICE, INSPECTOR) VALUES (?, ?)',
      device,
      account['ID'] ?? null,
    );
    return this.#accept({ mobileid: device, items: [user] });
  }

  #tellAdministrator(account: Row | undefined): Answer {
    return account?.['ADMINISTRATOR']
      ? this.#accept()
      : this.#refuse(200, { error_number: WRONG_CREDENTIALS });
  }

  #listTables(device: string, inspector: number): Answer {
    // Whoever goes on to an import has had the last answer to an upload.
    if (this.#isStrict) this.#database.run('DELETE FROM OFFICE_UPLOADS WHERE DEVICE = ?', device);
    else this.#database.transaction(() => this.#numbers.clearTheWay(device, inspector));
    return this.#accept({ items: [...this.#catalogue.values()].map(describe) });
  }

  #compareTable({ fields }: Request, inspector: number): Answer {
    const sent = JSON.parse(fields.get('data') ?? '{}') as { tablename?: string; items?: Signature[] };
    const name = fields.get('tableName') ?? sent.tablename ?? '';
    const table = [...this.#catalogue.values()].find(
      (one) => one.name === name || signatureName(one.name) === name,
    );
    if (!table) return this.#refuse(404, { message: `No table ${name.slice(0, 64)}` });
    const { deleted, missing } = this.#signatures.compare(table, inspector, sent.items ?? []);
    const marks = deleted.map((key) => ({ KEYVAL: key, HASHVAL: '-' }));
    const head = JSON.stringify({ version: String(this.#version), result: true });
    const start = `${head.slice(0, -1)},"items":[{"items":${JSON.stringify(marks)}},{"tablename":"${table.name}","items":[`;
    const pieces = this.#writeRows(table, missing, start);
    return { status: 200, body: missing.length ? pieces : [...pieces].join('') };
  }

  *#writeRows(table: Table, numbers: number[], start: string): Generator<string> {
    yield start;
    const atOnce = table.columns.has('DONNEES') ? FILES_AT_ONCE : ROWS_AT_ONCE;
    const select = `SELECT * FROM ${table.name} WHERE rowid IN (SELECT value FROM json_each(?)) ORDER BY rowid`;
    let separator = '';
    for (let first = 0; first < numbers.length; first += atOnce) {
      const rows = this.#database.all(select, JSON.stringify(numbers.slice(first, first + atOnce)));
      if (rows.length === 0) continue;
      yield separator + JSON.stringify(rows).slice(1, -1);
      separator = ',';
    }
    yield ']}]}';
  }

  #takeJournal({ fields, header }: Request, device: string): Answer {
    const step = this.#version === 1 ? ALL_AT_ONCE : header.synchronization?.action;
    try {
      switch (step) {
        case OPEN_UPLOAD:
          return this.#accept({ pid: this.#openUpload(device), windowSize: this.#windowSize });
        case STORE_LINES:
          this.#journal.store(device, this.#uploadOf(device, header), readLines(fields));
          return this.#accept();
        case EXECUTE_LINES:
          // The lines may have come in more windows than they fill: devices ask for as many as they fill.
          this.#journal.execute(
            device,
            this.#uploadOf(device, header),
            this.#isStrict ? this.#windowSize : undefined,
          );
          return this.#accept();
        case ALL_AT_ONCE: {
          const upload = Number(fields.get('pid')) || this.#openUpload(device);
          const lines = readLines(fields);
          this.#journal.store(device, upload, lines);
          this.#journal.execute(device, upload);
          if (!this.#isStrict) return this.#accept({ pid: upload });
          const report = this.#journal.reportNumbers(device, upload, lines);
          return this.#accept({ pid: upload, TableProviderReport: report });
        }
        default:
          return this.#refuse(400, { message: 'No such step of an upload' });
      }
    } catch (error) {
      if (error instanceof UnreadableStatement) return this.#refuse(200, { message: error.message });
      throw error;
    }
  }

  #openUpload(device: string): number {
    return this.#database.insert('OFFICE_UPLOADS', { DEVICE: device });
  }

  #uploadOf(device: string, { synchronization }: Header): number {
    const upload = Number(synchronization?.pid);
    if (!upload) throw new UnreadableStatement('The step does not name its upload');
    const known = 'SELECT 1 FROM OFFICE_UPLOADS WHERE DEVICE = ? AND PID = ?';
    if (this.#isStrict && !this.#database.get(known, device, upload)) {
      throw new UnreadableStatement(`No upload ${upload} is under way`);
    }
    return upload;
  }

  /** A device of the first protocol without news says so without credentials: it tells and asks nothing. */
  #isEmptyJournal({ action, fields }: Request): boolean {
    return (
      this.#version === 1 &&
      action === 'set-journal-sync' &&
      !fields.has('header') &&
      fields.isShort('data') &&
      readLines(fields).length === 0
    );
  }

  #isDevice(device: string): boolean {
    return this.#database.get('SELECT 1 FROM OFFICE_DEVICES WHERE DEVICE = ?', device) !== undefined;
  }

  #hasSignedIn(device: string, inspector: number): boolean {
    const known = 'SELECT 1 FROM OFFICE_DEVICES WHERE DEVICE = ? AND INSPECTOR = ?';
    return this.#database.get(known, device, inspector) !== undefined;
  }

  /** The first protocol reads the text "true" alone, the later ones either. */
  #accept(answer: object = {}): Answer {
    return this.#write(200, { result: this.#version === 1 ? 'true' : true, ...answer });
  }

  #refuse(status: number, answer: object): Answer {
    return this.#write(status, { result: false, ...answer });
  }

  #write(status: number, answer: object): Answer {
    return { status, body: JSON.stringify({ version: String(this.#version), ...answer }) };
  }
}

function readLines(fields: Form): unknown[] {
  const data = JSON.parse(fields.get('data') ?? '{}') as { items?: unknown };
  if (!Array.isArray(data.items)) throw new UnreadableStatement('The window has no list of lines');
  return data.items;
}
