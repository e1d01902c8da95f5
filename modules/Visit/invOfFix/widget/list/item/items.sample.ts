/*
 * Stages trades with their components, trades alone, trades in a shared list, and a single
 * component. The items merely announce, so follow() acts as their owner: it writes the tick,
 * refreshes the element or has a component deleted, and the items then redraw through their own
 * subscriptions.
 */
import List from 'core/widget/List';
import { samplePictures } from 'core/widget/samplePictures';
import type { Sample, Stage } from 'orvane/sample';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import { addComponent, addTrade, emptyRoom, kitchen } from '../sampleRoom';
import VisitRoomBuildingTradeItem from './VisitRoomBuildingTradeItem';
import VisitRoomBuildingTradeItemNew from './VisitRoomBuildingTradeItemNew';
import VisitRoomComponentItem from './VisitRoomComponentItem';

/**
 * Undefined if there is no second sample picture; the observations then have no photo.
 */
const picture = samplePictures[1]?.get('donnees') ?? undefined;

function follow(stage: Stage, item: VisitRoomBuildingTradeItem): void {
  item.on('clickDetail', () => stage.log('clickDetail'));
  item.on('clickGeneralState', () => stage.log('clickGeneralState'));
  // The entity keeps 0 or 1, hence Number(). Without refresh() the new value would be stored but
  // the line not redrawn.
  item.on('finishedStateChanged', (trade, finished) => trade.set('finished', Number(finished)).refresh());
  // The item is not removed by hand: it goes when the trade's list reports the deletion.
  item.on('visitRoomComponent-delete', (component) => component._notifyDelete());
  item.on('visitRoomComponent-finishedStateChanged', (component, finished) =>
    component.set('finished', Number(finished)).refresh(),
  );
}

/**
 * The default is evaluated at each call, so each stage gets a kitchen of its own and shares no
 * ticks with another.
 */
function tradesOf(room = kitchen('E', picture)): VisitRoomBuildingTrade[] {
  return [...(room.get('visitRoomBuildingTrades') ?? [])];
}

export default {
  title: 'Éléments d’une pièce, un par un',
  states: {
    'Corps d’état avec leurs composants': (stage) => {
      stage.node.classList.add('ov-column');
      for (const trade of tradesOf()) {
        const item = stage.add(VisitRoomBuildingTradeItem.create());
        item.setVisitRoomBuildingTrade(trade, true);
        follow(stage, item);
      }
    },
    'Corps d’état seuls': (stage) => {
      stage.node.classList.add('ov-column');
      const bare = addTrade(emptyRoom(), 'Électricité');
      // create() goes through the plain setter here, which leaves the components out.
      for (const visitRoomBuildingTrade of [...tradesOf(), bare])
        follow(stage, stage.add(VisitRoomBuildingTradeItem.create({ visitRoomBuildingTrade })));
    },
    'Dans une liste commune': (stage) => {
      const externalList = stage.add(List.create({ height: '36rem' }));
      for (const trade of tradesOf()) {
        const item = VisitRoomBuildingTradeItemNew.create();
        // The item joins the list before it is told of it, because its components are placed by
        // counting from its own position there.
        externalList.addItem(item, undefined, true);
        item.setVisitRoomBuildingTrade(trade, true);
        item.externalList = externalList;
        follow(stage, item);
      }
    },
    'Un composant': (stage) => {
      // 'Placard' has neither a present nor a former state, so its wear button is read-only and
      // the stage listens to the other four buttons.
      const component = addComponent(addTrade(emptyRoom(), 'Menuiserie'), 'Placard');
      const item = stage.add(VisitRoomComponentItem.create({ visitRoomComponent: component }));
      for (const event of ['clickEdit', 'clickDetail', 'clickDelete', 'clickComment'] as const)
        item.on(event, () => stage.log(event));
    },
  },
} satisfies Sample;
