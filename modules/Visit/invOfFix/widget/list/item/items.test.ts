/*
 * Checks the items through the DOM they draw and the events they send, on rooms built in memory.
 * The first test covers a single component, the second a trade that holds its components itself,
 * the third trades whose components stand in a shared list.
 */
import { expect, onTestFinished, test } from 'vitest';
import List from 'core/widget/List';
import { STATES } from 'invOfFix/widget/sampleStates';
import type Widget from 'platform/toolkit/Widget';
import { addComponent, addTrade, emptyRoom, observation } from '../sampleRoom';
import VisitRoomBuildingTradeItem from './VisitRoomBuildingTradeItem';
import VisitRoomBuildingTradeItemNew from './VisitRoomBuildingTradeItemNew';
import VisitRoomComponentItem from './VisitRoomComponentItem';

/**
 * The widget is in the document while the test runs, and is destroyed at its end even when an
 * expectation fails.
 */
function show<W extends Widget>(widget: W): W {
  document.body.append(widget.domNode);
  onTestFinished(() => widget.destroy());
  return widget;
}

/**
 * Labels come in document order, so comparing them checks the order as well as the presence.
 */
const labels = (node: Element) =>
  [...node.querySelectorAll('.element-name :is(.element-label, .element-link)')].map(
    (label) => label.textContent,
  );

test('a component shows what it is, and each touch tells of it once however often it was redrawn', () => {
  const comments = [observation('O', 'Un éclat')];
  // Four works but two different articles, hence the '2' expected below.
  const sink = addComponent(addTrade(emptyRoom(), 'Plomberie'), 'Évier', {
    works: [1, 1, 2, null],
    comments,
  });
  const item = show(VisitRoomComponentItem.create());
  const told: unknown[] = [];
  // Records whether the very same object came along, rather than the object itself.
  for (const event of ['clickGeneralState', 'finishedStateChanged', 'clickEdit'] as const)
    item.on(event, (component, ...more) => told.push([event, component === sink, ...more]));
  const tap = () =>
    ['.wear-state', '.wear-tick', '[aria-label=Modifier]'].forEach((name) =>
      item.domNode.querySelector<HTMLElement>(name)?.click(),
    );
  // No component is set yet, so this round must leave `told` empty.
  tap();
  item.visitRoomComponent = sink;
  expect([
    item.i_quantity.textContent,
    item.i_nbWorks.textContent,
    item.i_generalStateLabel.textContent,
    item.m_wearButton.readonly,
    told,
  ]).toEqual(['(1 U)', '2', '', true, []]);
  // The former state unlocks the button. The further refreshes would expose listeners added by
  // drawing, as repeated events after the next tap.
  sink.set('prevGeneralState', STATES.good).refresh();
  for (let times = 0; times < 3; times++) sink.refresh();
  tap();
  expect(told).toEqual([
    ['clickGeneralState', true],
    ['finishedStateChanged', true, true],
    ['clickEdit', true],
  ]);
  // The tick was announced as true, yet `finished` is still 0: setting it is left to the listener,
  // and there is none here that does.
  expect([item.i_generalStateLabel.textContent, sink.get('finished')]).toEqual(['Bon état', 0]);

  // A new observation does not drive the old one away.
  sink.get('visitComments')?.push(observation('N', 'Fendu'));
  // The push came without refresh(), so it is the list's own event that redraws.
  expect(Array.from(item.domNode.querySelectorAll('.comment-text'), (text) => text.textContent)).toEqual([
    'Un éclat',
    'Fendu',
  ]);
});

test('a trade shows its components only when asked to, and follows their list', () => {
  const trade = addTrade(emptyRoom(), 'Plomberie');
  const siphon = addComponent(trade, 'Siphon', { before: STATES.good });
  const item = show(VisitRoomBuildingTradeItem.create({ visitRoomBuildingTrade: trade }));
  expect(labels(item.domNode)).toEqual(['Plomberie']);
  // Asked twice on purpose: leftover items or a second subscription would show as doubled lines.
  item.setVisitRoomBuildingTrade(trade, true);
  item.setVisitRoomBuildingTrade(trade, true);
  addComponent(trade, 'Évier', {}, 0);
  expect(labels(item.domNode)).toEqual(['Plomberie', 'Évier', 'Siphon']);
  const told: unknown[] = [];
  item.on('visitRoomComponent-commentUpdate', (component) => told.push(component));
  for (const button of item.domNode.querySelectorAll<HTMLElement>('[aria-label=Observation]')) button.click();
  // One event from each component, including the one inserted after the item was built.
  expect(told).toHaveLength(2);
  siphon._notifyDelete();
  expect(labels(item.domNode)).toEqual(['Plomberie', 'Évier']);
});

test('in a common list, components stand in their order below their trade, and leave with it', () => {
  const room = emptyRoom();
  const list = show(List.create());
  const [joinery, plumbing] = ['Menuiserie', 'Plomberie'].map((label) => {
    const trade = addTrade(room, label);
    addComponent(trade, `${label} 2`);
    const item = VisitRoomBuildingTradeItemNew.create();
    list.addItem(item);
    item.setVisitRoomBuildingTrade(trade, true);
    // The trade is set but the list is not yet known to the item, so its components must still be
    // absent.
    expect(labels(list.domNode)).not.toContain(`${label} 2`);
    item.externalList = list;
    // Added last but at position 0, so 'Menuiserie 1' comes before 'Menuiserie 2' only if the
    // index is kept.
    addComponent(trade, `${label} 1`, {}, 0);
    return item;
  });
  expect(labels(list.domNode)).toEqual([
    'Menuiserie',
    'Menuiserie 1',
    'Menuiserie 2',
    'Plomberie',
    'Plomberie 1',
    'Plomberie 2',
  ]);
  // Destroying the first trade must take its two components out of the shared list as well; the
  // second trade loses only 'Plomberie 1'.
  joinery?.destroy();
  plumbing?.removeVisitRoomComponent(0);
  expect(labels(list.domNode)).toEqual(['Plomberie', 'Plomberie 2']);
});
