/*
 * Places a popover beside a node of the page. show() fills and opens it, lets beside() work out a
 * position for each side in the order given, and takes the first that fits.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import css from './design/FloatingPanel.css?inline';
import template from './template/FloatingPanel.html?raw';

type Side = 'above' | 'below' | 'left' | 'right';

/** A few words beside a node of the page. */
export default class FloatingPanel extends AbstractWidget {
  override templateString = template;
  override css = css;

  /** Shows the content on the first of the sides where it fits. */
  show(node: Element, content?: Content, sides: readonly Side[] = ['below', 'above', 'right', 'left']): void {
    setContent(this.domNode, content);
    // Opened before it is measured, since a closed popover has no width or height to reckon with.
    this.domNode.showPopover();
    const places = sides.map((side) => beside(node.getBoundingClientRect(), this.domNode, side));
    // When no side fits, the first one serves, pushed back into the window, where it may cover the
    // node.
    const place = places.find(({ fits }) => fits) ?? places[0];
    this.domNode.style.left = `${place?.left ?? 0}px`;
    this.domNode.style.top = `${place?.top ?? 0}px`;
  }

  hide(): void {
    this.domNode.hidePopover();
  }
}

function beside(node: DOMRect, { offsetWidth: width, offsetHeight: height }: HTMLElement, side: Side) {
  const beneath = side === 'above' || side === 'below';
  const left = { above: node.left, below: node.left, left: node.left - width, right: node.right }[side];
  const top = { above: node.top - height, below: node.bottom, left: node.top, right: node.top }[side];
  // Just the direction of the side decides; an overflow the other way is corrected below. With a
  // window 768 high, a node from 660 to 700 and a panel 100 high, below ends at 800 and fails,
  // while above starts at 560 and fits.
  const fits = beneath ? top >= 0 && top + height <= innerHeight : left >= 0 && left + width <= innerWidth;
  return {
    left: Math.max(0, Math.min(left, innerWidth - width)),
    top: Math.max(0, Math.min(top, innerHeight - height)),
    fits,
  };
}
