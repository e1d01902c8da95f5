/*
 * Shows the settings form and turns its buttons into events; the work itself is left to whoever
 * listens. Saving the server and dropping the database first pass through a question, and their
 * event goes out only after a yes, while the dump and the way back are announced at once. In the
 * other direction, the listener fills in the address and the identifier, then calls for an error
 * message or a flash. Questions and messages share one popup.
 */
import Button from 'core/widget/Button';
import HeadBar from 'core/widget/HeadBar';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import AbstractView from 'orvane/mvc/AbstractView';
import { markup, type Content } from 'platform/toolkit/markup';
import css from './design/ConfigurationView.css?inline';
import settingsCss from './design/settings.css?inline';
import template from './template/ConfigurationView.html?raw';

interface ConfigurationViewEvents {
  'view-back': [];
  'synchro-config-save': [];
  'database-dump': [];
  'database-drop': [];
}

/** Milliseconds of the flash that tells a success, and of its fading: the progress layer fades before it. */
const FLASH = 600;

const LOSS =
  'ATTENTION : Le travail réalisé sur le périphérique sera perdu! ' +
  "Il est recommandé de synchroniser le périphérique avant d'effectuer cette opération. ";

/** The general settings: the server, and the device's database. Whatever loses data asks first. */
export default class ConfigurationView extends AbstractView<ConfigurationViewEvents> {
  override templateString = template;
  override css = [settingsCss, css];
  override widgets = { Button, ConfirmationPopup, HeadBar };
  m_headBar!: HeadBar;
  m_save!: Button;
  m_dump!: Button;
  m_drop!: Button;
  m_confirmation!: ConfirmationPopup;
  i_form!: HTMLFormElement;
  i_synchroHost!: HTMLInputElement;
  i_uuid!: HTMLElement;
  i_server!: HTMLElement;
  i_database!: HTMLElement;
  i_exportImport!: HTMLElement;

  override init(): void {
    const { ICON, DIRECTION } = HeadBar;
    this.m_headBar.addIcon(ICON.RETURN, DIRECTION.LEFT, true, () => this.emit('view-back'));
    this.m_headBar.addLabel(markup`<h1>Paramétrage général</h1>`, DIRECTION.CENTER);
    // The return key of the device's keyboard presses the button.
    this.m_save.domNode.type = 'submit';
    // The button is a real submit button, so the browser would send the form and leave the page;
    // only the click on the button counts.
    this.connect(this.i_form, 'submit', (event) => event.preventDefault());
    this.connect(this.m_save, 'clickButton', () =>
      this.#confirm('Changer de serveur', 'synchro-config-save'),
    );
    this.connect(this.m_dump, 'clickButton', 'database-dump');
    this.connect(this.m_drop, 'clickButton', () =>
      this.#confirm('Supprimer la base de données', 'database-drop'),
    );
  }

  /** The address of the back office, as typed. */
  get synchroHost(): string {
    return this.i_synchroHost.value;
  }

  /**
   * Setting the value by script fires no input or change event, so filling the field saves
   * nothing.
   */
  set synchroHost(address: string) {
    this.i_synchroHost.value = address;
  }

  setExportImportButtonVisible(visible: boolean): void {
    // The second argument of toggle is whether the class must be there: visible true takes
    // 'ov-hidden' away, false adds it, and repeated calls change nothing.
    this.i_exportImport.classList.toggle('ov-hidden', !visible);
  }

  setUUID(identifier: string): this {
    this.i_uuid.textContent = identifier;
    return this;
  }

  showConnectionTestError(): void {
    // Quotes the field as it stands at the time of the call, not the address that was tested,
    // should the two differ.
    this.#tell(markup`ATTENTION, la connexion au serveur <b>${this.synchroHost}</b> n'a pas abouti.
      Veuillez vérifier l'url du serveur de synchronisation.`);
  }

  /**
   * The advice follows the first sentence as it is, so it must be a full sentence itself.
   */
  showDeletionError(advice: string): void {
    this.#tell(`La suppression des données du périphérique n’a pas abouti. ${advice}`);
  }

  animateSynchroSave(): void {
    this.#flash(this.i_server);
  }

  animateDatabaseDrop(): void {
    this.#flash(this.i_database);
  }

  async #confirm(label: string, event: 'synchro-config-save' | 'database-drop'): Promise<void> {
    // A falsy answer ends here without an event, so a listener may act at once and need not ask
    // again.
    if (await unlessClosed(this.m_confirmation.showDeletion('Confirmation', LOSS, label))) this.emit(event);
  }

  #tell(message: Content): void {
    // Nobody waits for the answer: the caller goes on while the message is still open.
    void unlessClosed(this.m_confirmation.show('Attention', message, 'Ok'));
  }

  #flash(node: HTMLElement): void {
    void this.helper('validation-animation', (animate) => animate(node, 'ov-test', FLASH, FLASH));
  }
}
