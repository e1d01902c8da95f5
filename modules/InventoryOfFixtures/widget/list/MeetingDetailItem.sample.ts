/*
 * Sets out the visits of a day in several states to be looked at, with made-up data. `card` builds
 * a visit card from common values, puts it on the stage and logs what it emits. The first state
 * shows the day items instead.
 */
import type { Sample, Stage } from 'orvane/sample';
import type { Settings } from 'platform/toolkit/Widget';
import MeetingItem from 'estate/widget/list/MeetingItem';
import MeetingDetailItem from './MeetingDetailItem';

const { STATE, TYPE } = MeetingDetailItem;

function card(stage: Stage, settings: Settings<MeetingDetailItem>): MeetingDetailItem {
  const place = { code: 'QV-A102', houseTypeLabel: 'T3', building: 'A', stairs: '1', floor: '2' };
  const address = { address1: '14 quai de Versailles', address2: '44000 Nantes' };
  const visit = {
    schedule: '08:30',
    type: TYPE.OUTGOING,
    ifReference: '5002',
    firstName: 'Sophie',
    name: 'Pineau',
  };
  // The settings of a state come last and win over the common ones, as `type` and `name` do under
  // `Noms longs`.
  const item = stage.add(MeetingDetailItem.create({ ...place, ...address, ...visit, ...settings }));
  item.on('visit-open', () => stage.log('Ouvrir'));
  item.on('address-clicked', (...lines) => stage.log(lines.join(', ')));
  return item;
}

export default {
  title: 'Visites du jour',
  states: {
    Jours: (stage) => {
      stage.add(MeetingItem.create({ date: '2026-03-12', invFixQty: 4, selected: true }));
      stage.add(MeetingItem.create({ date: '2026-03-13', invFixQty: 1 }));
    },
    'En cours': (stage) => {
      const item = card(stage, { state: STATE.IN_PROGRESS, digicode: '2961A', location: 'droite' });
      // Filled by hand, since no `visit` is set from which the card would pass the contact on.
      item.m_tenantContactDetail.apply({
        mobilePhone: '06 39 98 07 08',
        email: 'sophie.pineau@courriel.example',
      });
    },
    'Noms longs': (stage) =>
      card(stage, {
        state: STATE.TO_RESCHEDULE,
        type: TYPE.HOUSING_RECOVERY,
        label1: 'Résidence des Anciens Chantiers Navals de la Prairie-au-Duc',
        name: 'de La Rochefoucauld-Montmorency-Çağlayan',
        provisionalAgreement: true,
      }),
    // These are the two states on which the card toggles its detail by itself.
    Closes: (stage) => [STATE.FINISHED, STATE.CANCELED].map((state) => card(stage, { state })),
  },
} satisfies Sample;
