import { mkdtemp, rm } from 'node:fs/promises';
import { resolve } from 'node:path';
import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { accounts, demonstration } from '../back-office/demonstration/index.ts';
import { startBackOffice, type BackOffice, type Fault } from '../back-office/server.ts';
import { findBrowser } from '../scripts/browser.mjs';

let folder: string;
let office: BackOffice;
let browser: Browser;
let context: BrowserContext;
let page: Page;
/** What goes wrong, by the table that is asked for. */
let faults: Record<string, Fault> = {};
/** The table that was asked for last. */
let asked = '';

beforeAll(async () => {
  folder = await mkdtemp(resolve('.local-first-day-'));
  office = await startBackOffice({
    agency: () => ({ accounts, tables: demonstration(new Date()) }),
    folder,
    fault: (_action, step) => {
      asked = step;
      return faults[step];
    },
  });
  browser = await chromium.launch({ executablePath: findBrowser() });
});

afterAll(async () => {
  await browser.close();
  await office.close();
  await rm(folder, { recursive: true });
});

beforeEach(async () => {
  context = await browser.newContext({ viewport: { width: 820, height: 1180 }, locale: 'fr-FR' });
  page = await context.newPage();
  await page.goto(office.url);
});

afterEach(async ({ task }) => {
  if (task.result?.state === 'fail') {
    console.log(`The walk has ended at ${page.url()}:\n${await page.locator('body').ariaSnapshot()}`);
  }
  faults = {};
  asked = '';
  await context.close();
});

test('an inspector sets up a device, synchronises it, and signs in again without network', async () => {
  await signIn('claire', 'visite');
  await see('Serveur de synchronisation non défini');
  await setServer();

  await signIn('claire', 'visites');
  await see("Nom d'utilisateur ou mot de passe incorrect");
  await synchronise('claire', 'visite');
  await see('Synchronisation réussie');
  await see('100.0%');
  await touch('Retour');
  await arriveAt('Home');

  await keptOnDevice();
  await context.setOffline(true);
  await page.goto(`${office.url}/#/auth/`);
  await page.reload();
  // The device knows who used it last, and waits for the password.
  await page.waitForFunction(() => document.activeElement?.matches('[type=password]'));
  await page.keyboard.type('visite');
  await page.keyboard.press('Enter');
  await arriveAt('Home');
});

test('back, forward, a reload and a turned tablet keep the place', async () => {
  await touch('Réglages');
  await see('Paramétrage général');
  await page.goBack();
  await see('Mot de passe');
  await page.getByLabel('Utilisateur').fill('claire');
  await page.setViewportSize({ width: 1180, height: 820 });
  await page.locator('.ORVANE-Landscape').waitFor();
  expect(await page.getByLabel('Utilisateur').inputValue()).toBe('claire');
  await page.goForward();
  await see('Paramétrage général');
  await page.reload();
  await see('Paramétrage général');
});

test('the settings of a synchronised device open to an administrator alone', async () => {
  await setServer();
  await synchronise('claire', 'visite');
  await see('Synchronisation réussie');
  await page.goto(`${office.url}/#/config/`);
  await see('Espace administrateur');
  await fillIn('claire', 'visite');
  await touch('Connexion administrateur');
  await see("Nom d'utilisateur ou mot de passe incorrect");
  await fillIn('admin', 'gestion');
  await touch('Connexion administrateur');
  await see('Paramétrage général');
});

test('a device that was emptied gets everything back from a copy', async () => {
  await setServer();
  await synchronise('claire', 'visite');
  await see('Synchronisation réussie');
  await page.goto(`${office.url}/#/dump/`);
  await fillIn('admin', 'gestion');
  await touch('Connexion administrateur');
  await touch('Export/Import');
  const copy = await exportAll();
  await touch('Retour');
  await dropDatabase();
  await touch('Export/Import');
  expect(await exportAll()).not.toContain('QN_VISITS');

  await touch('Importer');
  await see('Ce dump est illisible');
  await touch('Ok');
  const text = page.locator('textarea');
  await text.evaluate((area: HTMLTextAreaElement, pasted) => (area.value = pasted), copy);
  await touch('Importer');
  await see(`claire, ${office.url}`);
  await confirm('Importer');
  await expect.poll(() => text.inputValue()).toBe('');
  expect((await exportAll()) === copy).toBe(true);
});

