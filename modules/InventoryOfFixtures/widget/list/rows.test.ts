/*
 * Checks component rows on their own and inside a building trade: their position, their wear
 * button and the events of their four buttons. Rows are made with create and driven through real
 * DOM clicks, and the widget under test is destroyed when the test finishes.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import WearButton from '../button/WearButton';
import BuildingTradeItem from './BuildingTradeItem';
import ComponentItem from './ComponentItem';

test('a component stands where it is put, and its tick validates it', () => {
  const trade = BuildingTradeItem.create({ title: 'Plomberie' });
  onTestFinished(() => trade.destroy());
  const [first, last] = ['Évier', 'Robinet'].map((label) => ComponentItem.create({ label, nbWorks: null }));
  if (!first || !last) return;
  trade.addVisitRoomComponentItem(last);
  // Position 0 puts Évier ahead of Robinet, which was added first.
  trade.addVisitRoomComponentItem(first, 0);
  const labels = () => [...trade.domNode.querySelectorAll('.element-label')].map((node) => node.textContent);
  expect([labels(), first.m_works.label]).toEqual([['Évier', 'Robinet'], '0']);
  expect([trade.removeVisitRoomComponentItem(0), labels()]).toEqual([first, ['Robinet']]);

  last.wearButton = WearButton.create({ checked: true });
  // The second button takes the place of the first, so one tick is found in the row.
  last.wearButton = WearButton.create({ readonly: false });
  const ticks = last.domNode.querySelectorAll<HTMLElement>('.wear-tick');
  ticks[0]?.click();
  expect([ticks.length, last.validated]).toEqual([1, true]);
  // A value that is not a boolean leaves validated as it was.
  last.validated = 'no' as never;
  expect(last.validated).toBe(true);
});

test('each button of a component asks for its own thing', () => {
  const item = ComponentItem.create();
  onTestFinished(() => item.destroy());
  const emit = vi.spyOn(item, 'emit');
  for (const button of [item.m_modify, item.m_comment, item.m_works, item.m_delete]) button.domNode.click();
  const asked = ['Modify', 'Comment', 'Detail', 'Delete'].map((name) => `componentItem-click${name}`);
  expect(emit.mock.calls.map(([event]) => event)).toEqual(asked);
});
