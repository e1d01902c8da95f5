/*
 * Publishes the notices of a run on the hub and checks what the ring, the headline and the panel
 * make of them together. A notifier carries the notices to the displays, which are built and
 * registered anew before each test. The style sheet and a place in the document are needed because
 * the panel's labels are read only while they are visible. Two tests follow a run that succeeds
 * and one that fails; the others check the words for single errors and figures.
 */
import 'assets/style/application.css';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import DatabaseError from 'platform/database/DatabaseError';
import HttpError from 'platform/http/HttpError';
import { publish } from 'platform/toolkit/hub';
import CodedError from 'orvane/base/CodedError';
import { authError } from 'orvane/security/const/AuthError';
import NotifierSyncProgression from 'synchro/manager/observer/NotifierSyncProgression';
import RunError, { ERROR } from 'synchro/manager/RunError';
import SynchroProgressBar from './bar/SynchroProgressBar';
import SynchroHeadline from './headline/SynchroHeadline';
import SynchroDetailPanel from './panel/SynchroDetailPanel';

const notifier = new NotifierSyncProgression();
let bar: SynchroProgressBar;
let headline: SynchroHeadline;
let panel: SynchroDetailPanel;

beforeEach(() => {
  bar = SynchroProgressBar.create();
  headline = SynchroHeadline.create();
  panel = SynchroDetailPanel.create();
  for (const display of [bar, headline, panel]) {
    document.body.append(display.domNode);
    notifier.add(display);
  }
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});

afterEach(() => {
  // The displays leave the notifier before they are destroyed, so that it holds none of them when
  // the next test adds its own.
  notifier.clear();
  for (const display of [bar, headline, panel]) display.destroy();
});

const status = () => bar.i_status.textContent;
const isFailed = () => bar.i_ring.classList.contains('error');

/** What the panel shows: each label with its state. */
const labels = () =>
  [...panel.domNode.querySelectorAll<HTMLElement>('li, span')]
    .filter((label) => label.checkVisibility())
    .map(({ textContent, classList }) =>
      [textContent, ...classList].join(' ').replace(/ synchro-step| ov-figures/g, ''),
    );

/**
 * Begins and ends the sign-in, which takes the ring to 2.0%.
 */
function signIn(): void {
  publish('sync-service/init');
  publish('sync-service/login');
  publish('sync-service/login', { result: true });
}

/**
 * Receives a table up to its last row but leaves the end of import-data to the test, which can
 * then look at the counters while the table is still open. Five rows give notices of 1 and 5, one
 * row gives a single notice, and an empty table gives none.
 */
function receive(table: string, rows: number): void {
  publish('sync-service/import-init', { table });
  publish('sync-service/import-init', { table, result: true });
  publish('sync-service/import-signatures', { table });
  publish('sync-service/import-table', { table });
  publish('sync-service/import-table', { table, result: true });
  publish('sync-service/import-data', { table });
  // The notices come now and then, not for each row.
  if (rows > 1) publish('sync-service/import-data-line', { table, current: 1, total: rows });
  if (rows) publish('sync-service/import-data-line', { table, current: rows, total: rows });
}

test('a run is followed to its end, and its rows are counted', () => {
  expect(status()).toBe('Démarrer');
  signIn();
  expect([status(), headline.i_title.textContent]).toEqual(['2.0%', 'Connexion au serveur']);

  publish('sync-service/import');
  publish('sync-service/import-list', { result: true, length: 2, tables: ['QN_ROOMS', 'QN_VAT'] });
  receive('QN_ROOMS', 5);
  expect(status()).toBe('58.4%');
  // Skips the first four visible labels to reach the details of the import. All five rows are in,
  // yet the table counter still reads 0/2, because a table counts only once import-data has ended.
  expect(labels().slice(4)).toEqual([
    'Récupération de la liste des tables done',
    '0/2 current',
    'QN_ROOMS current',
    'Envoi des signatures done',
    'Intégration des données current',
    '5/5 done',
  ]);
  publish('sync-service/import-data', { table: 'QN_ROOMS', result: true });
  expect(headline.i_amount.textContent).toBe('Lot 1 sur 2');
  // The empty table sends no row notice but still counts as a table, so the closing message keeps
  // to 5 rows.
  receive('QN_VAT', 0);
  publish('sync-service/import-data', { table: 'QN_VAT', result: true });
  publish('sync-service/import', { result: true });
  publish('sync-service/logout', { result: true });
  publish('sync-service/finished', 1);

  // The ring has no method for 'finished', so it must have reached 100 through the notices before
  // it.
  expect(status()).toBe('100.0%');
  expect(headline.i_title.textContent).toBe('Synchronisation réussie');
  expect(panel.i_message.textContent).toBe(
    'Synchronisation réussie (0 action exportée, 5 données importées en 1 seconde)',
  );
  expect(labels()).toContain('Déconnexion réussie done');
});

