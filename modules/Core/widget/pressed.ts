/** Milliseconds for which a touched control keeps its pressed look. */
export const PRESSED_TIME = 500;

/** Gives a control the look of having been pressed, which outlasts the touch so that it is seen. */
export function showPressed(node: Element, style = 'clicking', time = PRESSED_TIME): void {
  node.classList.add(style);
  setTimeout(() => node.classList.remove(style), time);
}
