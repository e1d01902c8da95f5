/*
 * Checks when a menu closes, where it opens and where the focus goes, then how a FunctionCommand
 * calls its function. The first test is one long sequence in which each step starts from the open
 * or closed menu that the step before it left.
 */
import { expect, test, vi } from 'vitest';
import FunctionCommand from 'core/command/FunctionCommand';
import MenuCommand from 'core/MenuCommand';
import { openHandles } from 'platform/toolkit/Handle';
import FloatingMenu from './FloatingMenu';

test('a menu stays open until a command has run or something else is touched', () => {
  const before = openHandles();
  const menu = FloatingMenu.create();
  const [rename, refuse, copy] = [
    new MenuCommand('Renommer', () => undefined),
    new MenuCommand('Refuser', () => false),
    new MenuCommand('Copier', vi.fn()).setActive(false),
  ];
  menu.addMenuCommand(rename, refuse, copy);
  const touch = (position: number) => menu.i_menu.querySelectorAll('button')[position]?.click();
  const node = document.createElement('b');
  node.style.cssText = 'position: fixed; left: 100px; top: 40px';
  menu.i_menu.style.width = '200px';
  document.body.replaceChildren(node, menu.domNode);

  menu.show(node, { x: 0, y: 30 });
  // The node stands at 100, 40 and the offset adds 0, 30. The fixed width of 200 keeps the result
  // the same in any window at least 300 pixels wide.
  expect([menu.i_menu.style.left, menu.i_menu.style.top]).toEqual(['100px', '70px']);
  touch(1);
  touch(2);
  // The second command gave false and the third has a disabled button, so neither closed the menu.
  // Executing an inactive command directly gives false too.
  expect([menu.visible, copy.execute()]).toEqual([true, false]);
  touch(0);
  expect(menu.visible).toBe(false);
  menu.show(node).i_menu.click();
  expect(menu.visible).toBe(false);
  // A b element can't take the focus without a tabIndex, and show() remembers the focused element
  // to give the focus back on closing.
  node.tabIndex = 0;
  node.focus();
  menu.show(node);
  expect(document.activeElement?.textContent).toBe('Renommer');
  // Sent from the focused command, the key has to bubble up to the menu's node, which listens for
  // it.
  document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  expect([menu.visible, document.activeElement]).toEqual([false, node]);
  // Changed after it was added, the command must still redraw its item.
  rename.setLabel('Nommer').setVisible(false);
  const [item] = menu.i_menu.children;
  expect([item?.textContent.trim(), item?.className]).toEqual(['Nommer', 'ov-hidden']);
  menu.destroy();
  expect(openHandles()).toBe(before);
});

test('a command runs its function on its owner', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const command = new FunctionCommand(
    function (this: { rate: number }, amount: number) {
      return amount * this.rate;
    },
    { rate: 3 },
  );
  // 4 times the owner's rate of 3.
  expect(command.execute(4)).toBe(12);
  expect(command.setFunction().execute(4)).toBeUndefined();
  expect(warn).toHaveBeenCalledExactlyOnceWith('FunctionCommand: Delayed function is not setted');
  warn.mockRestore();
});
