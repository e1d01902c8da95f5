/*
 * Lets a room be picked among tiles that are filtered by typed words and by a checkbox. The popup
 * filters nothing itself: it emits `onFilter`, and the sample answers by computing the list again
 * and handing it back through `setData`.
 */
import type { Sample } from 'orvane/sample';
import Button from '../Button';
import { samplePictures } from '../samplePictures';
import PictogramSelectionPopup from './PictogramSelectionPopup';

const rooms =
  `Balcon, Bureau, Buanderie, Cave, Cellier, Chambre 1, Chambre 2, Chambre 3, Couloir, Cour, Cuisine,
  Débarras, Dégagement, Dressing, Entrée, Escalier, Garage, Grenier, Hall, Jardin, Loggia, Mezzanine, Palier, Placard,
  Salle à manger, Salle de bains, Salle d’eau, Séjour, Sous-sol et vide sanitaire, Terrasse, Véranda, WC`.split(
    /,\s*/,
  );
const colors = ['#5b6879', '#a35430', '#4f63a6', '#2b6f9e', '#497a3a'];

export default {
  title: 'Choix par image',
  states: {
    'Trente pièces': (stage) => {
      const popup = stage.add(PictogramSelectionPopup.create() as PictogramSelectionPopup<string>);
      popup.addStandardFilter('roomModel', 'Modèles de pièce');
      // Picture, colour and count are given before the filters run, so a tile keeps them whatever
      // is typed: "Cave", at index 3, has the count 3 with or without a search. With `models` on,
      // indexes 0, 4, 8 and so on drop out, their count being 0.
      const list = (keywords = '', models = false) =>
        rooms
          .map((label, index) => ({
            label,
            value: label,
            image: samplePictures[index % samplePictures.length],
            color: colors[index % colors.length],
            numericInsert: index % 4,
            counted: `modèles : ${index % 4}`,
          }))
          .filter(({ label }) => label.toLowerCase().includes(keywords.toLowerCase()))
          .filter(({ numericInsert }) => !models || numericInsert > 0);
      popup.on('onFilter', ({ keywords, roomModel }) =>
        popup.setData(list(String(keywords ?? ''), Boolean(roomModel))),
      );
      stage
        .add(Button.create({ label: 'Ajouter une pièce', color: Button.COLOR.WHITE }))
        .on('clickButton', () => {
          // The popup reports no filter change while it is hidden, so the full list is put back
          // here before each showing.
          popup.setData(list());
          // Closing without a choice leaves the promise pending: nothing is logged then, and there
          // is no rejection to handle.
          void popup.show('Ajouter une pièce').then((room) => stage.log(room));
        });
    },
  },
} satisfies Sample;
