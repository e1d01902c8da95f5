/*
 * Lists the four steps of a run with their marks, unfolds the details of one step at a time and
 * keeps the counts for the closing message. A notice without a result means that something has
 * begun, one with true or false that it has ended; statusOf turns this into the mark to set. The
 * import relies on order: the list first, then for each table its init before its rows, because
 * each of them resets counts that later notices build on.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Percent, default as SynchroProgressionAware } from 'synchro/interface/SynchroProgressionAware';
import RunError from 'synchro/manager/RunError';
import type {
  DeltaInfo,
  ExportInfo,
  JournalInfo,
  LineInfo,
  ListInfo,
  SignaturesInfo,
  StepInfo,
  TableInfo,
} from 'synchro/manager/topics';
import stepsCss from 'synchro/design/steps.css?inline';
import { markStep, STATUS, type Status } from 'synchro/tool/markStep';
import css from './design/SynchroDetailPanel.css?inline';
import template from './template/SynchroDetailPanel.html?raw';

/**
 * The values are also the ends of field names: #showStep reads i_connection, i_export, i_import
 * and i_disconnection through them, so neither can be renamed alone.
 */
const STEP = {
  CONNECTION: 'connection',
  EXPORT: 'export',
  IMPORT: 'import',
  DISCONNECTION: 'disconnection',
} as const;

type Step = (typeof STEP)[keyof typeof STEP];

/** Shows a synchronisation step by step, and in one message how it ended. */
export default class SynchroDetailPanel extends AbstractWidget implements SynchroProgressionAware {
  static readonly STATUS = STATUS;
  static readonly STEP = STEP;

  override templateString = template;
  override css = [stepsCss, css];
  i_loginStep!: HTMLElement;
  i_exportStep!: HTMLElement;
  i_importStep!: HTMLElement;
  i_logoutStep!: HTMLElement;
  i_connection!: HTMLElement;
  i_loginResult!: HTMLElement;
  i_export!: HTMLElement;
  i_sending!: HTMLElement;
  i_integration!: HTMLElement;
  i_exportResult!: HTMLElement;
  i_import!: HTMLElement;
  i_tableList!: HTMLElement;
  i_tableCounter!: HTMLElement;
  i_tableName!: HTMLElement;
  i_signatures!: HTMLElement;
  i_dataIntegration!: HTMLElement;
  i_rowCounter!: HTMLElement;
  i_importResult!: HTMLElement;
  i_disconnection!: HTMLElement;
  i_logoutResult!: HTMLElement;
  i_message!: HTMLElement;

  _journalLength = 0;
  _tableLength = 0;
  _tableProcessed = 0;
  _dataProcessed = 0;
  /** Rows of the table under way that are counted in `_dataProcessed`. */
  #tableRows = 0;

  protected override init(): void {
    this.#showStep(STEP.CONNECTION);
  }

  set loginStep(status: Status) {
    markStep(status, this.i_loginStep);
  }

  set exportStep(status: Status) {
    markStep(status, this.i_exportStep);
  }

  set importStep(status: Status) {
    markStep(status, this.i_importStep);
  }

  set logoutStep(status: Status) {
    markStep(status, this.i_logoutStep);
  }

  /**
   * Clears the marks and the message of the last run and folds all details. The table and row
   * counts are not touched here; importList resets them.
   */
  initialization(): void {
    markStep(STATUS.NONE, this.i_loginStep, this.i_exportStep, this.i_importStep, this.i_logoutStep);
    this.i_message.textContent = "Pas d'erreur";
    this.#showStep();
  }

  login(_percent: Percent, info?: StepInfo): void {
    const status = statusOf(info);
    this.#showStep(STEP.CONNECTION);
    this.loginStep = status;
    conclude(this.i_loginResult, status, 'Connexion réussie', 'Connexion échouée');
  }

  startExport(_percent: Percent, info?: StepInfo): void {
    const status = statusOf(info);
    this.#showStep(STEP.EXPORT);
    this.exportStep = status;
    conclude(this.i_exportResult, status, 'Exportation réussie', 'Exportation échouée');
    // conclude has just marked the result as under way, so this must come after it for the result
    // to start unmarked like the other labels.
    if (status === STATUS.CURRENT)
      markStep(STATUS.NONE, this.i_exportResult, this.i_sending, this.i_integration);
  }

  exportJournal(_percent: Percent, info?: JournalInfo): void {
    // Each notice replaces the length, and one without a journal sets it to 0.
    this._journalLength = info?.journal?.data.items.length ?? 0;
    // A successful journal does not close the sending label yet: exportConnection does that with
    // its own result.
    if (!info?.result) markStep(statusOf(info), this.i_sending);
  }

  exportConnection(_percent: Percent, info?: StepInfo): void {
    if (info) markStep(statusOf(info), this.i_sending);
  }

  exportData(_percent: Percent, info?: ExportInfo): void {
    markStep(statusOf(info), this.i_integration);
  }

