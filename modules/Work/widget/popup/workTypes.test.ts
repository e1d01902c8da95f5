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
  const types = () => popup.m_articles.getChildren().map(({ label, color }) => [label, color]);
  const tap = (row: 'm_buildingTrades' | 'm_articles', rank: number) =>
    popup[row].getChildren()[rank]?.i_image.click();
  expect(types()).toEqual([['Murs', 'blue']]);

  void popup.show().then(() => told.push('closed popup'));
  popup.hide();
  popup.keywords = 'vieux';
  const choice = popup.show();
  popup.keywords = 'joint';
  for (const _ of [1, 2]) popup.m_searchButton.domNode.click();
  tap('m_buildingTrades', 1);
  expect(types()).toEqual([
    ['Évier', 'blue'],
    ['Joint', 'green'],
  ]);
  tap('m_articles', 1);
  expect([await choice, told, popup.m_popup.shown]).toEqual([3, ['joint', 'joint'], false]);

  // What was chosen last time does not stand as chosen.
  void popup.show();
  expect(popup.keywords).toBe('');
  expect(popup.m_articles.getChildren().some((tile) => tile.selected)).toBe(false);
  popup.setData({});
  expect([types(), popup.m_buildingTrades.isEmpty()]).toEqual([[], true]);
});

test('a single row tells of searches, of its filter and of the choice', () => {
  const popup = show(PopupSelectWorkType.create() as PopupSelectWorkType<number>);
  const told: unknown[] = [];
  popup.on('popupSelectWorkType-search', (keywords) => told.push(keywords));
  popup.on('popupSelectWorkType-filter', (filter) => told.push(filter));
  popup.on('popupSelectWorkType-workTypeSelected', ({ value }) => told.push(value));
  popup.apply({ keywords: 'mur', filterButton: { label: 'Du composant' } });
  popup.addWorkTypePictogram({ label: 'Murs', value: 1 });
  popup.m_searchButton.domNode.click();
  popup.m_filterButton.domNode.click();
  popup.filter = true;
  popup.m_filterButton.domNode.click();
  popup.m_workTypes.getChildren()[0]?.i_image.click();
  popup.displayFilter = false;
  expect([told, popup.m_filterButton.visible]).toEqual([['mur', false, true, 1], false]);
});
