import { setContent, type Content } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type Button from 'core/widget/Button';
import Popup from 'core/widget/popup/Popup';
import { DOCUMENTS } from 'edition/EDL/const/documents';
import PrintSelectionListItem, { type PrintStatus } from 'edition/EDL/widget/PrintSelectionListItem';
import type VisitFichier from 'visit/base/entity/VisitFichier';
import HalfWrittenNotice from 'visit/comment/HalfWrittenNotice';
import css from './design/ConfirmationDetailPopup.css?inline';
import template from './template/ConfirmationDetailPopup.html?raw';

const TILES = [{ ref: 'ALL', label: 'Edition multiple' }, ...DOCUMENTS] as const;

type DocumentKey = (typeof TILES)[number]['ref'];

/** The printed documents of a visit, with the tables by which their codes are read. */
export interface Prints {
  readonly visitFichiers: Iterable<VisitFichier>;
  readonly pdfTypes: Readonly<Record<DocumentKey, string>>;
  readonly pdfStatus: Readonly<Record<string, PrintStatus>>;
}

export interface Question extends Prints {
  readonly title: Content;
  readonly message: Content;
  readonly buttonLabel?: string;
}

/** Asks whether to finish a visit, and shows beside the question which documents the tenant has been handed. */
export default class ConfirmationDetailPopup extends AbstractWidget {
  override templateString = template;
  override css = css;
  override widgets = { HalfWrittenNotice, Popup };
  m_popup!: Popup<'popup-ok'>;
  m_submit!: Button;
  m_halfWritten!: HalfWrittenNotice;
  i_documents!: HTMLElement;
  i_message!: HTMLElement;
  readonly #tiles = new Map<DocumentKey, PrintSelectionListItem>();

  protected override init(): void {
    this.m_submit = this.m_popup.addActionButtonRight(Popup.COMMON_BUTTON.OK);
    for (const { ref, label } of TILES) {
      const tile = PrintSelectionListItem.create({ label, selectable: false });
      this.#tiles.set(ref, this.place(tile, this.i_documents));
    }
  }

  /** Of several rows of one document, the last counts. */
  set printStatus({ visitFichiers, pdfTypes, pdfStatus }: Prints) {
    const rows = [...visitFichiers];
    for (const [key, tile] of this.#tiles) {
      const row = rows.findLast((each) => each.get('type') === pdfTypes[key]);
      if (row) tile.status = pdfStatus[row.get('status') ?? ''];
    }
  }

  toogleConcatenedPrintButtonVisibility(visible: boolean): void {
    const tile = this.#tiles.get('ALL');
    if (tile) tile.visible = visible;
  }

  /** Resolves when the button is touched; the cross fails it with a `ClosedError`. */
  async show({ title, message, buttonLabel, ...prints }: Question): Promise<void> {
    this.printStatus = prints;
    this.m_popup.title = title;
    setContent(this.i_message, message);
    this.m_submit.label = buttonLabel || 'Ok';
    await this.m_popup.show()['popup-ok'];
    this.m_popup.hide();
  }
}