  startImport(_percent: Percent, info?: StepInfo): void {
    const status = statusOf(info);
    this.importStep = status;
    conclude(this.i_importResult, status, 'Importation réussie', 'Importation échouée');
    show(status !== STATUS.CURRENT, this.i_importResult);
    if (status === STATUS.DONE) markStep(status, this.i_tableCounter);
    // The rest prepares the panel for a new import; at the end of one, the details must keep what
    // they show.
    if (status !== STATUS.CURRENT) return;
    this.#showStep(STEP.IMPORT);
    this.i_tableCounter.textContent = '...';
    markStep(STATUS.NONE, this.i_importResult, this.i_tableList, this.i_tableCounter, ...this.#tableLabels());
    show(false, ...this.#tableLabels());
  }

  importList(_percent: Percent, info?: ListInfo): void {
    markStep(statusOf(info), this.i_tableList);
    // A list that has just begun or has failed leaves the counts as they were.
    if (!info?.result) return;
    this._tableLength = info.length ?? 0;
    this._tableProcessed = 0;
    this._dataProcessed = 0;
    markStep(STATUS.CURRENT, this.i_tableCounter);
    this.#countTables();
  }

  importInit(_percent: Percent, info?: TableInfo): void {
    // The end of the preparation is ignored; its start names the table and readies the labels.
    if (!info || info.result !== undefined) return;
    this.i_tableName.textContent = info.table ?? '';
    this.i_rowCounter.textContent = '--/--';
    // Row notices count afresh in each table, so a number left from the last one would be taken
    // off the new table's rows.
    this.#tableRows = 0;
    markStep(STATUS.NONE, ...this.#tableLabels());
    markStep(STATUS.CURRENT, this.i_tableName);
    show(true, ...this.#tableLabels());
  }

  importSignatures(_percent: Percent, info?: SignaturesInfo): void {
    // Success is left to importTable, which closes this label when its own result comes.
    if (!info?.result) markStep(statusOf(info), this.i_signatures);
  }

  importTable(_percent: Percent, info?: TableInfo): void {
    if (info?.result !== undefined) markStep(statusOf(info), this.i_signatures);
  }

  importData(_percent: Percent, info?: DeltaInfo): void {
    const status = statusOf(info);
    markStep(status, this.i_dataIntegration);
    if (status !== STATUS.CURRENT) markStep(status, this.i_tableName);
    // On failure the row counter keeps its last figures and mark, which show how far the table
    // got.
    if (status !== STATUS.ERROR) markStep(status, this.i_rowCounter);
    // Stays at 0/0 if no row notice follows, as with an empty table.
    if (status === STATUS.CURRENT) this.i_rowCounter.textContent = '0/0';
    if (status !== STATUS.DONE) return;
    this._tableProcessed++;
    this.#countTables();
  }

  importDataLine(_percent: Percent, { current, total }: LineInfo): void {
    this.i_rowCounter.textContent = `${current}/${total}`;
    // The notices give a running total within the table, so only the growth is added: 1 and then 5
    // add 1 and 4, which makes 5.
    this._dataProcessed += current - this.#tableRows;
    this.#tableRows = current;
    if (current === total) markStep(STATUS.DONE, this.i_rowCounter);
  }

  logout(_percent: Percent, info?: StepInfo): void {
    const status = statusOf(info);
    this.#showStep(STEP.DISCONNECTION);
    this.logoutStep = status;
    conclude(this.i_logoutResult, status, 'Déconnexion réussie', 'Déconnexion échouée');
  }

  finished(duration: number): void {
    const actions = count(this._journalLength, 'action exportée', 'actions exportées');
    const rows = count(this._dataProcessed, 'donnée importée', 'données importées');
    const seconds = count(duration, 'seconde', 'secondes');
    this.i_message.textContent = `Synchronisation réussie (${actions}, ${rows} en ${seconds})`;
  }

  /**
   * Changes the message alone; a failed step gets its mark from its own notice with a false
   * result.
   */
  error(_percent: Percent, error: Error): void {
    this.i_message.textContent = describe(error);
  }

  #tableLabels(): HTMLElement[] {
    return [this.i_tableName, this.i_signatures, this.i_dataIntegration, this.i_rowCounter];
  }

  #countTables(): void {
    this.i_tableCounter.textContent = `${this._tableProcessed}/${this._tableLength}`;
  }

  /** At most one row of details is on show. */
  #showStep(shown?: Step): void {
    // Without an argument no step matches, and all the details are hidden.
    for (const step of Object.values(STEP)) show(step === shown, this[`i_${step}`]);
  }
}

/** A step that has not ended is under way. */
function statusOf(info: StepInfo | undefined): Status {
  if (info?.result === undefined) return STATUS.CURRENT;
  return info.result ? STATUS.DONE : STATUS.ERROR;
}

function show(shown: boolean, ...labels: HTMLElement[]): void {
  for (const { classList } of labels) classList.toggle('ov-hidden', !shown);
}

function conclude(label: HTMLElement, status: Status, success: string, failure: string): void {
  // The keys have to be the values of STATUS.DONE and STATUS.ERROR; other states find no text and
  // read '...'.
  const texts: Partial<Record<Status, string>> = { done: success, error: failure };
  label.textContent = texts[status] ?? '...';
  markStep(status, label);
}

/**
 * French keeps the singular for 0 as for 1: '0 action exportée', but '5 données importées'.
 */
function count(number: number, one: string, many: string): string {
  return `${number} ${number > 1 ? many : one}`;
}

/** "3-SYNC_PROVIDER-XHR_ERROR | …": the step, the code of its cause, and what that says. */
function describe(error: Error): string {
  if (!(error instanceof RunError)) return error.message;
  // The result may be missing, and then the step's number stands alone. Code 3 with a cause
  // SYNC_PROVIDER-XHR_ERROR saying 'HTTP 502' gives '3-SYNC_PROVIDER-XHR_ERROR | HTTP 502'.
  const cause = (error.result ?? {}) as { code?: string; message?: string; detail?: string };
  // The device's database has other words for the inspector.
  const words = cause.detail || cause.message;
  return `${error.code}${cause.code ? `-${cause.code}` : ''}${words ? ` | ${words}` : ''}`;
}
