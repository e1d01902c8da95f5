/*
 * Follows a device from its first start through setting up, synchronising, working offline,
 * emptying and recovering. One office and one browser serve all tests, while each test gets a new
 * browser context, so it starts with empty storage on the office's first screen. The office
 * consults faults and fills asked at each request; tests change the one and poll the other while a
 * synchronisation runs. Both are cleared after each test, since the office lives on.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { resolve } from 'node:path';
import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { accounts, demonstration } from '../back-office/demonstration/index.ts';
import { startBackOffice, type BackOffice, type Fault } from '../back-office/server.ts';
import { findBrowser } from '../scripts/browser.mjs';
import {
  arriveAt,
  confirm,
  dropDatabase,
  exportAll,
  fillIn,
  keptOnDevice,
  restored,
  see,
  setServer,
  signIn,
  synchronise,
  touch,
  turnTo,
} from './gestures.ts';

let folder: string;
let office: BackOffice;
let browser: Browser;
/**
 * A test may put another context or page in these variables; afterEach reports on and closes
 * whichever stands there last.
 */
let context: BrowserContext;
let page: Page;
/** What goes wrong, by the table that is asked for. */
let faults: Record<string, Fault> = {};
/** The tables that were asked for. */
let asked: string[] = [];

beforeAll(async () => {
  folder = await mkdtemp(resolve('.local-first-day-'));
  office = await startBackOffice({
    agency: () => ({ accounts, tables: demonstration(new Date()) }),
    folder,
    fault: (_action, step) => {
      asked.push(step);
      // A table without an entry yields undefined, and its request goes the normal way.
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
  page = turnTo(await context.newPage());
  await page.goto(office.url);
});

afterEach(async ({ task }) => {
  // The snapshot has to be taken before the context closes, for the page is gone afterwards.
  if (task.result?.state === 'fail') {
    console.log(`The walk has ended at ${page.url()}:\n${await page.locator('body').ariaSnapshot()}`);
  }
  faults = {};
  asked = [];
  await context.close();
});

test('the sign-in stands without the screens behind it, which are asked for again once the network is back', async () => {
  const screens = /\/application-[^/]*\.js$/;
  // Routed before the reload, so that the sign-in is loaded anew while the files of the other
  // screens fail.
  await page.route(screens, (request) => request.abort('internetdisconnected'));
  await page.reload();
  await page.getByLabel('Utilisateur').waitFor();
  await touch('Réglages');
  await see('Cet écran n’a pas pu s’ouvrir');
  await touch('Retour');

  await page.unroute(screens);
  // Opens the settings again, which can work only if the screens that failed are requested a
  // second time.
  await setServer();
});

test('a new device reads the screens before it keeps the application for later', async () => {
  // The page from beforeEach may have loaded everything and registered its service worker already,
  // so this test needs a context that has seen nothing.
  await context.close();
  context = await browser.newContext({ locale: 'fr-FR' });
  page = turnTo(await context.newPage());
  let letThrough: (() => void) | undefined;
  await page.route(/\/application-[^/]*\.js$/, (request) => {
    // The request is neither continued nor aborted here, so it hangs until the test calls this
    // function; that it is defined also tells that the request has been made.
    letThrough = () => void request.continue();
  });
  await page.goto(office.url);
  await expect.poll(() => letThrough).toBeDefined();
  // Long enough for the browser to have begun.
  await page.evaluate(() => fetch('/service-worker.js'));
  // While the screens are still held back, no service worker may be registered; it has to come
  // once they are let through.
  expect(await page.evaluate(async () => (await navigator.serviceWorker.getRegistrations()).length)).toBe(0);

  letThrough?.();
  await keptOnDevice();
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

  // Without this wait the network could be cut before the application is stored, and the later
  // reload would have nothing to load from.
  await keptOnDevice();
  // A colleague looks in, another one at the settings: the rows on the device are still Claire's.
  await page.goto(`${office.url}/#/auth/`);
  await signIn('karim', 'visite');
  await arriveAt('Home');
  await page.goto(`${office.url}/#/auth/`);
  await fillIn('solene', 'visite');
  await touch('Réglages');
  await see('Espace administrateur');

  await context.setOffline(true);
  await page.goto(`${office.url}/#/auth/`);
  // Offline the office cannot be asked, so a wrong password gets a message that names the network
  // too, unlike the refusal above.
  await signIn('claire', 'visites');
  await see('Vérifiez le mot de passe et le réseau');
  await signIn('claire', 'visite');
  await arriveAt('Home');
  await page.getByRole('button', { name: "Accéder à l'état des lieux" }).first().waitFor();

  await page.goto(`${office.url}/#/auth/`);
  // The new address differs only after the #, which does not load the page again; the reload does,
  // and offline it must come from the device.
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
  // Swaps the width and height given in beforeEach. What was typed must survive the change to the
  // landscape layout.
  await page.setViewportSize({ width: 1180, height: 820 });
  await page.locator('.ORVANE-Landscape').waitFor();
  expect(await page.getByLabel('Utilisateur').inputValue()).toBe('claire');
  await page.goForward();
  await see('Paramétrage général');
  await page.reload();
  await see('Paramétrage général');
});

test('the settings of a synchronised device open to an administrator alone', async () => {
  // On a device not yet synchronised the settings open without a password, as this gesture relies
  // on; after the synchronisation they ask for one.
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
  await openAsAdministrator('dump');
  await touch('Export/Import');
  const copy = await exportAll();
  await touch('Retour');
  await dropDatabase();
  await touch('Export/Import');
  // The export must have lost the visits, or the restored copy would prove nothing.
  expect(await exportAll()).not.toContain('QN_VISITS');

  // exportAll has emptied the text field, so this imports an empty text and must be refused.
  await touch('Importer');
  await see('Ce dump est illisible');
  await touch('Ok');
  const text = page.locator('textarea');
  // Setting the value fires no input event, so the import has to read the field itself when its
  // button is touched.
  await text.evaluate((area: HTMLTextAreaElement, pasted) => (area.value = pasted), copy);
  await touch('Importer');
  await see(`claire, ${office.url}`);
  await confirm('Importer');
  await restored();
  // Compared before expect sees them, so a failure reports false and not the difference of two
  // whole dumps.
  expect((await exportAll()) === copy).toBe(true);
});

test('a device is not emptied while a synchronisation fills it', async () => {
  await setServer();
  // The request for this table gets no answer, which keeps the synchronisation open for the rest
  // of the test.
  faults = { QN_ROOMS: 'silence' };
  await synchronise('claire', 'visite');
  await see('Réception des données');
  // By then the device has the parameters that close its settings.
  await expect.poll(() => asked).toContain('QN_ROOMS');
  await touch('Retour');
  // Only the part after the # changes, so the page stays loaded and its synchronisation goes on
  // while the settings are open.
  await openAsAdministrator('config');
  await dropDatabase();
  await see('Une synchronisation est en cours');

  // A second window of the same context shares the device's storage with the first, which stays
  // open and goes on synchronising.
  page = turnTo(await context.newPage());
  await page.goto(office.url);
  await fillIn('karim', 'visite');
  await touch('Synchroniser');
  await see('déjà ouverte dans une autre fenêtre');
  // The first window is still Claire's.
  await page.reload();
  // Karim's refused attempt must not have replaced the name that the device remembers.
  expect(await page.getByLabel('Utilisateur').inputValue()).toBe('claire');
  await openAsAdministrator('config');
  await dropDatabase();
  await see('déjà ouverte dans une autre fenêtre');
});

test('half an import is not worked on: the inspector is led to synchronise again', async () => {
  await setServer();
  faults = { QN_ROOMS: 'error-page' };
  await synchronise('claire', 'visite');
  await see('Échec de la synchronisation');
  await touch('Retour');
  // The failed import leads back to the sign-in; after a whole one the same button leads to Home.
  await arriveAt('auth');
  await signIn('claire', 'visite');
  await see("Une erreur est survenue lors de l'importation");

  // Whoever has signed in to synchronise does not get there by the address either.
  await touch('Synchroniser');
  await see('Synchronisation à reprendre');
  // replaceState changes the address without a hashchange event, so the application first meets
  // the route on the reload, as if it had been typed in.
  await page.evaluate(() => history.replaceState(null, '', '#/Home/'));
  await page.reload();
  await arriveAt('auth');

  // With the office answering normally again, a full synchronisation has to lift the block.
  faults = {};
  await synchronise('claire', 'visite');
  await see('Synchronisation réussie');
  await touch('Retour');
  await arriveAt('Home');
});

/** The sign-in has the same fields: what stands in them is gone once this screen has taken its place. */
async function openAsAdministrator(route: string): Promise<void> {
  await page.goto(`${office.url}/#/${route}/`);
  await see('Espace administrateur');
  await fillIn('admin', 'gestion');
  await touch('Connexion administrateur');
}
