import type AbstractWidget from 'orvane/mvc/AbstractWidget';

/** Pixels of height under which a field and the bar below it can't both be seen. */
const CRAMPED = 280;

/**
 * The keyboard of a device may lie over the page, and over the bar at its bottom. The panel's sheet is told how much it
 * covers, by `--keyboard`, and by the class `cramped` that it leaves no room for a bar, as on a turned phone.
 */
export default function standOnKeyboard(panel: AbstractWidget): void {
  const follow = (_event: Event, { height, scale, offsetTop }: VisualViewport) => {
    const room = height * scale;
    panel.domNode.style.setProperty('--keyboard', `${Math.max(0, innerHeight - room - offsetTop)}px`);
    panel.domNode.classList.toggle('cramped', room < CRAMPED);
  };
  if (!visualViewport) return;
  panel.connect(visualViewport, 'resize', follow);
  panel.connect(visualViewport, 'scroll', follow);
}
