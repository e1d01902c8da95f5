import { mkdtemp, rm } from 'node:fs/promises';
import { resolve } from 'node:path';
import { chromium, type Browser, type Page } from 'playwright-core';
import { afterAll, beforeAll, expect, onTestFailed, onTestFinished } from 'vitest';
import type { Row, Value } from '../back-office/Database.ts';
import { accounts, demonstration } from '../back-office/demonstration/index.ts';
import { startBackOffice, type BackOffice } from '../back-office/server.ts';
import { findBrowser } from '../scripts/browser.mjs';
import { arriveAt, keptOnDevice, see, setServer, synchronise, tap, turnTo } from './gestures.ts';
import { SHAPES, type Shape } from './look.ts';

export interface Day {
  /** A new tablet of Claire's, synchronised, on its home screen and without network. Gestures go to it. */
  newDevice(shape?: Shape): Promise<Page>;
  /** From the home screen and back to it, with the network for as long as it takes. The office must take every line. */
  synchronise(page: Page): Promise<void>;
  /** What the office holds; also to change it before a device comes. */
  readonly office: BackOffice['database'];
  rows(sql: string, ...values: Value[]): Row[];
  /** The id of the visit that bears this number. */
  idOf(number: string): number;
}

/** For the walks of one file: the demonstration agency as it is today, and a browser. */
export function useDay(): Day {
  let folder: string;
  let office: BackOffice;
  let browser: Browser;

  beforeAll(async () => {
    folder = await mkdtemp(resolve('.local-day-'));
    const agency = () => ({ accounts, tables: demonstration(new Date()) });
    [office, browser] = await Promise.all([
      startBackOffice({ agency, folder }),
      chromium.launch({ executablePath: findBrowser() }),
    ]);
  });

  afterAll(async () => {
    await browser.close();
    await office.close();
    await rm(folder, { recursive: true });
  });

  const rows = (sql: string, ...values: Value[]) => office.database.all(sql, ...values);

  return {
    get office() {
      return office.database;
    },
    rows,
    idOf: (number) => Number(rows('SELECT ID FROM QN_VISITS WHERE LABEL = ?', number)[0]?.['ID']),

    async newDevice(shape = 'tablet turned') {
      const context = await browser.newContext({ viewport: SHAPES[shape], locale: 'fr-FR', hasTouch: true });
      const page = turnTo(await context.newPage());
      watch(page);
      await page.goto(office.url);
      await setServer();
      await synchronise('claire', 'visite');
      await leaveSynchronisation();
      await keptOnDevice();
      await context.setOffline(true);
      return page;
    },

    async synchronise(page) {
      turnTo(page);
      await page.context().setOffline(false);
      await tap('Synchroniser');
      await tap('Démarrer');
      await leaveSynchronisation();
      await page.context().setOffline(true);
      expect(rows("SELECT * FROM OFFICE_JOURNAL WHERE STATE <> 'done'")).toEqual([]);
    },
  };
}

async function leaveSynchronisation(): Promise<void> {
  await see('Synchronisation réussie');
  await tap('Retour');
  await arriveAt('Home');
}

/** No error may go uncaught, and a walk that fails says where it stood. */
function watch(page: Page): void {
  const errors: Error[] = [];
  let lastSeen = '';
  page.on('pageerror', (error) => errors.push(error));
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail')
      lastSeen = `${page.url()}:\n${await page.locator('body').ariaSnapshot()}`;
    await page.context().close();
    expect(errors).toEqual([]);
  });
  onTestFailed(() => console.log(`The walk has ended at ${lastSeen}`));
}
