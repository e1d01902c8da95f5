/*
 * Adds two further ways out to the credentials form, synchronisation and setup. All three actions
 * end in `#announce`, which empties the error line and emits an event with what was typed. The
 * view decides nothing itself: its listener answers by setting `error`, whose code is looked up in
 * `advice`.
 */
import advice from 'auth/const/advice';
import css from './design/AuthenticationView.css?inline';
import CredentialsView from './CredentialsView';
import template from './template/AuthenticationView.html?raw';

interface AuthenticationViewEvents {
  onAuthentication: [username: string, password: string];
  'application-setup': [username: string, password: string];
  'application-synchro': [username: string, password: string];
}

/** The first screen: the inspector says who they are. */
export default class AuthenticationView extends CredentialsView<AuthenticationViewEvents> {
  override templateString = template;
  override css = css;
  /**
   * The spread comes first, so that the entry for `CONNECTION_ERROR` replaces the shared one.
   */
  protected override readonly advice = {
    ...advice,
    // Without network, a mistyped password is one that only the server could know.
    CONNECTION_ERROR: 'Vérifiez le mot de passe et le réseau, puis réessayez.',
    UNFINISHED_IMPORT: 'Relancez la synchronisation.',
  };
  i_application_name!: HTMLElement;
  i_applicationVersion!: HTMLElement;
  i_synchro!: HTMLButtonElement;
  i_setup!: HTMLButtonElement;

  override init(): void {
    this.connectSubmit('Connexion', () => this.#announce('onAuthentication'));
    this.connect(this.i_synchro, 'click', () => this.#announce('application-synchro'));
    this.connect(this.i_setup, 'click', () => this.#announce('application-setup'));
  }

  set applicationName(name: string) {
    this.i_application_name.textContent = name;
  }

  set applicationVersion(version: string | undefined) {
    this.i_applicationVersion.textContent = version ?? '';
  }

  /**
   * The error goes before the event, so that one set by a listener in answer is not wiped.
   */
  #announce(event: keyof AuthenticationViewEvents): void {
    this.error = null;
    this.emit(event, this.username, this.password);
  }
}
