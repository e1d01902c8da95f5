import { once } from 'node:events';
import { type IncomingMessage, type Server, type ServerResponse, createServer } from 'node:http';
import { createServer as createSecureServer } from 'node:https';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import Accounts, { type Account } from './Accounts.ts';
import { readCatalogue } from './catalogue.ts';
import type Database from './Database.ts';
import type { Row } from './Database.ts';
import Exchange, { type Answer, type ProtocolVersion, type Request, readRequest } from './Exchange.ts';
import Form from './Form.ts';
import Journal from './Journal.ts';
import { type Load, addLoad } from './load.ts';
import RowNumbers from './RowNumbers.ts';
import Signatures from './Signatures.ts';
import { claimFolder, fillTables, openStorage, releaseFolder } from './storage.ts';
import { servePage } from './pages.ts';

export interface Agency {
  accounts: Account[];
  /** The rows of each table, by column name. */
  tables: Record<string, Row[]>;
}

/**
 * What may go wrong with a request, for tests: `silence` never answers; `drop` cuts the connection before
 * anything is done, `lose-answer` after all is done; `garbage` and `error-page` answer what no device expects.
 */
export type Fault = 'silence' | 'drop' | 'lose-answer' | 'garbage' | 'error-page';

export interface Options {
  /** What a new database is filled with. */
  agency: () => Agency;
  /** Where the database is kept. */
  folder: string;
  /** Where the built application is. */
  pages?: string;
  port?: number;
  /** The addresses that are listened to; by default this machine alone. */
  host?: string;
  version?: ProtocolVersion;
  /** Does for devices only what the exchange promises. */
  strict?: boolean;
  /** The lines of a journal that come together at most, where devices ask for that. */
  windowSize?: number;
  /** A certificate and its key, as PEM texts, for tablets on the local network. */
  secure?: { cert: string; key: string };
  /** Added to the agency in a new database, for measures: it falls to the first inspector. */
  load?: Load;
  /** The only tables that devices are told of, for quick tests. */
  tables?: string[];
  /** Forgets what was kept and starts again from the agency. */
  fresh?: boolean;
  /** The step is an upload's step or a table's name, and empty for the other actions. */
  fault?: (action: string, step: string) => Fault | undefined;
  warn?: (message: string) => void;
}

export interface BackOffice {
  url: string;
  port: number;
  database: Database;
  /** Changes a table as a new version of the office would: devices make theirs anew at their next import. */
  addColumn(table: string, column: string, type: string): void;
  close(): Promise<void>;
}

const ACTIONS = '/datasyncsvc/data/';
/**
 * Milliseconds for which a connection stays open between requests: longer than a device waits for an answer. While
 * the office is busy it reads no connection, and would take one in which a request is waiting for an idle one.
 */
const KEEP_ALIVE = 360_000;

export async function startBackOffice(options: Options): Promise<BackOffice> {
  const { folder, version = 3, strict = false, warn = console.warn } = options;
  const catalogue = readCatalogue();
  const database = await openStorage(folder, catalogue, {
    fresh: options.fresh ?? false,
    fill: (made) => fill(made, options),
    warn,
  });
  const numbers = new RowNumbers(database, catalogue, strict);
  const journal = new Journal(database, catalogue, numbers, warn, strict);
  const signatures = new Signatures(database);
  const exchange = new Exchange(
    database,
    new Map([...catalogue].filter(([name]) => options.tables?.includes(name) ?? true)),
    new Accounts(database),
    numbers,
    journal,
    signatures,
    version,
    strict,
    options.windowSize,
  );
  const server = listen(options, (request, response) => {
    handle(options, exchange, request, response).catch((error: unknown) => {
      warn(`${request.method} ${request.url}: ${error instanceof Error ? error.message : String(error)}`);
      if (response.headersSent) response.destroy();
      else response.writeHead(error instanceof SyntaxError || error instanceof URIError ? 400 : 500).end();
    });
  });
  try {
    await once(server, 'listening');
  } catch (error) {
    database.close();
    throw error;
  }
  const { port } = server.address() as AddressInfo;
  claimFolder(folder, port);
  return {
    url: `${options.secure ? 'https' : 'http'}://localhost:${port}`,
    port,
    database,
    addColumn(table, column, type) {
      database.define(`ALTER TABLE ${table} ADD COLUMN ${column} ${type}`);
      signatures.forget(table);
      catalogue.get(table)?.columns.set(column, type);
    },
    async close() {
      const closed = once(server, 'close');
      server.close();
      server.closeAllConnections();
      await closed;
      database.close();
      releaseFolder(folder);
    },
  };
}

