/*
 * Shows a run as a rounded percentage and as labels marked under way, done or failed. Whoever
 * follows the run assigns progression and step; a step's name is looked up in a table of small
 * actions that set marks and texts. The two setters are independent: a step leaves the percentage
 * alone, and a percentage leaves the labels alone.
 */
import HeadBar from 'core/widget/HeadBar';
import AbstractView from 'orvane/mvc/AbstractView';
import { markup } from 'platform/toolkit/markup';
import stepsCss from 'synchro/design/steps.css?inline';
import { markStep, STATUS } from 'synchro/tool/markStep';
import css from './design/SynchronizationView.css?inline';
import template from './template/SynchronizationView.html?raw';

interface SynchronizationViewEvents {
  'view-back': [];
  'synchro-button': [];
}

const { NONE, CURRENT, DONE, ERROR } = STATUS;

/** The plain synchronisation screen: a percentage and the steps. */
export default class SynchronizationView extends AbstractView<SynchronizationViewEvents> {
  override templateString = template;
  override css = [stepsCss, css];
  override widgets = { HeadBar };
  m_headbar!: HeadBar;
  i_synchro_button!: HTMLButtonElement;
  i_synchro_status!: HTMLElement;
  i_step_connection!: HTMLElement;
  i_step_export!: HTMLElement;
  i_step_import!: HTMLElement;
  i_step_finished!: HTMLElement;
  i_details!: HTMLElement;
  i_login_result!: HTMLElement;
  i_export_status!: HTMLElement;
  i_export_result!: HTMLElement;

  override init(): void {
    const { ICON, DIRECTION } = HeadBar;
    this.m_headbar.addIcon(ICON.RETURN, DIRECTION.LEFT, true, 'return');
    this.m_headbar.addLabel(markup`<h1>Synchronisation</h1>`, DIRECTION.CENTER);
    this.connect(this.m_headbar, '_iconClick_return', 'view-back');
    this.connect(this.i_synchro_button, 'click', 'synchro-button');
  }

  showDetails(shown: boolean): void {
    this.i_details.classList.toggle('ov-hidden', !shown);
  }

  set progression(percent: number) {
    this.i_synchro_status.textContent = `${Math.round(percent)}%`;
  }

  /** What begins or ends; a step without a name of its own begins a new run. */
  set step(step: string) {
    // An unlisted name such as 'init' finds nothing here and clears the labels, so a step that
    // should leave them alone still needs an entry in the table.
    const show = this.#steps[step];
    if (show) show();
    else this.#clear();
  }

  /**
   * The actions are arrow functions, so the labels are read when a step comes in and not while the
   * view is being built.
   */
  readonly #steps: Readonly<Record<string, () => void>> = {
    'login-start': () => markStep(CURRENT, this.i_step_connection, this.i_login_result),
    'login-end': () => {
      markStep(DONE, this.i_step_connection, this.i_login_result);
      this.i_login_result.textContent = 'Connexion OK';
    },
    'login-error': () => {
      markStep(ERROR, this.i_step_connection, this.i_login_result);
      this.i_login_result.textContent = 'Connexion KO';
    },
    // The empty entries keep these two names from being taken for a new run, which would wipe the
    // marks.
    update: () => {},
    logout: () => {},
    'export-connection': () => markStep(CURRENT, this.i_export_status),
    'export-start': () => {
      // Sending starts once the connection stands, so the connection's label is closed here as the
      // export's own labels open.
      markStep(CURRENT, this.i_step_export, this.i_export_result);
      markStep(DONE, this.i_export_status);
      this.i_export_status.textContent = 'Connexion OK';
    },
    'export-end': () => this.#endExport(DONE, 'Export OK'),
    'export-error': () => this.#endExport(ERROR, 'Export KO'),
    'import-start': () => markStep(CURRENT, this.i_step_import),
    'import-end': () => markStep(DONE, this.i_step_import),
    'import-error': () => markStep(ERROR, this.i_step_import),
    end: () => markStep(DONE, this.i_step_finished),
  };

  /**
   * Closes the export with either outcome. The mark on i_export_status stays as it was; only its
   * text is written again.
   */
  #endExport(status: typeof DONE | typeof ERROR, result: string): void {
    markStep(status, this.i_step_export, this.i_export_result);
    this.i_export_status.textContent = 'Connexion OK';
    this.i_export_result.textContent = result;
  }

  #clear(): void {
    // Steps that mark a label as under way do not write its waiting text, so the words of the last
    // run must be replaced here.
    this.i_login_result.textContent = 'Connexion...';
    this.i_export_status.textContent = 'Connexion...';
    this.i_export_result.textContent = 'Export...';
    markStep(NONE, this.i_step_connection, this.i_step_export, this.i_step_import, this.i_step_finished);
    markStep(NONE, this.i_login_result, this.i_export_status, this.i_export_result);
  }
}
