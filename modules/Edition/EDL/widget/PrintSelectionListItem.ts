/*
 * Draws one document as a button with an icon, a label and a badge for its status. The setters
 * write straight to the DOM, and the label and the selection are read back from there; only the
 * status is kept in a field. A click is passed on as an event, and whoever owns the tile decides
 * what becomes selected.
 */
import type { IconName } from 'assets/icons/names';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/PrintSelectionListItem.css?inline';
import template from './template/PrintSelectionListItem.html?raw';

/**
 * Each key is also the class set on the tile, and the keys together form PrintStatus; `tone` is
 * the class of the badge.
 */
const BADGES = {
  signed: { text: 'Acceptée', tone: 'success' },
  printed: { text: 'Editée', tone: 'warning' },
  refused: { text: 'Refusée', tone: 'danger' },
} as const;

/** How a document was handed over. */
export type PrintStatus = keyof typeof BADGES;

interface PrintSelectionListItemEvents {
  click: [];
}

/** A document of a visit, and how it was last handed over. A menu has it selected; elsewhere it only tells. */
export default class PrintSelectionListItem extends AbstractWidget<PrintSelectionListItemEvents> {
  override templateString = template;
  override css = css;
  i_button!: HTMLButtonElement;
  i_icon!: HTMLElement;
  i_label!: HTMLElement;
  i_status!: HTMLElement;
  #status: PrintStatus | undefined;

  protected override init(): void {
    this.connect(this.domNode, 'click', 'click');
  }

  get label(): string {
    return this.i_label.textContent;
  }

  set label(label: string) {
    this.i_label.textContent = label;
    this.i_button.classList.toggle('withText', Boolean(label));
  }

  /** By default one sheet. */
  set icon(icon: IconName) {
    this.i_icon.dataset['icon'] = icon;
  }

  get status(): PrintStatus | undefined {
    return this.#status;
  }

  set status(status: PrintStatus | null | undefined) {
    this.#status = status || undefined;
    // Goes through all badges so that the classes of the previous status are removed along with
    // setting the new ones.
    for (const [name, { tone }] of Object.entries(BADGES)) {
      this.domNode.classList.toggle(name, name === status);
      this.i_status.classList.toggle(tone, name === status);
    }
    this.i_status.textContent = status ? BADGES[status].text : '-';
  }

  /** False for a tile that only tells. */
  set selectable(selectable: boolean) {
    this.i_button.disabled = !selectable;
    // Null removes the attribute: a tile that only tells is not announced as a toggle button.
    this.i_button.ariaPressed = selectable ? String(this.selected) : null;
  }

  get selected(): boolean {
    return this.domNode.classList.contains('selected');
  }

  set selected(selected: boolean) {
    this.domNode.classList.toggle('selected', selected);
    this.i_button.ariaPressed = String(selected);
  }
}
