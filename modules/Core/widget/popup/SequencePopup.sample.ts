/*
 * Shows choices made step by step in three settings: a popup that is given its steps when shown, a
 * popup whose steps are added beforehand, and a selection that stays in the page. The steps draw
 * on the lists of trades, rooms and meters below. What is chosen at one step is handed to the list
 * function of the next, so the order of the steps matters. The search box must be named
 * `keywords`, the name under which the lists read its value.
 */
import type { Sample } from 'orvane/sample';
import Button from '../Button';
import type { FilterValue } from '../list/FilterList';
import { samplePictures } from '../samplePictures';
import SequenceSelection from '../selection/SequenceSelection';
import ControlDefinition from './ControlDefinition';
import PictogramDefinition from './PictogramDefinition';
import PopupSequence from './PopupSequence';
import SequencePopup from './SequencePopup';
import Step from './Step';

const trades = {
  'Revêtement de sol': ['Parquet', 'Plinthes', 'Seuil', 'Carrelage'],
  'Menuiserie intérieure': ['Porte', 'Poignée', 'Serrure', 'Placard', 'Étagère', 'Plinthe bois', 'Huisserie'],
  Électricité: ['Prise', 'Interrupteur', 'Point lumineux', 'Tableau électrique', 'Détecteur de fumée'],
  Plomberie: ['Évier', 'Robinet', 'Siphon', 'Radiateur', 'Chauffe-eau', 'Joints'],
};
const rooms = [
  'Entrée',
  'Cuisine',
  'Séjour',
  'Chambre 1',
  'Chambre 2',
  'Salle de bains',
  'WC',
  'Balcon',
  'Cave',
];
const meters = ['EF', 'EC', 'GAZ', 'ELEC', 'CHAUF'].map((code) => `[${code}] Compteur`);

type Trade = keyof typeof trades;

/**
 * Case is ignored, so "plin" finds "Plinthes". The default covers only undefined; `??` also covers
 * null, which `String` would turn into the text "null".
 */
const holds = (text: string, keywords: FilterValue = '') =>
  text.toLowerCase().includes(String(keywords ?? '').toLowerCase());
const isWet = (room: string) => ['Cuisine', 'Salle de bains', 'WC'].includes(room);
/**
 * The remainder starts the pictures over when there are more elements than pictures.
 */
const picture = (index: number) => samplePictures[index % samplePictures.length];

/**
 * The picture follows the place in the full list, so a room keeps its own when the search shortens
 * the list.
 */
const roomStep = new Step<string>(
  ({ keywords }) => rooms.filter((room) => holds(room, keywords)),
  (room) => new PictogramDefinition(room, picture(rooms.indexOf(room)), '#4f63a6'),
);

/** Takes its time, as a long list on an old tablet does. */
const tradeStep = new Step<Trade>(
  ({ keywords }) =>
    new Promise((resolve) => {
      // A trade is kept for its own name or for one of its components: "robinet" finds
      // "Plomberie".
      const found = (Object.keys(trades) as Trade[]).filter((trade) =>
        [trade, ...trades[trade]].some((text) => holds(text, keywords)),
      );
      setTimeout(() => resolve(found), 600);
    }),
  (trade) => new PictogramDefinition(trade, picture(1), '#ffd48c'),
  (_filters, room: string) => new ControlDefinition(`Observation ${room}`, (popup) => popup.hide()),
);

/**
 * Must follow a step that hands on a key of `trades`; with another value there would be no list to
 * filter.
 */
const componentStep = new Step<string>(
  ({ keywords }, trade: Trade) => trades[trade].filter((component) => holds(component, keywords)),
  (component) => new PictogramDefinition(component, null, '#ffd48c'),
);

/**
 * The code in brackets is searched too: "ec" finds both "[EC] Compteur" and "[ELEC] Compteur".
 */
const meterStep = new Step<string>(
  ({ keywords }) => meters.filter((meter) => holds(meter, keywords)),
  (meter) => new PictogramDefinition(meter, null, '#c4beba'),
);

export default {
  title: 'Choix par étapes',
  states: {
    Fenêtre: (stage) => {
      const popup = stage.add(SequencePopup.create() as SequencePopup<string>);
      popup.addSearchBoxFilter('keywords');
      const choices = {
        'Ajouter un composant': [roomStep, tradeStep, componentStep],
        'Ajouter un compteur': [meterStep],
      };
      // Both buttons share one popup, which takes the title and the steps anew at each showing.
      for (const [title, steps] of Object.entries(choices)) {
        stage.add(Button.create({ label: title, color: Button.COLOR.WHITE })).on('clickButton', () => {
          void popup.show(title, steps).then((chosen) => stage.log(chosen));
        });
      }
    },
    'Fenêtre à étapes ajoutées, avec un filtre pour la première': (stage) => {
      const popup = stage.add(PopupSequence.create({ title: 'Observation' }));
      popup.addSearchBoxFilter('keywords');
      // Steps count from 0, so the filter is disabled at the trades and the components and works
      // for the rooms only.
      popup.addStandardFilter('dry', 'Pièces sèches', null, [], [1, 2]);
      // The filters are undefined until one is used, hence the `?.`. With "dry" on, the kitchen,
      // the bathroom and the WC drop out.
      popup.addStep<string>(
        (filters) =>
          rooms.filter((room) => holds(room, filters?.['keywords']) && !(filters?.['dry'] && isWet(room))),
        (room) => ({
          label: room,
          color: '#4f63a6',
          pictogram: picture(rooms.indexOf(room)),
          structData: room,
        }),
      );
      // Without a result function, touching a trade leads on to the components. The fourth
      // function puts a button beside the tiles, which ends the choice at the room.
      popup.addStep<Trade>(
        () => Object.keys(trades) as Trade[],
        (trade) => ({ label: trade, color: '#ffd48c', pictogram: picture(2), structData: trade }),
        undefined,
        (room: string, button, register) => {
          button.label = `Observation ${room}`;
          // The popup hides before it runs this action.
          register(() => stage.log(`Observation ${room}`));
        },
      );
      // The result function makes this the last step: the popup hides, then the component's
      // `structData` is logged.
      popup.addStep<string>(
        (_filters, trade: Trade) => trades[trade],
        (component) => ({ label: component, color: '#ffd48c', structData: component }),
        (component: string) => stage.log(component),
      );
      const button = stage.add(
        Button.create({ label: 'Ajouter une observation', color: Button.COLOR.WHITE }),
      );
      button.on('clickButton', () => void popup.show());
    },
    'Dans un formulaire, plusieurs à la fois': (stage) => {
      const selection = stage.add(SequenceSelection.create());
      selection.addSearchBoxFilter('keywords');
      selection.setPictogramSmall(true).setLastOnly(true).setShowSelected(true).setMultiselection(true);
      // Without a result, `null` is logged as text, since `JSON.stringify` gives no string for
      // undefined.
      selection.on('result-changed', () => stage.log(JSON.stringify(selection.getLastResult() ?? null)));
      selection.start('Pièces', [roomStep]);
    },
  },
} satisfies Sample;
