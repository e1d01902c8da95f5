/*
 * Sets the settings page on a stage in two states, one as in a browser and one with a server that
 * does not answer. Both go through one helper, which logs the view's events and answers a save or
 * a drop with its flash, with no service behind.
 */
import type { Sample, Stage } from 'orvane/sample';
import ConfigurationView from './ConfigurationView';

function show(stage: Stage, address: string): ConfigurationView {
  stage.node.style.height = '100vh';
  const view = stage.add(ConfigurationView.create());
  view.init();
  view.synchroHost = address;
  for (const event of ['view-back', 'synchro-config-save', 'database-dump', 'database-drop'] as const)
    view.on(event, () => stage.log(event));
  view.on('synchro-config-save', () => view.animateSynchroSave());
  view.on('database-drop', () => view.animateDatabaseDrop());
  return view;
}

export default {
  title: 'Paramétrage général',
  states: {
    'Dans un navigateur': (stage) => {
      const view = show(stage, 'https://edl.habitat-rhone.fr');
      view.setUUID('browser (UUID non défini)').setExportImportButtonVisible(true);
    },
    'Serveur injoignable': (stage) => {
      // The address must be set before the error is shown, as the message quotes the field.
      const view = show(stage, 'edl.habitat-rhone.frr');
      view.setUUID('3f8a21c07be94d16');
      view.showConnectionTestError();
    },
  },
} satisfies Sample;
