/*
 * Shows the menu of documents to print, a preview box, several notices and the buttons that hand
 * the chosen documents over. A choice in the menu runs through #chosen, which updates the preview,
 * the hint and the buttons. A click on a button runs through #print, which checks for a refusal,
 * asks whether an earlier edition may be overwritten, collects signatures or a refusal, and only
 * then emits `print`. The owner feeds the view through its setters, and calls forgetSignatures
 * once signed documents have reached paper.
 */
import { markup, setContent, type Content } from 'platform/toolkit/markup';
import AbstractView from 'read-only/AbstractView';
import BottomButtonBar from 'core/widget/BottomButtonBar';
import Button from 'core/widget/Button';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import type { Signatures } from 'edition/adapter/PrintAdapterAbstract';
import { DOCUMENTS } from 'edition/EDL/const/documents';
import type { Unprinted } from 'edition/EDL/report/printFilter';
import PrintSelectionMenu, {
  type MenuEntry,
  type MenuReference,
} from 'edition/widget/menu/PrintSelectionMenu';
import SignPopup from 'edition/widget/popup/SignPopup';
import { PDF_STATUS, PDF_TYPE } from 'visit/base/const/files';
import type Visit from 'visit/base/entity/Visit';
import type VisitFichier from 'visit/base/entity/VisitFichier';
import HalfWrittenNotice from 'visit/comment/HalfWrittenNotice';
import type { VisitHeader } from 'visit/invOfFix/service/VisitInventoryOfFixturesService';
import { identifyHeader } from 'visit/screen/identification';
import VisitHeadBar from 'visit/screen/VisitHeadBar';
import css from './design/PrintSelectionView.css?inline';
import template from './template/PrintSelectionView.html?raw';

/**
 * The view only names a document or passes on choices. A preview page appears when the owner gives
 * one to the `preview` setter.
 */
interface PrintSelectionViewEvents {
  'view-back': [];
  preview: [label: string];
  /** After every question has been answered. */
  print: [signatures: Signatures, documents: readonly MenuEntry[]];
}

/**
 * Built with the markup tag because it holds a line break element; the other texts here are plain
 * strings.
 */
const OVERWRITE = markup`Cette édition est déjà éditée et sera écrasée par l'édition en cours.<br>Voulez-vous continuer?`;
const [CHOOSE_ONE, CHOOSE_SEVERAL] = [
  'Choisissez un document à éditer.',
  'Choisissez les documents à réunir.',
];
const [PREVIEWED, NOT_PREVIEWED] = [
  'L’aperçu du document choisi s’affiche ici.',
  'Aucun aperçu pour ce choix.',
];
const REFUSAL = 'Confirmez-vous le refus de la part du locataire?';

/** Lets the inspector choose documents and say how they are handed over. It prints nothing itself. */
export default class PrintSelectionView extends AbstractView<PrintSelectionViewEvents> {
  override templateString = template;
  override css = css;
  override widgets = {
    BottomButtonBar,
    Button,
    ConfirmationPopup,
    HalfWrittenNotice,
    PrintSelectionMenu,
    SignPopup,
    VisitHeadBar,
  };
  m_headbar!: VisitHeadBar;
  m_printSelectionMenu!: PrintSelectionMenu;
  m_bar!: BottomButtonBar;
  /**
   * The three buttons that hand documents over are made in init by #addAction and don't exist
   * before it.
   */
  m_printButton!: Button;
  m_refuseButton!: Button;
  m_acceptButton!: Button;
  m_goTop!: Button;
  m_halfWritten!: HalfWrittenNotice;
  m_confirmationPopup!: ConfirmationPopup;
  m_signPopup!: SignPopup;
  m_title!: HTMLElement;
  i_scrollableview!: HTMLElement;
  i_previewBox!: HTMLElement;
  i_preview!: HTMLElement;
  i_noPreview!: HTMLElement;
  i_readOnly!: HTMLElement;
  i_hint!: HTMLElement;
  i_fallen!: HTMLElement;
  i_unprinted!: HTMLElement;
  i_error!: HTMLElement;
  /** Why no final statement can be printed, if so: that is said before anything is asked, or signed. */
  statementRefusal: string | undefined;
  /** The documents whose signatures are still to reach paper. */
  #signed: string | undefined;