test('a failure stays in sight until the next run signs in', () => {
  signIn();
  publish('sync-service/export');
  publish('sync-service/export-connection', { result: false });
  publish('sync-service/export', { result: false });
  const cause = new CodedError('SYNC_PROVIDER-XHR_ERROR', 'HTTP 502');
  publish('sync-service/error', new RunError(ERROR.EXPORT_JOURNAL, cause));
  expect([status(), isFailed()]).toEqual(['10.0%', true]);
  expect(labels()).toContain('Exportation échouée error');
  // The 3 is the number of the step, EXPORT_JOURNAL; the code and the words of the cause follow
  // it.
  expect(panel.i_message.textContent).toBe('3-SYNC_PROVIDER-XHR_ERROR | HTTP 502');

  publish('sync-service/init');
  // The panel forgets the failure as soon as a run is initialised, while the ring waits for login.
  expect([isFailed(), panel.i_message.textContent]).toEqual([true, "Pas d'erreur"]);
  publish('sync-service/login');
  expect([status(), isFailed()]).toEqual(['1.0%', false]);
});

// A bare DatabaseError gives just its message; inside a RunError, the step's number and the
// cause's code come first. The 'SQL' case shows that a detail is preferred to the message.
test.each([
  [new DatabaseError('FULL', 'QuotaExceededError'), /^L’appareil n’a plus de place/],
  [new RunError(ERROR.EXPORT_JOURNAL, new DatabaseError('FULL')), /^3-FULL \| L’appareil n’a plus de place/],
  [new RunError(ERROR.IMPORT_DATA, new DatabaseError('SQL', 'no such table')), /^8-SQL \| no such table$/],
])('the details give the words of %s', (error, words) => {
  publish('sync-service/error', error);
  expect(panel.i_message.textContent).toMatch(words);
});

// The headline shows the text that explain returns. The cases cover a sign-in judged by its code,
// a step without a cause, a device found full after and before sending, a status 413 two causes
// deep, and an error from outside a run.
test.each([
  [
    new RunError(ERROR.LOGIN, authError('CONNECTION_ERROR')),
    /^Erreur de connexion au serveur\. Vérifiez le réseau/,
  ],
  [
    new RunError(ERROR.LOGIN, authError('AUTHENTICATION_ERROR')),
    /incorrect\. Votre mot de passe a peut-être changé/,
  ],
  [
    new RunError(ERROR.IMPORT_SIGNATURES, undefined),
    /^La réception des données s’est interrompue\. Vérifiez/,
  ],
  [
    new RunError(
      ERROR.IMPORT_DATA,
      new CodedError('DATA_ADAPTER-INTEGRATION', '', { cause: new DatabaseError('FULL') }),
    ),
    /^Vos saisies sont envoyées, mais l’appareil n’a plus de place/,
  ],
  [
    new RunError(ERROR.EXPORT_JOURNAL, new DatabaseError('FULL')),
    /^L’appareil n’a plus de place pour la synchronisation ; vos saisies y restent/,
  ],
  [
    new RunError(
      ERROR.EXPORT_JOURNAL,
      new CodedError('SYNC_PROVIDER-XHR_ERROR', '', { cause: new HttpError('REFUSED', 'Too large', 413) }),
    ),
    /^Le serveur refuse un envoi aussi volumineux ; rien n’est perdu\. Prévenez/,
  ],
  [new Error('Could not install update'), /^L’appareil n’a pas pu se préparer/],
])('the inspector reads what to do about %s', (error, advice) => {
  publish('sync-service/error', error);
  expect(headline.i_detail.textContent).toMatch(advice);
});

// 6.25 times 10 is 62.5, which rounds to 63 and so reads 6.3%.
test.each([
  [0, '0.0%'],
  [6.25, '6.3%'],
  [18.8, '18.8%'],
  [100, '100.0%'],
])('%d percent reads %s, and no percentage changes nothing', (percent, text) => {
  bar.percent = percent;
  // Must leave the text set just before; if null were taken as 0, the ring would read 0.0% in
  // every case.
  bar.percent = null;
  expect(status()).toBe(text);
});
