/*
 * Shows the popups for keys, meters and states, each opened by the shared opener, with their
 * answers written to the stage log. The samples play the owner's part: they fill the popups with
 * tiles, filter them again on each search event and decide what follows a choice.
 */
import type { PictureFile } from 'core/view/helper/ImageHelper';
import opener from 'core/widget/popup/sampleOpener';
import { samplePictures } from 'core/widget/samplePictures';
import type { Sample } from 'orvane/sample';
import { sampleStates } from '../sampleStates';
import PopupKeyAdding from './PopupKeyAdding';
import PopupKeyDetailSetting from './PopupKeyDetailSetting';
import PopupMeterAdding from './PopupMeterAdding';
import PopupStateSetting from './PopupStateSetting';

/**
 * The gaps in the pattern skip the pictures at positions 2 and 4, so the order of samplePictures
 * decides which picture each name gets.
 */
const [door, gas, , water, , building, electricity, heating, key] = samplePictures;
const KEYS = {
  'Porte palière': door,
  'Boîte aux lettres': key,
  'Badge d’immeuble': building,
  Cave: key,
  Garage: key,
  'Local à vélos': key,
};
const METERS = {
  'Eau froide': water,
  'Eau chaude': water,
  Électricité: electricity,
  Gaz: gas,
  'Chauffage urbain': heating,
};

/**
 * Letter case is ignored: 'EAU' keeps 'Eau froide' and 'Eau chaude' among the meters. The default
 * empty keywords keep every entry, and a picture that is undefined becomes null.
 */
const tiles = (pictures: Readonly<Record<string, PictureFile | undefined>>, color: string, keywords = '') =>
  Object.entries(pictures)
    .map(([label, image]) => ({ label, color, image: image ?? null }))
    .filter(({ label }) => label.toLowerCase().includes(keywords.toLowerCase()));

export default {
  title: 'Clés, compteurs et état',
  states: {
    'Une clé à ajouter, puis son nombre': (stage) => {
      const [keys, detail] = [stage.add(PopupKeyAdding.create()), stage.add(PopupKeyDetailSetting.create())];
      keys.setData(tiles(KEYS, '#5b6879'));
      keys.on('popupKeyAdding-search', (keywords) => keys.setData(tiles(KEYS, '#5b6879', keywords)));
      // The popup does not lead to the next one by itself; this listener hides it and opens the
      // quantity popup.
      keys.on('popupKeyAdding-keySelected', ({ label }) => {
        stage.log(String(label));
        keys.hide();
        detail.show();
      });
      detail.on('popupKeyDetailSetting-submitted', (details) => stage.log(JSON.stringify(details)));
      opener(stage, () => keys.show());
    },
    'Un compteur à ajouter': (stage) => {
      const popup = stage.add(PopupMeterAdding.create());
      popup.setData(tiles(METERS, '#2b6f9e'));
      popup.on('popupMeterAdding-search', (keywords) => popup.setData(tiles(METERS, '#2b6f9e', keywords)));
      popup.on('popupMeterAdding-meterSelected', ({ label }) => stage.log(String(label)));
      opener(stage, () => popup.show());
    },
    'Un état à choisir': (stage) => {
      const popup = stage.add(
        PopupStateSetting.create({ title: 'Porte palière', generalStates: sampleStates }),
      );
      // Submitting with no state chosen gives no generalState, hence the fallback text.
      popup.on('popupStateSetting-submitted', ({ generalState }) =>
        stage.log(generalState?.get('label') ?? 'Aucun état'),
      );
      opener(stage, () => popup.show());
    },
  },
} satisfies Sample;
