/*
 * Checks the element cards in a real page, by the text in sight and by the events that they emit.
 * The first test moves one card from kind to kind, then tries the card made for each kind; the
 * second follows an observation with its photo and touches all the buttons. Both start from sample
 * elements changed so that the cards differ where they should. A listener set up before each test
 * answers requests for view helpers, which the dates need.
 */
import 'assets/style/application.css';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type AbstractHelper from 'orvane/mvc/AbstractHelper';
import { subscribe } from 'platform/toolkit/hub';
import type Widget from 'platform/toolkit/Widget';
import eventually from 'platform/testing/eventually';
import DateHelper from 'core/view/helper/DateHelper';
import ImageHelper from 'core/view/helper/ImageHelper';
import BuildingTrade from 'estate/model/entity/BuildingTrade';
import List from 'observer/List';
import observation from 'visit/comment/sampleObservation';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import { nodesOf, sampleCensus } from '../sampleCensus';
import VisitChildElementLite from './VisitChildElementLite';
import VisitRoomBuildingTradeDetailLite from './VisitRoomBuildingTradeDetailLite';
import VisitRoomComponentDetailLite from './VisitRoomComponentDetailLite';
import VisitRoomDetailLite from './VisitRoomDetailLite';

const HELPERS: Record<string, AbstractHelper> = { date: new DateHelper(), image: new ImageHelper() };

beforeEach(() => {
  // Plays the part of the view manager: a widget that asks for a helper by name gets, at once, a
  // function that passes its values on to process. A name outside HELPERS yields undefined instead
  // of an error.
  const asked = subscribe('view-manager/request-helper', ({ helper, callback }) =>
    callback((...values: never[]) => HELPERS[String(helper)]?.process(...values)),
  );
  // Vitest runs a function returned from beforeEach as the cleanup after the test, so the
  // listeners don't pile up.
  return () => asked.remove();
});

/**
 * The widget has to be in the document, because checkVisibility is false for a detached node and
 * shown would then find nothing.
 */
function show<W extends Widget>(widget: W): W {
  document.body.append(widget.domNode);
  onTestFinished(() => widget.destroy());
  return widget;
}

/** Its title, its facts and its observations, as far as they are in sight. */
const shown = ({ domNode }: Widget) =>
  [...domNode.querySelectorAll('.room-title, .room-area, dl > div, .comment-text')]
    .filter((node) => node.checkVisibility() && node.textContent)
    .map((node) => node.textContent)
    .join('|');

function elements() {
  const room = nodesOf(sampleCensus(), 'L')[0]?.get('visitRooms')?.get(0) as VisitRoom;
  const trade = room.get('visitRoomBuildingTrades')?.get(1);
  const component = trade?.get('visitRoomComponents')?.get(2);
  if (!trade || !component) throw new Error('The kitchen has no plumbing');
  // The parent's label differs from the trade's own, which tells the two cards apart: the shared
  // card reads "Fluides", the trade's card "Plomberie".
  trade.get('buildingTrade')?.set('buildingTradeParent', new BuildingTrade().set('label', 'Fluides'));
  // The null area brings out another difference: "0 m²" on the shared card, an empty row on the
  // room's own card.
  room.fromArray({ floorArea: null, visitComments: new List([observation('O', 'Repeinte.')]) });
  component.set('localization', null);
  return { room, trade, component };
}

test('each card shows the facts of its kind, and nothing of the element before', () => {
  const { room, trade, component } = elements();
  const card = show(VisitChildElementLite.create({ visitChildElement: room }));
  expect(shown(card)).toBe(
    'Cuisine|(0 m²)|Surface réelle0 m²|Surface habitable9,5 m²|Mise en service01/07/1998|Mise hors serviceNC|Repeinte.',
  );
  // The same card moves on to a component. The room's areas and observation have to go, and the
  // null localization leaves its row with the label alone.
  card.visitChildElement = component;
  expect(shown(card)).toBe(
    'Canalisation apparente|(3,5 ml)|Situé sur|Mise en service14/03/2011|Mise hors serviceNC',
  );
  // Once the card shows the trade, the room is changed and refreshed. The card must still read
  // "Fluides", which proves that it no longer follows the room.
  card.visitChildElement = trade;
  room.get('visitComments')?.push(observation('N', 'Ailleurs'));
  room.refresh();
  expect(shown(card)).toBe('Fluides');

  // The list now holds the observation pushed above as well, so this card shows both.
  expect(shown(show(VisitRoomDetailLite.create({ visitRoom: room })))).toBe(
    'Cuisine|Surface réelle|Surface habitable9,5 m²|Mise en service01/07/1998|Repeinte.|Ailleurs',
  );
  expect(shown(show(VisitRoomBuildingTradeDetailLite.create({ visitRoomBuildingTrade: trade })))).toBe(
    'Plomberie',
  );
  const last = show(VisitRoomComponentDetailLite.create({ visitRoomComponent: component }));
  // Changed after the card was made, so the new quantity and observation can only come in through
  // the update that refresh sets off.
  component.fromArray({ quantity: 4, visitComments: new List([observation('O', 'Fuit.')]) }).refresh();
  expect(shown(last)).toMatch(/apparente\|\(4 ml\)\|Situé sur\|.*\|Fuit\.$/);
});

test('a new observation comes with its photo, and each touch tells of the element', async () => {
  const { room } = elements();
  const card = show(VisitChildElementLite.create({ visitChildElement: room }));
  // The live record of the calls to emit. touchAll empties it with splice, so each round reports
  // only its own events.
  const events = vi.spyOn(card, 'emit').mock.calls;
  const written = observation('N', 'Fissure', true);
  room.get('visitComments')?.push(written);
  // The photo arrives some time after the observation, hence the wait.
  await eventually(() => expect(card.m_photo.i_picture.checkVisibility()).toBe(true));
  const touchAll = () => {
    for (const button of card.domNode.querySelectorAll('button')) button.click();
    // Gives the name of the event when it carries this room and false otherwise, so one comparison
    // checks both.
    return events.splice(0).map(([event, element]) => element === room && event);
  };
  // The order is that of the buttons in the page, where the old observation comes before the new
  // one.
  expect(touchAll()).toEqual(['photo-click', 'oldVisitComment-click', 'newVisitComment-click']);
  card.setReadOnly(true);
  written._notifyDelete();
  // Read-only and with the written observation deleted, the card still lets the old observation be
  // touched, and the photo is gone.
  expect([touchAll(), card.m_photo.i_picture.checkVisibility()]).toEqual([['oldVisitComment-click'], false]);
  // Pushed without a refresh: an addition to the list already on the card has to appear by itself,
  // even when the card is read-only.
  room.get('visitComments')?.push(observation('N', 'Rebouchée'));
  expect(shown(card)).toMatch(/Rebouchée$/);
});
