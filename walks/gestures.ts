import type { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';

/** Only a walk that has lost its way waits this long for a gesture, however busy the machine is. */
const PATIENCE = 240_000;

let page: Page;

/** The inspector's gestures go to this page from now on. */
export function turnTo(opened: Page): Page {
  page = opened;
  page.setDefaultTimeout(PATIENCE);
  return page;
}

export async function setServer(): Promise<void> {
  await changeServer(origin());
  await touch('Retour');
}

export async function changeServer(address: string): Promise<void> {
  await touch('Réglages');
  await page.getByLabel('URL du serveur').fill(address);
  await touch('Enregistrer');
  await confirm('Changer de serveur');
}

export async function dropDatabase(): Promise<void> {
  await touch('Supprimer la base de données');
  await confirm('Supprimer la base de données');
}

/** What empties the device covers the page at once: however slow its database, nobody leaves before it is done. */
export async function confirm(name: string): Promise<void> {
  const button = page.getByRole('dialog').getByRole('button', { name });
  const isCovered = await button.evaluate(async (node: HTMLElement) => {
    node.click();
    await new Promise((resolve) => setTimeout(resolve));
    return document.querySelector('.progress-indicator-layer')?.matches(':modal');
  });
  expect(isCovered).toBe(true);
}

export async function fillIn(username: string, password: string): Promise<void> {
  await page.getByLabel('Utilisateur').fill(username);
  await page.getByLabel('Mot de passe').fill(password);
}

export async function signIn(username: string, password: string): Promise<void> {
  await fillIn(username, password);
  await touch('Connexion');
}

export async function synchronise(username: string, password: string): Promise<void> {
  await fillIn(username, password);
  await touch('Synchroniser');
  await touch('Démarrer');
}

/** Cuts out the text of a dump of the whole device: as long as it stands there, the browser is slow to search. */
export async function exportAll(): Promise<string> {
  await touch('Exporter');
  const text = await page.waitForFunction(() => document.querySelector('textarea')?.value);
  await page.locator('textarea').evaluate((area: HTMLTextAreaElement) => (area.value = ''));
  return String(await text.jsonValue());
}

/** Asked inside the page: fetching the text of a whole dump again and again would slow what is waited for. */
export async function restored(): Promise<void> {
  await page.waitForFunction(() => document.querySelector('textarea')?.value === '');
}

export function touch(name: string): Promise<void> {
  return page.getByRole('button', { name, exact: true }).click();
}

/** By finger, on a device that has a touch screen. */
export function tap(name: string | RegExp, within: Page | Locator = page): Promise<void> {
  return button(name, within).tap();
}

/** Two touches before anything could be drawn, as a cold hand makes them. */
export async function doubleTap(name: string | RegExp, within: Page | Locator = page): Promise<void> {
  const target = button(name, within);
  await target.tap({ trial: true });
  const box = await target.boundingBox();
  if (!box) throw new Error(`"${name}" is not on the screen`);
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await Promise.all([page.touchscreen.tap(x, y), page.touchscreen.tap(x, y)]);
}

export function button(name: string | RegExp, within: Page | Locator = page): Locator {
  return within.getByRole('button', { name, exact: true });
}

/** The popup of that title. */
export function popup(title: string | RegExp): Locator {
  return page.getByRole('dialog', { name: title, exact: true });
}

/** From the home screen, whatever the visit's day; ends on its sheet. */
export async function openVisit(number: string): Promise<void> {
  await tap("Accéder à l'état des lieux", await findVisit(number));
  await arriveAt('MeetingDetail');
}

/** The unfolded card of a visit, on a tablet's home screen. */
export async function findVisit(number: string): Promise<Locator> {
  const card = page.locator('.MeetingDetailItem', { hasText: `n°${number}` });
  for (const day of await page.locator('.MeetingItem').all()) {
    if (await card.count()) break;
    await day.tap();
  }
  const head = card.getByRole('button', { expanded: false });
  if (await head.count()) await head.tap();
  return card;
}

/** In the popup of an observation: a photo, a text, and "Ok". */
export async function observe(text: string): Promise<void> {
  const [camera] = await Promise.all([page.waitForEvent('filechooser'), tap('Changer la photo')]);
  await camera.setFiles('back-office/demonstration/photos/cuisine.jpeg');
  await page.locator('.new-photo img[src]').waitFor();
  await page.getByLabel('Nouveau commentaire').fill(text);
  await doubleTap('Ok');
  await button(/Avec photo/)
    .filter({ hasText: text })
    .waitFor();
}

/** A room of the menu, or the line of a trade or a component. */
export function line(name: string): Locator {
  return page.getByRole('group', { name, exact: true });
}

/** Straight to a screen, as a bookmark does. */
export async function goTo(route: string, idVisit?: number): Promise<void> {
  await page.goto(`${origin()}/#/${route}/${idVisit ? `idVisit/${idVisit}/` : ''}`);
  await page.reload();
  await arriveAt(route);
}

export function see(text: string): Promise<void> {
  return page.getByText(text).first().waitFor();
}

/** The screen stands, whatever its parameters. */
export async function arriveAt(route: string): Promise<void> {
  await page.waitForURL(({ hash }) => hash.startsWith(`#/${route}/`));
  await page.locator('.ov-frame > :not(.ov-start-failure)').waitFor();
  await page.locator('.progress-indicator-layer[open]').waitFor({ state: 'detached' });
}

/** Waits until the device could open the application without network. */
export async function keptOnDevice(): Promise<void> {
  const isKept = () =>
    page.evaluate(async () => (await navigator.serviceWorker.ready).active?.state === 'activated');
  await expect.poll(isKept).toBe(true);
}

/** The back office that has served the page. */
function origin(): string {
  return new URL(page.url()).origin;
}
