import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'validation-animation': HelperFunction<ValidationHelper>;
  }
}

/** Flashes a node to confirm an action: it takes the style class at once and fades back to its own look. */
export default class ValidationHelper extends AbstractHelper {
  /** Duration of the fading and delay before it, in milliseconds. */
  override process(
    node: HTMLElement | null | undefined,
    style: string | null | undefined,
    duration?: number,
    delay?: number,
  ): void {
    if (!node || !style) return;
    node.classList.add(style);
    node.style.transitionDuration = '0s';
    setTimeout(() => {
      node.classList.remove(style);
      node.style.transitionDuration = `${(duration || 300) / 1000}s`;
    }, delay || 50);
  }
}