function fill(database: Database, options: Options): void {
  const { accounts, tables } = options.agency();
  fillTables(database, { ...tables, OFFICE_ACCOUNTS: accounts.map(Accounts.toRow) });
  const inspector = accounts.find((account) => account.mobile);
  if (options.load && inspector) addLoad(database, inspector.user.ID, options.load);
}

function listen(
  options: Options,
  handler: (request: IncomingMessage, response: ServerResponse) => void,
): Server {
  const { secure, port = 0, host = '127.0.0.1' } = options;
  const server = secure ? createSecureServer(secure, handler) : createServer(handler);
  server.keepAliveTimeout = KEEP_ALIVE;
  return server.listen(port, host);
}

async function handle(
  options: Options,
  exchange: Exchange,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  if (!request.url?.startsWith(ACTIONS)) {
    if (request.method === 'GET' || request.method === 'HEAD') {
      await servePage(resolve(options.pages ?? 'dist'), request, response);
    } else response.writeHead(405).end();
    return;
  }
  allowOtherPages(request, response);
  if (request.method === 'POST') {
    const form = await Form.read(request, options.folder);
    try {
      await handleAction(options, exchange, form, request, response);
    } finally {
      form?.close();
    }
  } else response.writeHead(request.method === 'OPTIONS' ? 204 : 405).end();
}

/** A page of another origin may ask too: what counts are the credentials inside the request, never a cookie. */
function allowOtherPages(request: IncomingMessage, response: ServerResponse): void {
  const { origin } = request.headers;
  if (!origin) return;
  response.setHeader('Access-Control-Allow-Origin', origin);
  response.setHeader('Access-Control-Allow-Credentials', 'true');
  response.setHeader('Access-Control-Allow-Methods', 'POST');
  response.setHeader('Access-Control-Allow-Headers', 'Content-Type, X-Requested-With');
  response.setHeader('Access-Control-Max-Age', '600');
  response.setHeader('Vary', 'Origin');
}

async function handleAction(
  options: Options,
  exchange: Exchange,
  form: Form | undefined,
  message: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const action = (message.url ?? '').slice(ACTIONS.length).split('?', 1)[0] ?? '';
  const request = form && tryToRead(action, form);
  if (!request) {
    response.writeHead(form ? 400 : 413).end();
    return;
  }
  const fault = options.fault?.(action, stepOf(request));
  if (fault === 'silence') return;
  if (fault === 'drop') response.destroy();
  else if (fault === 'garbage')
    response.writeHead(200, { 'Content-Type': 'application/json' }).end('{"result": tr');
  else if (fault === 'error-page')
    response.writeHead(500, { 'Content-Type': 'text/html' }).end('<h1>Error</h1>');
  else {
    response.once('close', () => exchange.endTurn(request));
    const answer = await exchange.answer(request);
    if (fault === 'lose-answer') response.destroy();
    else await send(answer, response);
  }
}

function tryToRead(action: string, form: Form): Request | undefined {
  try {
    return readRequest(action, form);
  } catch {
    return undefined;
  }
}

function stepOf({ action, fields, header }: Request): string {
  if (action === 'set-table-hash') return fields.get('tableName') ?? '';
  return action === 'set-journal-sync' ? (header.synchronization?.action ?? '') : '';
}

async function send({ status, body }: Answer, response: ServerResponse): Promise<void> {
  response.writeHead(status, {
    'Content-Type': 'application/json; charset=utf-8',
    'Cache-Control': 'no-store',
  });
  if (typeof body === 'string') response.end(body);
  else await pipeline(Readable.from(body), response);
}
