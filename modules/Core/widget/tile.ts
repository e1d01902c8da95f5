import { setContent, type Content } from 'platform/toolkit/markup';

/** From this length on, a word stands under a small tile in narrow letters only. */
const LONG_WORD = /\p{L}{12}/u;

export function setCaption(node: HTMLElement, caption: Content): void {
  setContent(node, caption);
  node.classList.toggle('withLongWord', LONG_WORD.test(node.textContent));
}

/** What a screen reader says of a tile: its caption, then what the number in its corner counts. */
export function tileName(nodes: { i_label: Element }, counted: string | undefined): string {
  return [nodes.i_label.textContent, counted].filter(Boolean).join(', ');
}
