/*
 * Checks the two popups for types of work by clicking their tiles and buttons and reading the
 * rows. For the grouped one, it follows the types of the selected trade and the promise of each
 * showing. For the single row, it records the events that reach the host.
 */
import { expect, onTestFinished, test } from 'vitest';
import type Widget from 'platform/toolkit/Widget';
import PopupSelectRoomWorkType from './PopupSelectRoomWorkType';
import PopupSelectWorkType from './PopupSelectWorkType';

function show<W extends Widget>(widget: W): W {
  document.body.append(widget.domNode);
  onTestFinished(() => widget.destroy());
  return widget;
}

const TRADES = [
  { label: 'Peinture', color: 'red', value: [{ label: 'Murs', value: 1 }] },
  {
    label: 'Plomberie',
    value: [
      { label: 'Évier', value: 2 },
      { label: 'Joint', color: 'green', value: 3 },
    ],
  },
];

test('the types follow the trade, and the chosen one answers the last showing alone', async () => {
  const popup = show(PopupSelectRoomWorkType.create() as PopupSelectRoomWorkType<number>);
  const told: unknown[] = [];
  popup.on('search', (keywords) => told.push(keywords));
  popup.setData(TRADES, 'blue');
  const types = () => popup.m_items.records.map(({ label, color }) => [label, color]);
  const tap = (row: 'm_trades' | 'm_items', rank: number) =>
    popup[row].domNode.querySelectorAll<HTMLElement>('.pictogramImage')[rank]?.click();
  // The first trade is selected from the start. 'Murs' has no colour and takes the default,
  // 'blue', not the 'red' of its trade.
  expect(types()).toEqual([['Murs', 'blue']]);

  // Hidden without a choice, this showing must stay unanswered, even once the next one is: 'closed
  // popup' may not turn up in `told`.
  void popup.show().then(() => told.push('closed popup'));
  popup.hide();
  popup.keywords = 'vieux';
  const choice = popup.show();
  popup.keywords = 'joint';
  // Searching twice for the same words tells the host twice.
  for (const _ of [1, 2]) popup.m_search.m_searchButton.domNode.click();
  tap('m_trades', 1);
  expect(types()).toEqual([
    ['Évier', 'blue'],
    ['Joint', 'green'],
  ]);
  tap('m_items', 1);
  // The second type of 'Plomberie' answers with its value, 3, and the popup closes by itself.
  expect([await choice, told, popup.m_popup.shown]).toEqual([3, ['joint', 'joint'], false]);

  // What was chosen last time does not stand as chosen.
  void popup.show();
  expect(popup.keywords).toBe('');
  expect(popup.m_items.domNode.querySelector('.selected')).toBeNull();
  // Data that is no list empties both rows.
  popup.setData({});
  expect([types(), popup.m_trades.records]).toEqual([[], []]);
});

test('a single row tells of searches, of its filter and of the choice', () => {
  const popup = show(PopupSelectWorkType.create());
  const told: unknown[] = [];
  popup.on('popupSelectWorkType-search', (keywords) => told.push(keywords));
  popup.on('popupSelectWorkType-filter', (filter) => told.push(filter));
  popup.on('popupSelectWorkType-workTypeSelected', (entry) => told.push(entry));
  popup.filterButton = { label: 'Du composant' };
  popup.m_search.keywords = 'mur';
  const walls = { label: 'Murs', value: 1 };
  popup.setData([walls]);
  popup.m_search.m_searchButton.domNode.click();
  popup.m_filterButton.domNode.click();
  // A click leaves the state as it is, so the second one tells true because of this line.
  popup.filter = true;
  popup.m_filterButton.domNode.click();
  popup.m_pictogramList.domNode.querySelector<HTMLElement>('.pictogramImage')?.click();
  popup.displayFilter = false;
  expect([told, popup.m_filterButton.visible]).toEqual([['mur', false, true, walls], false]);
});
