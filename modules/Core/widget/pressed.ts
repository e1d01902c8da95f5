/** Milliseconds for which a touched control keeps its pressed look. */
export const PRESSED_TIME = 500;

/** Gives a control the look of having been pressed, which outlasts the touch so that it is seen. */
export function showPressed(node: Element, style = 'clicking', time = PRESSED_TIME): void {
  node.classList.add(style);
  setTimeout(() => node.classList.remove(style), time);
}

/** Milliseconds within which a second touch is the rest of a double tap, made before anything new was seen. */
const DOUBLE_TAP_TIME = 400;

/** Of two waits on one node, the later ends it. */
const unseen = new WeakMap<HTMLElement, object>();

/**
 * What has just come under the finger takes no touch until it has been seen. The keyboard is not held up. Popups need
 * none of this: they shield the spot themselves.
 */
export function ignoreDoubleTap(node: HTMLElement): void {
  const release = () => {
    if (unseen.get(node) === release) node.style.removeProperty('pointer-events');
  };
  unseen.set(node, release);
  // Not by an animation: after its end, Chromium now and then leaves the node deaf to touches.
  node.style.setProperty('pointer-events', 'none');
  afterDoubleTap(release);
}

/** Counted from the first frame that shows a change, however long the drawing takes. */
export function afterDoubleTap(act: () => void): void {
  requestAnimationFrame(() => setTimeout(act, DOUBLE_TAP_TIME));
}

/** Milliseconds in which a click follows the finger that leaves, if one comes at all. */
const CLICK_DELAY = 60;

/**
 * Browsers hold `:active` back until a touch is surely no scroll. A control answers at once: the one under the finger
 * carries the class `pressed`. It loses it with the click, whose own changes are drawn in the same stroke: to draw it
 * released beforehand would hold the click up.
 */
let held: Element | null = null;

function hold(node: Element | null): void {
  held?.classList.remove('pressed');
  held = node;
  held?.classList.add('pressed');
}

document.addEventListener(
  'pointerdown',
  ({ target }) => hold((target as Element).closest('button:enabled, a')),
  true,
);
document.addEventListener('click', () => hold(null), true);
document.addEventListener('pointercancel', () => hold(null), true);
document.addEventListener(
  'pointerup',
  () => {
    const released = held;
    setTimeout(() => released === held && hold(null), CLICK_DELAY);
  },
  true,
);
