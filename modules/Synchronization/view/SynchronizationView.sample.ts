/*
 * Shows the plain screen in the middle of sending: 'init' clears the labels, the login succeeds,
 * and the export is left under way at 5%.
 */
import type { Sample } from 'orvane/sample';
import SynchronizationView from './SynchronizationView';

export default {
  title: 'Synchronisation, écran simple',
  states: {
    'Envoi des saisies': (stage) => {
      stage.node.style.height = '100vh';
      const view = stage.add(SynchronizationView.create());
      view.init();
      view.progression = 5.2;
      for (const step of ['init', 'login-start', 'login-end', 'export-connection', 'export-start'])
        view.step = step;
    },
  },
} satisfies Sample;
