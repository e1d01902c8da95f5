import { mkdtempSync, rmSync } from 'node:fs';
import { request as forward } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Plugin } from 'vite';
import { declarations, readCatalogue } from '../catalogue.ts';
import type { Row } from '../Database.ts';
import { accounts, demonstration } from '../demonstration/index.ts';
import { largeManager, type Size } from '../large/index.ts';
import { type Agency, type BackOffice, type Fault, type Options, startBackOffice } from '../server.ts';
import { smallAgency } from './agency.ts';

/** What goes wrong with every request, or with those of an action or of one step of it, until it is mended. */
export interface Trouble {
  action?: string;
  step?: string;
  fault: Fault;
  /** So many of these requests still go well. */
  after?: number;
}

interface Settings extends Pick<Options, 'version' | 'strict' | 'windowSize' | 'load' | 'tables'> {
  /** The large manager, where Claire's password is "visite", in place of the small agency. */
  large?: Size;
  /** The demonstration agency of today, with the same password. */
  isDemonstration?: boolean;
}

interface Office extends BackOffice {
  folder: string;
  trouble: Trouble | null;
  /** The actions and steps that devices have asked for. */
  requests: string[];
}

const PATH = '/office/';
const offices = new Map<string, Office>();

/** Lets the tests of a page reach the back offices that they start as if the page came from there. */
export function officesForPages(): Plugin {
  return {
    name: 'offices-for-pages',
    configureServer({ middlewares }) {
      middlewares.use(PATH, (request, response) => {
        const [, port = '', ...path] = (request.url ?? '').split('/');
        if (!port) {
          // An empty page, for a device of its own.
          response.setHeader('Content-Type', 'text/html').end('<!doctype html>');
          return;
        }
        const { method, headers } = request;
        const onward = forward({ port, path: `/${path.join('/')}`, method, headers }, (answer) => {
          response.writeHead(answer.statusCode ?? 500, answer.headers);
          answer.pipe(response).on('error', () => response.destroy());
          answer.on('error', () => response.destroy());
        });
        onward.on('error', () => response.destroy());
        response.on('close', () => onward.destroy());
        request.pipe(onward);
      });
    },
  };
}

/** The commands by which tests run back offices; an office is known by its path on the page's own server. */
export const officeCommands = {
  async startOffice(_: unknown, settings: Settings = {}): Promise<string> {
    const folder = mkdtempSync(join(tmpdir(), 'back-office-'));
    const office: Pick<Office, 'folder' | 'trouble' | 'requests'> = { folder, trouble: null, requests: [] };
    const fault = (action: string, step: string) => {
      office.requests.push(`${action} ${step}`.trim());
      return faultOf(office.trouble, action, step);
    };
    const agency = () => agencyOf(settings);
    const started = await startBackOffice({ ...settings, agency, folder, fault });
    const path = `${PATH}${started.port}`;
    offices.set(path, Object.assign(office, started));
    return path;
  },

  async stopOffice(_: unknown, path: string): Promise<void> {
    const office = find(path);
    offices.delete(path);
    await office.close();
    rmSync(office.folder, { recursive: true });
  },

  /** The columns of every table that devices receive, as their creation scripts declare them. */
  officeTables(): Record<string, Record<string, string>> {
    return Object.fromEntries([...readCatalogue()].map(([name, table]) => [name, declarations(table)]));
  },

  troubleOffice(_: unknown, path: string, trouble: Trouble | null): void {
    find(path).trouble = trouble;
  },

  /** What devices have asked for since the last time. */
  officeRequests(_: unknown, path: string): string[] {
    return find(path).requests.splice(0);
  },

  queryOffice(_: unknown, path: string, sql: string): Row[] {
    return find(path).database.all(sql);
  },

  changeOffice(_: unknown, path: string, table: string, column: string): void {
    find(path).addColumn(table, column, 'TEXT');
  },
};

type CommandsOfPages<C> = {
  [K in keyof C]: C[K] extends (context: unknown, ...values: infer V) => infer R
    ? (...values: V) => Promise<Awaited<R>>
    : never;
};

declare module 'vitest/internal/browser' {
  interface BrowserCommands extends CommandsOfPages<typeof officeCommands> {}
}

function agencyOf({ large, isDemonstration }: Settings): Agency {
  if (large) return largeManager(large);
  return isDemonstration ? { accounts, tables: demonstration(new Date()) } : smallAgency();
}

function faultOf(trouble: Trouble | null, action: string, step: string): Fault | undefined {
  if (!trouble || (trouble.action ?? action) !== action || (trouble.step ?? step) !== step) return undefined;
  if (!trouble.after) return trouble.fault;
  trouble.after--;
  return undefined;
}

function find(path: string): Office {
  const office = offices.get(path);
  if (!office) throw new Error(`No back office at ${path}`);
  return office;
}
