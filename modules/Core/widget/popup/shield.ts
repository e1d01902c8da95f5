import { afterDoubleTap } from '../pressed';

/** Pixels by which the second half of a double tap may miss the first. */
const REACH = 32;

/** Milliseconds after a touch in which a change is its outcome, and the finger may still be there. */
const OUTCOME_TIME = 1000;

let touch: { x: number; y: number; time: number } | undefined;
let shield: HTMLElement | undefined;

/**
 * Keeps the rest of a double tap from what has just come under the finger. Only that spot is covered, so a quick touch
 * elsewhere is heard, and so is the keyboard. `front` is the modal dialog, if there is one: nothing else can be touched.
 */
export default function shieldTouch(front: HTMLElement = document.body): void {
  shield?.remove();
  if (!touch || performance.now() - touch.time > OUTCOME_TIME) return;
  const spot = (shield = document.createElement('div'));
  spot.popover = 'manual';
  spot.className = 'ov-shield';
  spot.style.inset = `${touch.y - REACH}px auto auto ${touch.x - REACH}px`;
  spot.style.width = spot.style.height = `${2 * REACH}px`;
  // The focus stays where it is; and browsers move a touch from what does not listen to the nearest control.
  spot.addEventListener('mousedown', (event) => event.preventDefault());
  front.appendChild(spot).showPopover();
  afterDoubleTap(() => {
    spot.remove();
    if (shield === spot) shield = undefined;
  });
}

document.addEventListener(
  'click',
  ({ detail, clientX: x, clientY: y }) => (touch = detail ? { x, y, time: performance.now() } : undefined),
  true,
);
