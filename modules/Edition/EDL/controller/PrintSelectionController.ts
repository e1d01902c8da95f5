/*
 * Runs the screen on which the documents of a visit are chosen, previewed and printed. Setup loads
 * the visit with its header and parameters, fills the view, shows what has been printed so far,
 * and only then connects the print and preview events. Both events turn the user's choice into
 * parameters for the builder, which is then handed to the print service. A print is also stored
 * with the visit and the statuses are read again before the document is shown. Failures end as an
 * error text on the view, or as a notification once the screen has been left.
 */
import { isRecord } from 'orvane/Config';
import type { Services } from 'orvane/manager/ServiceManager';
import plainReason from 'orvane/tool/plainReason';
import type { Signatures } from 'edition/adapter/PrintAdapterAbstract';
import { DOCUMENTS } from 'edition/EDL/const/documents';
import { countUnprinted } from 'edition/EDL/report/printFilter';
import type { Choices } from 'edition/EDL/report/Report';
import type PrintSelectionView from 'edition/EDL/view/PrintSelectionView';
import type { MenuEntry } from 'edition/widget/menu/PrintSelectionMenu';
import { warnOfFallenMeters } from 'statement/service/warnings';
import { PDF_TYPE, type PdfType } from 'visit/base/const/files';
import type Visit from 'visit/base/entity/Visit';
import tellHalfWritten from 'visit/comment/halfWritten';
import AbstractVisitController, { FAILURE } from 'visit/screen/AbstractVisitController';

const NOT_PRINTED = "Erreur, la demande d'édition n'a pas abouti.";
const NOT_STORED = "Erreur, le fichier pdf n'as pas été enregistré correctement.";
const NO_PREVIEW = 'Erreur, l’aperçu n’a pas pu être affiché.';

export interface DocumentChoice {
  readonly pdfType?: PdfType;
  readonly choices: Choices;
  /**
   * The service type follows from the names in DOCUMENTS, so a preview added there widens this
   * type by itself.
   */
  readonly previewAdapter?: Services[NonNullable<(typeof DOCUMENTS)[number]['preview']>];
  readonly hasPreview: boolean;
}

/** Previews the documents of a visit, and prints them: plain, refused or signed. */
export default class PrintSelectionController extends AbstractVisitController<'print-selection'> {
  /**
   * Set when the screen is torn down and never reset; a print still running then reads it in
   * #tell.
   */
  #isLeft = false;

