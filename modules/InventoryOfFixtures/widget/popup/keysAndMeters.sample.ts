import Button from 'core/widget/Button';
import { samplePictures } from 'core/widget/samplePictures';
import type { Sample, Stage } from 'orvane/sample';
import { sampleStates } from '../sampleStates';
import PopupKeyAdding from './PopupKeyAdding';
import PopupKeyDetailSetting from './PopupKeyDetailSetting';
import PopupMeterAdding from './PopupMeterAdding';
import PopupStateSetting from './PopupStateSetting';

const KEYS = ['Porte palière', 'Boîte aux lettres', 'Badge d’immeuble', 'Cave', 'Garage', 'Local à vélos'];
const METERS = ['Eau froide', 'Eau chaude', 'Électricité', 'Gaz', 'Chauffage urbain'];

const tiles = (labels: readonly string[], color: string, keywords = '') =>
  labels
    .map((label, index) => ({ label, color, image: samplePictures[index % samplePictures.length] ?? null }))
    .filter(({ label }) => label.toLowerCase().includes(keywords.toLowerCase()));

function opener(stage: Stage, popup: { show(): void }): void {
  stage
    .add(Button.create({ label: 'Ouvrir', color: Button.COLOR.WHITE }))
    .on('clickButton', () => popup.show());
}

export default {
  title: 'Clés, compteurs et état',
  states: {
    'Une clé à ajouter, puis son nombre': (stage) => {
      const [keys, detail] = [stage.add(PopupKeyAdding.create()), stage.add(PopupKeyDetailSetting.create())];
      keys.setData(tiles(KEYS, '#5b6879'));
      keys.on('popupKeyAdding-search', (keywords) => keys.setData(tiles(KEYS, '#5b6879', keywords)));
      keys.on('popupKeyAdding-keySelected', ({ label }) => {
        stage.log(String(label));
        keys.hide();
        detail.show();
      });
      detail.on('popupKeyDetailSetting-submitted', (details) => stage.log(JSON.stringify(details)));
      opener(stage, keys);
    },
    'Un compteur à ajouter': (stage) => {
      const popup = stage.add(PopupMeterAdding.create());
      popup.setData(tiles(METERS, '#2b6f9e'));
      popup.on('popupMeterAdding-search', (keywords) => popup.setData(tiles(METERS, '#2b6f9e', keywords)));
      popup.on('popupMeterAdding-meterSelected', ({ label }) => stage.log(String(label)));
      opener(stage, popup);
    },
    'Un état à choisir': (stage) => {
      const popup = PopupStateSetting.create({ title: 'Porte palière', generalStates: sampleStates });
      popup.on('popupStateSetting-submitted', ({ generalState }) =>
        stage.log(generalState?.get('label') ?? 'Aucun état'),
      );
      opener(stage, stage.add(popup));
    },
  },
} satisfies Sample;
