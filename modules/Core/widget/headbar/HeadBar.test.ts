/*
 * Checks in which zone `addItem` puts an item and that a click on its element comes out as its
 * event, then how its accessible name is chosen among description, label and icon.
 */
import { expect, test, vi } from 'vitest';
import HeadBar from './HeadBar';
import HeadBarItem from './HeadBarItem';

test('items stand where they are put and tell of a touch', () => {
  const bar = HeadBar.create({ height: 60 });
  const touched = vi.fn();
  // 7 names no zone, so the item falls back to the left one; the cast is there to get it past the
  // compiler.
  const back = bar.addItem({ label: 'Visites', leftIcon: 'back' }, 7 as never);
  bar.addItem(HeadBarItem.create({ label: 'Séjour' }), HeadBar.POSITION.MIDDLE);
  bar.addItem({ rightIcon: 'menu' }, HeadBar.POSITION.RIGHT);
  back.on('click', touched);
  back.domNode.click();
  expect(touched).toHaveBeenCalledExactlyOnceWith();
  const zones = [bar.i_leftContainer, bar.i_middleContainer, bar.i_rightContainer];
  expect(zones.map(({ textContent }) => textContent.trim())).toEqual(['Visites', 'Séjour', '']);
  expect(bar.domNode.style.height).toBe('60px');
  expect([bar.height, back.label, back.leftIcon, back.rightIcon]).toEqual([60, 'Visites', 'back', '']);
});

test('an item without a label is named by its icon, unless it is told better', () => {
  const item = HeadBarItem.create({ rightIcon: 'menu' });
  document.body.replaceChildren(item.domNode);
  expect(item.domNode).toHaveAccessibleName('Menu');
  item.setLabel('Pièces');
  expect(item.domNode).toHaveAccessibleName('Pièces');
  // With the label emptied the icon would give "Menu" again, but a description goes before both.
  item.apply({ label: '', description: 'Liste des pièces' });
  expect(item.domNode).toHaveAccessibleName('Liste des pièces');
  item.destroy();
});
