/*
 * Shows the synchronisation screen in two states without a server, by publishing the topics of a
 * run by hand. `show` puts up a view, `follow` ties the one notifier to its three displays, and
 * the functions after it publish the steps in their usual order. A view has to follow before the
 * first topic is published, or it misses the start.
 */
import type { Sample, Stage } from 'orvane/sample';
import { publish } from 'platform/toolkit/hub';
import NotifierSyncProgression from 'synchro/manager/observer/NotifierSyncProgression';
import RunError, { ERROR } from 'synchro/manager/RunError';
import DetailedSynchroView from './DetailedSynchroView';

const TABLES = ['QN_PATRIMOINES', 'QN_ROOMS', 'QN_COMPONENTS', 'QNR_FICHIERS'];
const ROWS = 40;

/**
 * All stages share it, which is why `follow` clears it before it adds displays.
 */
const notifier = new NotifierSyncProgression();

function show(stage: Stage): DetailedSynchroView {
  stage.node.style.height = '100vh';
  const view = stage.add(DetailedSynchroView.create());
  view.init();
  // Months count from 0: this is 5 January.
  view.synchroHeadline.showLast(new Date(2026, 0, 5, 17, 42));
  view.on('view-back', () => stage.log('view-back'));
  return view;
}

/** Lets the screen of this stage, and no other, follow what is published. */
function follow({ synchroProgressBar, synchroHeadline, synchroDetailPanel }: DetailedSynchroView): void {
  notifier.clear();
  for (const display of [synchroProgressBar, synchroHeadline, synchroDetailPanel]) notifier.add(display);
}

function startRun(): void {
  publish('sync-service/init');
  publish('sync-service/login');
  publish('sync-service/login', { result: true });
  publish('sync-service/import');
  publish('sync-service/import-list', { result: true, length: TABLES.length, tables: TABLES });
}

async function importTable(table: string): Promise<void> {
  publish('sync-service/import-init', { table });
  publish('sync-service/import-table', { table, result: true });
  publish('sync-service/import-data', { table });
  for (let current = 1; current <= ROWS; current++) {
    // Forty rows at 25 ms take at least one second a table, so the four tables take about the 4
    // seconds that `run` reports at the end.
    await new Promise((resolve) => setTimeout(resolve, 25));
    publish('sync-service/import-data-line', { table, current, total: ROWS });
  }
  publish('sync-service/import-data', { table, result: true });
}

async function run(): Promise<void> {
  startRun();
  // One table after another: the next begins once the last row of the one before is in.
  for (const table of TABLES) await importTable(table);
  publish('sync-service/import', { result: true });
  publish('sync-service/logout', { result: true });
  publish('sync-service/finished', 4);
}

export default {
  title: 'Synchronisation',
  states: {
    'Touchez le cercle': (stage) => {
      const view = show(stage);
      view.on('synchro-start-stop', () => {
        follow(view);
        void run();
      });
    },
    'Réseau perdu pendant l’import': (stage) => {
      const view = show(stage);
      follow(view);
      startRun();
      // The import ends with a failed result before the error itself is published, and no table
      // has been begun by then.
      publish('sync-service/import', { result: false });
      publish(
        'sync-service/error',
        new RunError(ERROR.IMPORT_LIST, { code: 'FLEX_XHR_PROVIDER-UNKNOWN_ERROR' }),
      );
      // Clicks the bar as a user would, to switch the detailed view.
      view.toggleDetailledView_bar.click();
    },
  },
} satisfies Sample;
