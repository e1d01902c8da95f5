/*
 * Lets the detail popups for a component, a room and a tenant be opened and tried by hand. Each is
 * created on the stage with what it offers, prefilled through its values, and writes its answer to
 * the log as JSON.
 */
import Civility from 'core/entity/Civility';
import Localization from 'core/entity/Localization';
import opener from 'core/widget/popup/sampleOpener';
import { sampleStates } from 'invOfFix/widget/sampleStates';
import type { Sample } from 'orvane/sample';
import PopupComponentDetailSetting from './PopupComponentDetailSetting';
import PopupRoomDetailSetting from './PopupRoomDetailSetting';
import PopupTenantDetailSetting from './PopupTenantDetailSetting';

export default {
  title: 'Détails à saisir',
  states: {
    'D’un composant': (stage) => {
      // Ids count from 1, so the idLocalization 3 set below starts the field on "Sol".
      const localization = ['Mur', 'Plafond', 'Sol', 'Fenêtre'].map((label, index) =>
        new Localization().fromArray({ id: index + 1, label }),
      );
      const popup = stage.add(
        PopupComponentDetailSetting.create({ localization, generalStates: sampleStates }),
      );
      popup.values = { commissioningDate: '2012-09-01', quantity: 2, idLocalization: 3 };
      // The state is an entity, so only its label is logged; with none chosen, JSON.stringify
      // leaves the key out.
      popup.on('popupComponentDetailSetting-submitted', ({ generalState, ...details }) =>
        stage.log(JSON.stringify({ ...details, generalState: generalState?.get('label') })),
      );
      opener(stage, () => popup.show());
    },
    'D’une pièce': (stage) => {
      const popup = stage.add(PopupRoomDetailSetting.create());
      // Measures may be given as text or as numbers. They are set once, outside the opener, so
      // after an answer the popup opens empty.
      popup.values = { commissioningDate: '2012-09-01', floorArea: '9,5', livingArea: 9, height: '2,5' };
      popup.on('popupRoomDetailSetting-submitted', (details) => stage.log(JSON.stringify(details)));
      opener(stage, () => popup.show());
    },
    'D’un locataire': (stage) => {
      const civilities = ['M.', 'Mme'].map((abbreviation) =>
        new Civility().set('abbreviation', abbreviation),
      );
      const popup = stage.add(PopupTenantDetailSetting.create({ civilities }));
      popup.values = { civility: 'Mme', name: 'Pineau', firstName: 'Sophie', phone: '0639980708' };
      popup.on('popupTenantDetailSetting-submitted', (details) => stage.log(JSON.stringify(details)));
      opener(stage, () => popup.show());
    },
  },
} satisfies Sample;