test('a device is not emptied while a synchronisation fills it', async () => {
  await setServer();
  faults = { QN_ROOMS: 'silence' };
  await synchronise('claire', 'visite');
  await see('Réception des données');
  // By then the device has the parameters that close its settings.
  await expect.poll(() => asked).toBe('QN_ROOMS');
  await touch('Retour');
  await page.goto(`${office.url}/#/config/`);
  await fillIn('admin', 'gestion');
  await touch('Connexion administrateur');
  await dropDatabase();
  await see('Une synchronisation est en cours');

  page = await context.newPage();
  await page.goto(`${office.url}/#/config/`);
  await fillIn('admin', 'gestion');
  await touch('Connexion administrateur');
  await dropDatabase();
  await see('déjà ouverte dans une autre fenêtre');
});

test('half an import is not worked on: the inspector is led to synchronise again', async () => {
  await setServer();
  faults = { QN_ROOMS: 'error-page' };
  await synchronise('claire', 'visite');
  await see('Échec de la synchronisation');
  await touch('Retour');
  await arriveAt('auth');
  await signIn('claire', 'visite');
  await see("Une erreur est survenue lors de l'importation");

  // Whoever has signed in to synchronise does not get there by the address either.
  await touch('Synchroniser');
  await see('Synchronisation à reprendre');
  await page.evaluate(() => history.replaceState(null, '', '#/Home/'));
  await page.reload();
  await arriveAt('auth');

  faults = {};
  await synchronise('claire', 'visite');
  await see('Synchronisation réussie');
  await touch('Retour');
  await arriveAt('Home');
});

async function setServer(): Promise<void> {
  await touch('Réglages');
  await page.getByLabel('URL du serveur').fill(office.url);
  await touch('Enregistrer');
  await confirm('Changer de serveur');
  await touch('Retour');
}

async function dropDatabase(): Promise<void> {
  await touch('Supprimer la base de données');
  await confirm('Supprimer la base de données');
}

/** What empties the device covers the page at once: however slow its database, nobody leaves before it is done. */
async function confirm(name: string): Promise<void> {
  const button = page.getByRole('dialog').getByRole('button', { name });
  const isCovered = await button.evaluate(async (node: HTMLElement) => {
    node.click();
    await new Promise((resolve) => setTimeout(resolve));
    return document.querySelector('.progress-indicator-layer')?.matches(':modal');
  });
  expect(isCovered).toBe(true);
}

async function fillIn(username: string, password: string): Promise<void> {
  await page.getByLabel('Utilisateur').fill(username);
  await page.getByLabel('Mot de passe').fill(password);
}

async function signIn(username: string, password: string): Promise<void> {
  await fillIn(username, password);
  await touch('Connexion');
}

async function synchronise(username: string, password: string): Promise<void> {
  await fillIn(username, password);
  await touch('Synchroniser');
  await touch('Démarrer');
}

/** Cuts out the text of a dump of the whole device: as long as it stands there, the browser is slow to search. */
async function exportAll(): Promise<string> {
  await touch('Exporter');
  const text = await page.waitForFunction(() => document.querySelector('textarea')?.value);
  await page.locator('textarea').evaluate((area: HTMLTextAreaElement) => (area.value = ''));
  return String(await text.jsonValue());
}

function touch(name: string): Promise<void> {
  return page.getByRole('button', { name, exact: true }).click();
}

function see(text: string): Promise<void> {
  return page.getByText(text).first().waitFor();
}

function arriveAt(route: string): Promise<void> {
  return page.waitForURL(`${office.url}/#/${route}/`);
}

/** Waits until the device could open the application without network. */
async function keptOnDevice(): Promise<void> {
  const isKept = () =>
    page.evaluate(async () => (await navigator.serviceWorker.ready).active?.state === 'activated');
  await expect.poll(isKept).toBe(true);
}
