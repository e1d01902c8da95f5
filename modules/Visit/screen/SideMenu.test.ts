/*
 * Opens a sliding menu and closes it through the top layer, checking at both ends which side is
 * inert and where the work stands. It measures real positions, so it needs the application's
 * stylesheet and a browser's layout.
 */
import 'assets/style/application.css';
import { expect, onTestFinished, test } from 'vitest';
import { Connected } from 'platform/toolkit/Connected';
import eventually from 'platform/testing/eventually';
import { closeTopLayer } from 'orvane/manager/layers';
import SideMenu from './SideMenu';

test('the work beside a menu that closes takes no touch before it stands still', async () => {
  const root = document.createElement('div');
  root.style.setProperty('--menu', '80%');
  root.innerHTML =
    '<div class="ov-split"><nav class="ov-split-menu"></nav><main class="ov-split-main"></main></div>';
  document.body.append(root);
  const owner = new Connected();
  onTestFinished(() => {
    owner.release();
    root.remove();
  });
  const [menu, main] = [root.querySelector('nav') as HTMLElement, root.querySelector('main') as HTMLElement];
  const side = new SideMenu(owner, { root, menu, main });
  side.sliding = true;
  side.toggle();
  // Ends the slide at once, so that the position measured next is the final one.
  for (const animation of main.getAnimations()) animation.finish();
  expect([menu.inert, main.inert, main.getBoundingClientRect().x > 0]).toEqual([false, true, true]);

  // As the device's way back does.
  expect(closeTopLayer()).toBe(true);
  // The work is released only after its animations have settled, hence the wait.
  await eventually(() => expect(main.inert).toBe(false));
  expect([menu.inert, main.getBoundingClientRect().x]).toEqual([true, 0]);
  // Closing has removed the menu's layer, so nothing is left to close.
  expect(closeTopLayer()).toBe(false);
});
