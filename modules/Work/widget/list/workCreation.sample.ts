/*
 * Shows the entry of works in four states: the panel open, the panel closed, the list of entered
 * works, and a lone question about the tenant's share. The first state plays the host's part: it
 * supplies measures, article and price lines, and logs what is submitted.
 */
import type { Sample } from 'orvane/sample';
import WorkDetailSetting from '../detail/WorkDetailSetting';
import WorkCreationDetailItem from './WorkCreationDetailItem';
import WorkCreationList from './WorkCreationList';
import WorkCreationPanel from './WorkCreationPanel';

const LINES = [
  { value: 7, label: 'Bordereau EDL - 12.00 €/m²' },
  { value: 9, label: 'Peintures Roux - 15.00 €/m²' },
];
const MEASURES = [
  { value: 31, label: 'Murs : 31 m²' },
  { value: 12, label: 'Plafond : 12 m²' },
];

/**
 * The first cost is 31 m² at 12.00 €, which makes 372.00.
 */
const WORKS = [
  { code: 'MUR01', labelArticle: 'Peinture murale, deux couches', quantity: '31 m²', cost: '372.00' },
  { code: 'PLO07', labelArticle: 'Remplacement du mitigeur de l’évier', quantity: '1 U', cost: '148.50' },
  {
    code: 'MEN12',
    labelArticle: 'Remise en jeu et ajustement d’une porte palière',
    quantity: '1 U',
    cost: '64.20',
  },
];

export default {
  title: 'Saisie des travaux, par listes',
  states: {
    'Panneau ouvert': (stage) => {
      const panel = stage.add(WorkCreationPanel.create());
      // Serves the first filling and later clicks on the type of work. A click replaces the lines,
      // so the selection falls back to the first, 7.
      const choose = () => {
        panel.apply({ idArticle: 1, code: 'MUR01', label: 'Peinture murale, deux couches' });
        panel.priceScheduleLines = LINES;
      };
      panel.visitRoomMeters = MEASURES;
      panel.open();
      choose();
      panel.tenantPart = 60;
      panel.preselectPriceScheduleLine(9);
      panel.on('workCreationPanel-workTypeClick', choose);
      panel.on('workCreationPanel-submit', (submission) => stage.log(JSON.stringify(submission)));
    },
    'Panneau fermé': (stage) => stage.add(WorkCreationPanel.create()),
    'Travaux saisis': (stage) => {
      const list = stage.add(WorkCreationList.create());
      for (const work of WORKS) {
        const card = WorkCreationDetailItem.create({ ...work, labelPriceSchedule: 'Bordereau EDL' });
        card.on('workCreationDetailItem-modify', () => stage.log(`Modifier ${work.code}`));
        card.on('workCreationDetailItem-delete', () => list.deleteWork(card));
        // Adding a card unfolds it and folds the others, so the last one, MEN12, is open at the
        // end.
        list.addWork(card);
      }
    },
    'À la charge du locataire ?': (stage) => {
      const setting = stage.add(WorkDetailSetting.create({ input: WorkDetailSetting.TYPE.TEXT }));
      setting.directive = 'Indiquez la part du locataire, en pourcentage du coût des travaux.';
      setting.answer = true;
    },
  },
} satisfies Sample;
