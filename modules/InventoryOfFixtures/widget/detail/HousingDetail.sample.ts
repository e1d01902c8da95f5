/*
 * Shows the home card once with nearly every optional detail filled in, and then as two read-only
 * cards, one for each of two other statuses. The samples share the settings in `HOME` and add or
 * replace only what sets them apart.
 */
import type { Sample, Stage } from 'orvane/sample';
import type { Settings } from 'platform/toolkit/Widget';
import { PREVIOUS_STATE, sampleStates } from '../sampleStates';
import HousingDetail from './HousingDetail';

const HOME: Settings<HousingDetail> = {
  type: HousingDetail.TYPE.OUTGOING,
  date: '2026-03-12',
  time: '08:30',
  companyName: 'Rives Habitat',
  housing: 'Appartement A102',
  houseTypeLabel: 'T3',
  program: 'Les Quais de l’Erdre',
  address1: '14 quai de Versailles',
  address2: '44000 Nantes',
  building: 'A',
  stairs: '1',
  floor: '2',
  generalStates: [...sampleStates, PREVIOUS_STATE],
};

function card(stage: Stage, settings: Settings<HousingDetail>): HousingDetail {
  // The sample's own settings are spread last, so they win over those of `HOME`.
  const card = stage.add(HousingDetail.create({ ...HOME, ...settings }));
  card.on('address-clicked', (...lines) => stage.log(lines.join(', ')));
  // The sample plays the owner here: the card only announces the touched state, and the selector
  // has to be told to show it as chosen.
  card.on('generalState-selected', () => card.m_generalState.showNewStateBox());
  return card;
}

export default {
  title: 'Logement de la fiche de visite',
  states: {
    'En cours, avec tout ce qui peut être su': (stage) =>
      card(stage, {
        state: 'E',
        suitableForDisabled: true,
        digicode: '2961A',
        depositAmount: 850,
        estateSinisterQuantity: 3,
        tenantSinisterQuantity: 1,
        location: 'droite',
        visitComment: 'Le locataire sera représenté par sa fille.',
      }),
    'Terminée, annulée': (stage) => ['V', 'A'].map((state) => card(stage, { state }).setReadOnly(true)),
  },
} satisfies Sample;
