/*
 * Shows the dump view in two states with no service behind it: export fills in fixed figures, and
 * import logs the answer to the confirmation.
 */
import type { Sample, Stage } from 'orvane/sample';
import DumpView from './DumpView';

const information = { host: 'https://edl.habitat-rhone.fr', username: 'claire', nbTables: 76 };

function show(stage: Stage): DumpView {
  stage.node.style.height = '100vh';
  const view = stage.add(DumpView.create());
  view.init();
  view.on('view-back', () => stage.log('view-back'));
  view.on('dump-export', () => view.apply({ type: 'Export', ...information }));
  view.on('dump-import', () => void view.confirmImport(information).then((yes) => stage.log(String(yes))));
  return view;
}

export default {
  title: 'Dump',
  states: {
    'Dans un navigateur': (stage) => {
      const dump = {
        _header: { version: { application: { code: 'IF' } } },
        localStorage: { host: information.host },
      };
      // Each key given to `apply` is the name of a setter of the view, so a new setter can be
      // tried by adding its key here.
      show(stage).apply({ dumpVisible: true, type: 'Export', ...information, dump });
    },
    'Sur un appareil': (stage) => void show(stage),
  },
} satisfies Sample;
