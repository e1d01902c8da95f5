/*
 * Checks what a finger would hit just after a button of a popup was touched. `open` stacks a
 * screen and two popups, a real click on the first "Ok" sets off the change, and `touches` asks
 * the browser which element lies at a point.
 */
import 'assets/style/application.css';
import { userEvent } from 'vitest/browser';
import { expect, onTestFinished, test } from 'vitest';
import Popup from './Popup';

/** A screen that is all button, under two popups whose "Ok" stand in the same place. */
function open() {
  const screen = document.createElement('button');
  screen.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%';
  const [first, second] = [popup(), popup()];
  document.body.append(screen, first.domNode, second.domNode);
  onTestFinished(() => screen.remove());
  return { screen, first, second };
}

function popup() {
  const made = Popup.create({ message: 'Voulez-vous continuer ?' }) as Popup<'popup-ok'>;
  const ok = made.addActionButtonRight(Popup.COMMON_BUTTON.OK).domNode;
  onTestFinished(() => made.destroy());
  const appear = () => new Promise<void>((shown) => made.own(made.on('popup-shown', shown)) && made.show());
  return Object.assign(made, { ok, appear });
}

function centreOf(node: Element): [number, number] {
  const { x, y, width, height } = node.getBoundingClientRect();
  return [x + width / 2, y + height / 2];
}

/**
 * The topmost element may be a child of the button, hence `contains`.
 */
const touches = (node: Element, [x, y]: [number, number]) => node.contains(document.elementFromPoint(x, y));

test.each(['screen', 'popup below', 'next popup', 'popup that stays'] as const)(
  'the rest of a double tap on a button misses the %s, which answers elsewhere at once and there soon after',
  async (behind) => {
    const { screen, first, second } = open();
    if (behind === 'popup below') await second.appear();
    await first.appear();
    const target = { screen, 'popup below': second, 'next popup': second, 'popup that stays': first }[behind];
    const [under, beside] = target instanceof Popup ? [target.ok, target.i_title] : [screen, screen];
    // Measured while the popup is open: once hidden, it has no box.
    const spot = centreOf(first.ok);
    // Listens before the click, and probes as soon as the change is made, while the spot is still
    // covered.
    const heard = new Promise<void>((ok) => first.own(first.on('popup-ok', ok))).then(async () => {
      if (behind !== 'popup that stays') first.hide();
      if (behind === 'next popup') await second.appear();
      // The second touch may miss the first a little: 8 pixels right and up is well within the 32
      // that the shield reaches.
      return [touches(under, [spot[0] + 8, spot[1] - 8]), touches(beside, centreOf(beside))];
    });
    await userEvent.click(first.ok);
    expect(await heard).toEqual([false, true]);
    // The cover is temporary, so the same spot must answer in the end.
    await expect.poll(() => touches(under, spot)).toBe(true);
  },
);
