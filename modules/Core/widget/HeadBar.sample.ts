/*
 * Shows title bars filled as screens fill them, with icons, labels and separators in the three
 * areas. Signals appear in both forms, as a name that becomes an event and as a function called
 * directly.
 */
import type { Sample, Stage } from 'orvane/sample';
import { markup } from 'platform/toolkit/markup';
import HeadBar from './HeadBar';

const { DIRECTION, ICON } = HeadBar;

function visitBar(stage: Stage): HeadBar {
  const bar = stage.add(HeadBar.create());
  // The name 'return' gets the prefix of icons, so the listener below waits for
  // '_iconClick_return'.
  bar.addIcon(ICON.RETURN, DIRECTION.LEFT, true, 'return');
  bar.on('_iconClick_return', () => stage.log('_iconClick_return'));
  return bar;
}

export default {
  title: 'Barre de titre',
  states: {
    'Pièce d’un état des lieux': (stage) => {
      const bar = visitBar(stage);
      bar.addLabel(markup`EDL n° <b>20418</b>`, DIRECTION.CENTER);
      bar.addLabelSeparator('|', DIRECTION.CENTER);
      bar.addLabel(markup`<b>Logement 0127-B-34</b>`, DIRECTION.CENTER);
      bar.addLabelSeparator('|', DIRECTION.CENTER);
      bar.addLabel(markup`<b>Leïla Benali</b>`, DIRECTION.CENTER);
      bar.addIcon(ICON.MODIFY, DIRECTION.RIGHT, true, () => stage.log('Modifier'));
      // Icons at the right are appended, so this one stands outside the one before it.
      bar.addIcon(ICON.DELETE, DIRECTION.RIGHT, true, () => stage.log('Supprimer'));
    },
    Accueil: (stage) => {
      const bar = stage.add(HeadBar.create());
      bar.addIcon(ICON.REFRESH, DIRECTION.LEFT, false, 'Refresh');
      // Without a direction the label goes to the left area, behind the icon.
      bar.addLabel(markup`Mise à jour <b>hier</b>`);
      bar.addLabel(markup`Connecté en tant que <b>Claire Moreau</b>`, DIRECTION.RIGHT, false, 'userInfos');
    },
    'Titre long à gauche, section du relevé': (stage) => {
      const bar = stage.add(HeadBar.create());
      bar.addIcon(ICON.METER);
      // At the left a later icon goes in front: the return arrow precedes the meter, which was
      // added first.
      bar.addIcon(ICON.RETURN, DIRECTION.LEFT, true, 'return');
      bar.addLabel(markup`<b>Relevé des compteurs, résidence Les Jardins de la Tête d’Or</b>`);
      bar.addIconedLabel(ICON.PLUS, 'Compteur', DIRECTION.RIGHT, true, 'AddButton');
    },
  },
} satisfies Sample;
