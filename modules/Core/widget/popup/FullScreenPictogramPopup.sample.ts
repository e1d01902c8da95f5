/*
 * Shows the full-screen choice of a room model, filled from a short list of names held in memory.
 * The opener fills the panel and shows it; a search fills it again with the names that contain the
 * keywords, whatever their case. The outcome is written to the stage's log.
 */
import ImageHelper from 'core/view/helper/ImageHelper';
import type { Sample } from 'orvane/sample';
import Button from '../Button';
import { samplePictures } from '../samplePictures';
import { unlessClosed } from './closed';
import FullScreenPictogramPopup from './FullScreenPictogramPopup';

const models = [
  'Chambre T2',
  'Chambre T3 avec placard',
  'Chambre mansardée',
  'Chambre accessible',
  'Alcôve',
  'Studio',
];
const address = new ImageHelper().process(samplePictures[0]);

export default {
  title: 'Choix en plein écran',
  states: {
    'Modèle de pièce': (stage) => {
      const panel = stage.add(FullScreenPictogramPopup.create() as FullScreenPictogramPopup<string>);
      const fill = (keywords = '') =>
        panel.setData(
          models
            .filter((label) => label.toLowerCase().includes(keywords.toLowerCase()))
            .map((label, index) => ({
              label,
              value: label,
              image: address,
              numericInsert: 12 - index,
              counted: `composants : ${12 - index}`,
            })),
          '#4f63a6',
        );
      // The numbers follow the filtered order: "Studio" shows 7 in the full list, but 12 when a
      // search leaves it alone.
      panel.on('onSearch', fill);
      panel.m_list.on('onClickItem', () => panel.i_menu.click());
      panel.addContent(Button.create({ label: 'Contenu de la pièce', color: Button.COLOR.WHITE }));
      stage
        .add(Button.create({ label: 'Ajouter une chambre', color: Button.COLOR.WHITE }))
        .on('clickButton', () => {
          // Without keywords all six models return, even if the last search had narrowed them.
          fill();
          const directive = 'Chercher le nom ou le code d’un modèle de pièce :';
          // The chosen value is swapped for a fixed text, so a missing text can stand for a closed
          // panel.
          const answer = unlessClosed(panel.show('Chambre', directive, 'Créer').then(() => 'Créée'));
          void answer.then((text) => stage.log(text ?? 'Fermé'));
        });
    },
  },
} satisfies Sample;
