/*
 * Puts the element cards on a sample stage, for looking at them and trying their touches. One
 * state shows a room, a component and a trade through the single card that takes any of them; the
 * other gives each its own card. Both take their elements from the sample census, with
 * observations added before the cards are made, and log the events that the cards emit.
 */
import type { Sample, Stage } from 'orvane/sample';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import List from 'observer/List';
import observation from 'visit/comment/sampleObservation';
import type { Inspected, VisitChildElement } from 'visit/estate/elements';
import { nodesOf, sampleCensus } from '../sampleCensus';
import { EVENTS } from './AbstractElementDetail';
import VisitChildElementLite from './VisitChildElementLite';
import VisitRoomBuildingTradeDetailLite from './VisitRoomBuildingTradeDetailLite';
import VisitRoomComponentDetailLite from './VisitRoomComponentDetailLite';
import VisitRoomDetailLite from './VisitRoomDetailLite';

/** A kitchen, a trade in it and one of its components, each with observations. */
function elements() {
  // The positions are tied to the contents of the sample census: first room of the first module,
  // second trade of that room, first component of that trade. A missing step yields undefined and
  // ends in the error below, instead of a card that is half empty.
  const room = nodesOf(sampleCensus(), ESTATE_TYPE.MODULE)[0]?.get('visitRooms')?.get(0);
  const trade = room?.get('visitRoomBuildingTrades')?.get(1);
  const component = trade?.get('visitRoomComponents')?.get(0);
  if (!room || !trade || !component) throw new Error('The sample census has no component');
  observe(room, observation('N', 'Repeinte par le locataire.', true));
  observe(trade, observation('O', 'Joint à refaire sous l’évier.'));
  // Two observations on one element, so that the card has more than one text to place.
  observe(component, observation('O', 'Rayures.'), observation('N', 'Rayures, bonde fuyante.', true));
  return { room, trade, component };
}

/**
 * Puts a new list in place of the one that the element had, so all the observations of an element
 * must come in one call.
 */
function observe(element: Inspected, ...comments: ReturnType<typeof observation>[]): void {
  element.set('visitComments', new List(comments));
}

/**
 * The names in the loop are those of VisitChildElementLite, which differ from the shared EVENTS
 * that the separate cards emit.
 */
function showAny(stage: Stage, element: VisitChildElement, readOnly = false): void {
  const card = stage.add(VisitChildElementLite.create({ visitChildElement: element }));
  card.setReadOnly(readOnly);
  for (const event of ['photo-click', 'newVisitComment-click', 'oldVisitComment-click'] as const)
    card.on(event, () => stage.log(event));
}

export default {
  title: 'Recensement : détail d’un élément',
  states: {
    'Pièce, composant et corps d’état, une même fiche': (stage) => {
      stage.node.classList.add('ov-column');
      const { room, trade, component } = elements();
      showAny(stage, room);
      // The component is the read-only one, next to two cards that can be edited.
      showAny(stage, component, true);
      showAny(stage, trade);
    },
    'Une fiche pour chacun': (stage) => {
      stage.node.classList.add('ov-column');
      const { room, trade, component } = elements();
      // The trade is given a colour, which shows that its card takes the owner's choice; the
      // component beside it is given none.
      const cards = [
        VisitRoomDetailLite.create({ visitRoom: room }),
        VisitRoomComponentDetailLite.create({ visitRoomComponent: component }),
        VisitRoomBuildingTradeDetailLite.create({ visitRoomBuildingTrade: trade, color: '#2f6f8f' }),
      ];
      for (const card of cards) for (const event of EVENTS) stage.add(card).on(event, () => stage.log(event));
    },
  },
} satisfies Sample;