  override async init(): Promise<void> {
    const view = await this.display(() => import('edition/EDL/view/PrintSelectionView'));
    const idVisit = this.param('idVisit');
    // Connected before the first read, so that the user can go back while the rest is still
    // loading.
    this.connect(view, 'view-back', () => this.#leave());
    const [parameters, headers] = await this.get([
      'visit/if/parameter-manager',
      'visitInventoryOfFixtures-service',
    ]);
    const visit = await this.requireVisit(idVisit);
    // None of the three needs another's result, so they run together; if one fails, the lines
    // below are not reached.
    const [header, isNumericSign, isConcatenated] = await Promise.all([
      headers.getVisitHeaderById(idVisit),
      parameters.isNumericSign(visit),
      parameters.isConcatenedPrint(visit),
    ]);
    view.header = header;
    view.numericSign = isNumericSign;
    view.m_signPopup.representative = visit.get('visitIF')?.representative ?? '';
    view.initPrintMenu(isConcatenated);
    view.switchReadOnly(visit);
    // Nothing is printed before it is known what that would overwrite.
    await this.#showStatuses(view, visit);
    // A closed visit is not searched for gaps. For an open one the search is awaited, so it has
    // run before the print event is connected.
    if (!visit.isClosed) await this.attempt(() => this.#warnOfGaps(view, visit), { failure: FAILURE.READ });
    this.connect(view, 'print', (signatures, entries) => this.#print(view, visit, signatures, entries));
    if (isNumericSign) this.connect(view, 'preview', (label) => this.#preview(view, label));
  }

  override uninitialize(): void {
    this.#isLeft = true;
  }

  /** A label that is no document's chooses nothing. */
  async getPDFChoiceConfig(label: string): Promise<DocumentChoice> {
    const document = DOCUMENTS.find((each) => each.label === label);
    if (!document) return { choices: {}, hasPreview: false };
    // For 'Clés / Compteurs' this gives the type under KEYS_METER, the choices { keysMeters: true
    // } and the keys and meters adapter. For 'Pré-décompte' the adapter is undefined and
    // hasPreview is false.
    return {
      pdfType: PDF_TYPE[document.ref],
      choices: { [document.choice]: true },
      previewAdapter: document.preview ? await this.get(document.preview) : undefined,
      hasPreview: document.preview !== null,
    };
  }

  /** What has been said of a print stands until the next one: a document that is not stored must not be overlooked. */
  async #preview(view: PrintSelectionView, label: string): Promise<void> {
    // The opening words tell a preview's own error from that of a print, which is left standing.
    if (view.error?.startsWith(NO_PREVIEW)) view.error = null;
    view.preview = null;
    try {
      if (!DOCUMENTS.some((document) => document.label === label && document.preview)) return;
      // Covered from the touch on: another document chosen meanwhile would stand over this one's preview.
      view.preview = await this.showProgressIndicator(async () => {
        const { previewAdapter, choices, pdfType } = await this.getPDFChoiceConfig(label);
        if (!previewAdapter) return null;
        const [service, builder] = await this.get(['print-service', 'edition/all-print-adaptater']);
        // The builder receives its choice through this setter, so it has to come before the
        // service is given the builder.
        builder.setParams({ idVisit: this.param('idVisit') }, choices, pdfType);
        return service.preview(builder, previewAdapter);
      });
    } catch (error) {
      console.error('error ', error);
      view.error = `${NO_PREVIEW} ${reasonOf(error) ?? ''}`;
    }
  }

  /** The document is stored before it is shown, since a tablet may drop the page that lies behind its viewer. */
  async #print(
    view: PrintSelectionView,
    visit: Visit,
    signatures: Signatures,
    entries: readonly MenuEntry[],
  ) {
    view.error = null;
    view.preview = null;
    const [only, ...others] = entries;
    // A single entry is filed under its own type; none or several go under ALL. 'Constat' alone
    // gives PDF_TYPE.OBSERVATION, while 'Constat' with 'Bons de retrait' gives PDF_TYPE.ALL.
    const code = only && others.length === 0 ? PDF_TYPE[only.ref] : PDF_TYPE.ALL;
    // Filtering DOCUMENTS rather than mapping the entries keeps the choices in menu order, and an
    // entry with an unknown ref adds nothing.
    const chosen = DOCUMENTS.filter(({ ref }) => entries.some((entry) => entry.ref === ref));
    const choices = Object.fromEntries(chosen.map(({ choice }) => [choice, true]));
    try {
      await this.showProgressIndicator('Édition en cours…');
      const [service, builder] = await this.get(['print-service', 'edition/all-print-adaptater']);
      builder.setParams({ idVisit: this.param('idVisit') }, choices, code);
      const { filename } = await service.print(builder, signatures);
      // #store reports a failed upload itself and does not throw for it, so the document is still
      // shown, with the error left on the view.
      await this.#store(view, visit, filename, code, signatures);
      this.hideProgressIndicator();
      await service.showDocument(filename);
    } catch (error) {
      console.error('error ', error);
      // The indicator was started without a callback to end it, so the failing path has to hide it
      // as well.
      this.hideProgressIndicator();
      this.#tell(view, reasonOf(error) ?? NOT_PRINTED);
    }
  }

  async #store(view: PrintSelectionView, visit: Visit, filename: string, code: PdfType, marks: Signatures) {
    try {
      const files = await this.get('visit-file-service');
      await files.uploadPdf(this.param('idVisit'), filename, code, marks);
      // Reached only after the upload has succeeded; when it fails, the view keeps its signatures.
      view.forgetSignatures();
    } catch (error) {
      console.error(NOT_STORED, error);
      this.#tell(view, `${NOT_STORED} ${plainReason(error) ?? ''}`);
      return;
    }
    await this.attempt(() => this.#showStatuses(view, visit), { failure: FAILURE.READ });
  }

  /** A print goes on behind the browser's back button, and nobody may take a lost one for signed and stored. */
  #tell(view: PrintSelectionView, failure: string): void {
    if (this.#isLeft) this.pushNotification(failure, 'ERROR');
    else view.error = failure;
  }

  async #showStatuses(view: PrintSelectionView, visit: Visit): Promise<void> {
    const record = visit.get('visitIF');
    // The result of the search is not used: the statuses are read from the record's visitFichiers
    // afterwards, so the search has to be awaited first. A visit without a record shows an empty
    // list.
    if (record) await this.get('visit-file-service', (files) => files.findVisitFichier(record));
    view.printStatus = record?.get('visitFichiers') ?? [];
  }

  /** All can be mended before the tenant signs. States given to many elements at once are on none of them validated. */
  async #warnOfGaps(view: PrintSelectionView, visit: Visit): Promise<void> {
    const [graph, parameters, statements] = await this.get([
      'visit/visit-info-service',
      'visit/if/parameter-manager',
      'statement/final-statement-service',
    ]);
    // Both outcomes become a value: undefined when the check passes, the plain reason when it
    // rejects. A refused statement therefore does not stop the checks below.
    view.statementRefusal = await statements.checkVisitValidation(visit).then(() => undefined, plainReason);
    await tellHalfWritten(this, view.m_halfWritten, visit);
    view.fallenMeters = warnOfFallenMeters(await graph.getVisitMeters(visit));
    view.unprinted = await countUnprinted(await graph.getVisitContent(visit), parameters);
  }

  async #leave(): Promise<void> {
    const back = await this.get('edition-config', (config) => config.get<'MeetingDetail'>('back'));
    this.redirect(back ?? 'MeetingDetail', { idVisit: this.param('idVisit') });
  }
}

/** A plugin gives its own words as `errorMessage`. */
function reasonOf(error: unknown): string | undefined {
  const own: unknown =
    error instanceof Error || isRecord(error) ? Reflect.get(error, 'errorMessage') : undefined;
  // An empty errorMessage counts as none, so the plain reason is tried instead.
  return typeof own === 'string' && own ? own : plainReason(error);
}
