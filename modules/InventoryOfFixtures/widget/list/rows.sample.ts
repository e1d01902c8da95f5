/*
 * Shows one building trade row with two component rows under it and writes the rows' click events
 * to the stage log. The first component carries a writable wear button, while the second gets a
 * state label and a validated flag instead. Each component is added to the trade before its events
 * are connected.
 */
import type { Sample } from 'orvane/sample';
import WearButton from '../button/WearButton';
import { STATES } from '../sampleStates';
import BuildingTradeItem from './BuildingTradeItem';
import ComponentItem from './ComponentItem';

const { good, normal, wear } = STATES;

export default {
  title: 'Lignes d’une pièce',
  states: {
    'Un corps d’état et ses composants': (stage) => {
      const trade = stage.add(
        BuildingTradeItem.create({
          title: 'Plomberie',
          stateLabel: '2 composants',
          wearButton: WearButton.create({ generalState: normal, prevGeneralState: good }),
        }),
      );
      trade.on('buildingTradeItem-clickDetail', () => stage.log('buildingTradeItem-clickDetail'));
      const tap = WearButton.create({ generalState: wear, prevGeneralState: good, readonly: false });
      const rows = [
        {
          label: 'Robinet mélangeur',
          quantity: 2,
          reference: 'ROB-MEL',
          nbWorks: 1,
          stateLabel: 'Depuis 2020',
          wearButton: tap,
        },
        { label: 'Évier', quantity: 1, reference: 'EVI', stateLabel: 'Bon état', validated: true },
      ].map((settings) => ComponentItem.create(settings));
      for (const row of rows) {
        trade.addVisitRoomComponentItem(row);
        // The suffix completes the event name, so 'Modify' listens to componentItem-clickModify.
        // The const assertion keeps the literal types, without which the built name would be a
        // plain string.
        for (const event of ['Modify', 'Detail', 'Delete'] as const)
          row.on(`componentItem-click${event}`, () => stage.log(`componentItem-click${event}`));
      }
    },
  },
} satisfies Sample;
