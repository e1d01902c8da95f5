/*
 * Shows one tile for each document, and a control that changes how they are chosen. While the
 * control is off, touching a document drops the previous choice; while it is on, each touch adds
 * or removes one. The tiles themselves hold the selection and the status, so there is no second
 * copy to keep in step. Each touch emits `clickMenuItem` once the tiles are up to date, and a
 * listener can then ask `getSelectedMenuItems`.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import PrintSelectionListItem, { type PrintStatus } from 'edition/EDL/widget/PrintSelectionListItem';
import type { PDF_TYPE } from 'visit/base/const/files';
import css from './design/PrintSelectionMenu.css?inline';
import template from './template/PrintSelectionMenu.html?raw';

export type MenuReference = keyof typeof PDF_TYPE;

export interface MenuEntry {
  readonly label: string;
  readonly ref: MenuReference;
}

interface PrintSelectionMenuEvents {
  /** Without a label for the control. */
  clickMenuItem: [label?: string];
}

/** The documents of a visit. One is chosen at a time, or any number while the control joins them into one edition. */
export default class PrintSelectionMenu extends AbstractWidget<PrintSelectionMenuEvents> {
  override templateString = template;
  override css = css;
  i_menuItemContainer!: HTMLElement;
  i_controlButtonContainer!: HTMLElement;
  /**
   * Filled by `addPrint`. A Map keeps the order of insertion, and that is the order in which the
   * chosen documents come out.
   */
  readonly #documents = new Map<MenuReference, PrintSelectionListItem>();
  /**
   * Undefined until `addConcatenedPrintButton` is called; until then one document is chosen at a
   * time.
   */
  #control: PrintSelectionListItem | undefined;

  addPrint(label: string, reference: MenuReference): void {
    const item = this.place(PrintSelectionListItem.create({ label }), this.i_menuItemContainer);
    this.#documents.set(reference, item);
    this.connect(item, 'click', () => {
      // The reset clears this tile too, so the next line always selects it: a second touch on the
      // chosen document leaves it chosen. Only with the control on does that line work as a
      // toggle.
      if (!this.isConcatenatedPrints()) this.reset();
      item.selected = !item.selected;
      this.emit('clickMenuItem', label);
    });
  }

  addConcatenedPrintButton(): void {
    const control = PrintSelectionListItem.create({ label: 'Edition concaténée', icon: 'documents' });
    control.domNode.classList.add('listItem_controlButton');
    this.#control = this.place(control, this.i_controlButtonContainer);
    this.connect(control, 'click', () => {
      // Switching off clears the documents as well, since several may be chosen by then. Switching
      // on keeps the document already chosen as the first of the edition.
      if (control.selected) this.reset();
      else control.selected = true;
      this.emit('clickMenuItem');
    });
  }

  hideControlButtonContainer(): void {
    this.i_controlButtonContainer.hidden = true;
  }

  /** In the order of the menu. */
  getSelectedMenuItems(): MenuEntry[] {
    // The control is not in this map, so it gives no entry of its own even while it is on.
    return [...this.#documents]
      .filter(([, { selected }]) => selected)
      .map(([ref, { label }]) => ({ label, ref }));
  }

  isConcatenatedPrints(): boolean {
    return this.#control?.selected ?? false;
  }

  reset(): void {
    for (const item of [...this.#documents.values(), this.#control]) if (item) item.selected = false;
  }

  setPrintStatus(reference: MenuReference, status: PrintStatus | undefined): void {
    const item = this.#itemOf(reference);
    if (item) item.status = status;
  }

  getPrintStatus(reference: MenuReference): PrintStatus | undefined {
    return this.#itemOf(reference)?.status;
  }

  /**
   * "ALL" stands for the control. A reference that was never added gives undefined, and setting
   * its status then does nothing.
   */
  #itemOf(reference: MenuReference): PrintSelectionListItem | undefined {
    return reference === 'ALL' ? this.#control : this.#documents.get(reference);
  }
}