  override init(): void {
    const { COLOR, ICON } = Button;
    // The callbacks aren't run by the click itself: #print calls them last, after its own checks
    // and questions.
    this.m_printButton = this.#addAction({ label: 'Imprimer', color: COLOR.WHITE }, () => ({
      printed: true,
    }));
    this.m_refuseButton = this.#addAction({ label: 'Refuser', color: COLOR.RED, icon: ICON.CROSS }, () =>
      this.#refuse(),
    );
    this.m_acceptButton = this.#addAction({ label: 'Accepter', color: COLOR.GREEN, icon: ICON.CHECK }, () =>
      this.#sign(),
    );
    this.m_bar.domNode.prepend(this.i_hint);
    this.numericSign = false;
    // Puts hint, preview box and buttons into their state for an empty choice. It must follow the
    // three #addAction calls, since refreshValidationButtons goes through those buttons.
    this.#chosen();
    this.connect(this.m_headbar, '_iconClick_return', 'view-back');
    this.connect(this.m_goTop, 'clickButton', () => this.#scrollToTop());
    this.connect(this.m_printSelectionMenu, 'clickMenuItem', (label) => this.#chosen(label));
  }

  set header(header: VisitHeader) {
    this.m_headbar.identification = identifyHeader(header);
  }

  /** Whether the company has its documents signed on the device: only then are they previewed. */
  set numericSign(isSignedHere: boolean) {
    // Refusing and accepting exist only where signing on the device does; the plain print button
    // stays in both cases.
    this.domNode.classList.toggle('withPreviews', isSignedHere);
    this.m_refuseButton.visible = isSignedHere;
    this.m_acceptButton.visible = isSignedHere;
  }

  /** Of several rows of one document, the last counts. */
  set printStatus(rows: Iterable<VisitFichier>) {
    // Widened to string keys so that a row's status can be looked up as it comes. An unknown
    // status gives undefined, which is passed on to the menu as it is.
    const statuses: Readonly<Record<string, (typeof PDF_STATUS)[keyof typeof PDF_STATUS]>> = PDF_STATUS;
    const references = Object.keys(PDF_TYPE) as MenuReference[];
    for (const row of rows) {
      // Rows are matched by the value in PDF_TYPE, while the menu goes by its key. A row whose
      // type is not listed there is skipped.
      const reference = references.find((each) => PDF_TYPE[each] === row.get('type'));
      if (reference) this.m_printSelectionMenu.setPrintStatus(reference, statuses[row.get('status') ?? '']);
    }
  }

  /** What is to be checked before a final statement is printed. */
  set fallenMeters(warning: Content) {
    setContent(this.i_fallen, warning);
    // The parent is hidden, not just the element with the text, so that nothing surrounding the
    // warning stays behind. The other notices work the same way.
    this.i_fallen.parentElement?.toggleAttribute('hidden', !warning);
  }

  /** Of elements with something new that no document will show. */
  set unprinted({ count, lacking }: Unprinted) {
    // `lacking` picks the pair of phrases, singular first. With `state` and a count of 3 the
    // notice starts "3 éléments ont une observation mais pas d’état".
    const [one, many] = {
      tick: [
        'a un état ou une observation mais n’est pas validé',
        'ont un état ou une observation mais ne sont pas validés',
      ],
      state: ['a une observation mais pas d’état', 'ont une observation mais pas d’état'],
    }[lacking];
    this.i_unprinted.textContent =
      count > 1
        ? `${count} éléments ${many} : ils ne seront pas imprimés.`
        : `1 élément ${one} : il ne sera pas imprimé.`;
    // A count of 0 also writes the singular sentence above, but it is never seen because its
    // parent is hidden here.
    this.i_unprinted.parentElement?.toggleAttribute('hidden', count === 0);
  }

  set preview(page: HTMLElement | null) {
    this.#scrollToTop();
    // Null empties the box as well as hiding it, so that the page of an earlier choice can't
    // reappear with the next one.
    this.i_preview.replaceChildren(...(page ? [page] : []));
    this.previewBoxVisible = page !== null;
  }

  set previewBoxVisible(visible: boolean) {
    // Changes visibility only; the page itself stays in the box until `preview` is set again.
    this.i_previewBox.classList.toggle('ov-hidden', !visible);
  }

  get error(): string | null {
    // Gives null rather than an empty text, so that callers have one value for "no error".
    return this.i_error.textContent || null;
  }

  set error(message: string | null) {
    this.i_error.textContent = message;
    this.i_error.parentElement?.toggleAttribute('hidden', !message);
  }

  initPrintMenu(mayConcatenate: boolean): void {
    const menu = this.m_printSelectionMenu;
    if (mayConcatenate) menu.addConcatenedPrintButton();
    else menu.hideControlButtonContainer();
    for (const { label, ref } of DOCUMENTS) menu.addPrint(label, ref);
  }

  switchReadOnly(visit: Visit): void {
    this.setReadOnly(visit.isClosed);
  }

  /** They have reached paper. Until then, whoever accepts the same documents again need not sign again. */
  forgetSignatures(): void {
    this.#signed = undefined;
  }

  /** Beside buttons that can't be used stands what is missing; of a closed visit, the message over the menu says it. */
  refreshValidationButtons(): void {
    const menu = this.m_printSelectionMenu;
    const isClosed = Boolean(this.getReadOnly());
    const isChosen = menu.getSelectedMenuItems().length > 0;
    const toChoose = menu.isConcatenatedPrints() ? CHOOSE_SEVERAL : CHOOSE_ONE;
    this.i_hint.textContent = isClosed || isChosen ? '' : toChoose;
    // The description follows the reason for the lock: the read-only message for a closed visit,
    // otherwise the hint. Both elements therefore need an id.
    for (const action of [this.m_printButton, this.m_refuseButton, this.m_acceptButton]) {
      action.enabled = isChosen && !isClosed;
      action.domNode.setAttribute('aria-describedby', (isClosed ? this.i_readOnly : this.i_hint).id);
    }
  }

  protected override readOnly(state: unknown): void {
    this.m_title.classList.toggle('readonly', Boolean(state));
    this.i_readOnly.hidden = !state;
    this.refreshValidationButtons();
  }

  /**
   * Adds a button to the bar and ties it to #print. `handOver` gives the signatures, at once or
   * after a popup; if its promise rejects, #print ends before it emits anything.
   */
  #addAction(
    look: Parameters<BottomButtonBar['addButton']>[0],
    handOver: () => Signatures | Promise<Signatures>,
  ) {
    const button = this.m_bar.addButton(look);
    this.connect(button, 'clickButton', () => unlessClosed(this.#print(handOver)));
    return button;
  }

  #chosen(label?: string): void {
    // Clears only the refusal set by #print, which a new choice may have made obsolete; other
    // errors stay. Without a refusal the two sides are null or a text against undefined, so they
    // never match.
    if (this.error === this.statementRefusal) this.error = null;
    const isAlone = !this.m_printSelectionMenu.isConcatenatedPrints();
    const hasPreview = DOCUMENTS.some((document) => document.preview && document.label === label);
    // Before the first choice there is no label, and the box promises a preview. For documents
    // that are to be joined it says that there is none.
    this.i_noPreview.textContent = isAlone && (hasPreview || !label) ? PREVIEWED : NOT_PREVIEWED;
    if (label && isAlone) this.emit('preview', label);
    else this.previewBoxVisible = false;
    this.refreshValidationButtons();
  }

  /** Several documents are stored as one edition, in the place of the last such one. */
  async #print(handOver: () => Signatures | Promise<Signatures>): Promise<void> {
    const menu = this.m_printSelectionMenu;
    // Read once before any question, so that the status checks and the emitted event work from the
    // same list.
    const documents = menu.getSelectedMenuItems();
    const isPrinted = documents.some(({ ref }) => menu.getPrintStatus(ref));
    this.#scrollToTop();
    // Comes before the questions and the signing, so that nobody signs a statement that can't be
    // printed. It also stops a joined edition that contains the statement.
    if (this.statementRefusal && documents.some(({ ref }) => ref === 'FINAL_STATEMENT')) {
      this.error = this.statementRefusal;
      return;
    }
    // 'ALL' stands for the joined edition. Two documents that were never printed singly still
    // raise the question if a joined edition exists, whereas a single document ignores it.
    if (isPrinted || (documents.length > 1 && menu.getPrintStatus('ALL'))) {
      await this.m_confirmationPopup.showDeletion('Suppression', OVERWRITE);
    }
    // Signatures are collected last: declining to overwrite must not cost anyone a signature.
    this.emit('print', await handOver(), documents);
  }

  async #refuse(): Promise<Signatures> {
    await this.m_confirmationPopup.show('Refus', REFUSAL);
    return { refused: true };
  }

  async #sign(): Promise<Signatures> {
    const chosen = this.m_printSelectionMenu.getSelectedMenuItems();
    const documents = chosen.map(({ ref }) => ref).join();
    // The choice is remembered as its references joined by commas, so the same documents in
    // another order count as a different choice.
    const isSigned = documents === this.#signed;
    // Forgotten before the popup opens and remembered only after it succeeds. If it rejects, the
    // next attempt passes false and starts afresh. Accepting the same choice again before
    // forgetSignatures passes true.
    this.forgetSignatures();
    const drawings = await this.m_signPopup.show(isSigned);
    this.#signed = documents;
    return { ...drawings, signed: true };
  }

  #scrollToTop(): void {
    this.i_scrollableview.scrollTo({ top: 0 });
  }
}
