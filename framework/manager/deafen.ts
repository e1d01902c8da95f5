import { listen } from 'platform/toolkit/Connected';
import type { Handle } from 'platform/toolkit/Handle';

/** With one of these begins whatever a finger or a keyboard changes. */
const GESTURES = ['pointerdown', 'mousedown', 'click', 'keydown', 'beforeinput'] as const;

/**
 * Until the handles are removed, an area takes no touch and no letter. `inert` says the same, but has the browser work
 * out the look of all that stands there, which a slow tablet feels.
 */
export default function deafen(area: Node): Handle[] {
  const ignore = (event: Event) => {
    if (!area.contains(event.target as Node)) return;
    event.stopImmediatePropagation();
    // The browser's own keys go on working.
    if (event.type !== 'keydown') event.preventDefault();
  };
  return GESTURES.map((type) => listen(window, type, ignore, { capture: true }));
}
