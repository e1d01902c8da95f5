/*
 * Plays a run on a SyncProgression and follows it through the hub: percentages and step names
 * reach the view's two setters, and the test reads back the texts and classes they leave.
 */
import { expect, test } from 'vitest';
import { subscribe } from 'platform/toolkit/hub';
import SyncProgression from 'synchro/service/observer/SyncProgression';
import SynchronizationView from './SynchronizationView';

test('the plain screen shows each step as a run goes on, and starts afresh with the next run', () => {
  const view = SynchronizationView.create();
  const progression = new SyncProgression();
  view.own(subscribe('sync-progression/state', (percent) => (view.progression = percent)));
  view.own(subscribe('sync-progression/step', (step) => (view.step = step)));
  // Drops the first class of each label and takes the rest as its state, so an unmarked label ends
  // in a colon and a space.
  const states = () =>
    [view.i_step_connection, view.i_step_export, view.i_export_status, view.i_export_result].map(
      ({ textContent, classList }) => `${textContent}: ${[...classList].slice(1).join(' ')}`,
    );

  progression.login(1);
  progression.login(2, { result: true });
  progression.exportConnection(5.2);
  progression.exportConnection(6, { result: true });
  progression.startExport(10, { result: false });
  expect(view.i_synchro_status.textContent).toBe('10%');
  expect(states()).toEqual([
    'Connexion au serveur: done',
    'Exportation des données: error',
    'Connexion OK: done',
    'Export KO: error',
  ]);

  // A new run resets texts and marks together, so the failed export leaves no trace in these
  // labels.
  progression.initialization();
  expect(states()).toEqual([
    'Connexion au serveur: ',
    'Exportation des données: ',
    'Connexion...: ',
    'Export...: ',
  ]);
  view.destroy();
});
