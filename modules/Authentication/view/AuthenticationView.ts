import advice from 'auth/const/advice';
import Button from 'core/widget/Button';
import AbstractView from 'orvane/mvc/AbstractView';
import { markup, setContent } from 'platform/toolkit/markup';
import css from './design/AuthenticationView.css?inline';
import template from './template/AuthenticationView.html?raw';

interface AuthenticationViewEvents {
  onAuthentication: [username: string, password: string];
  'application-setup': [username: string, password: string];
  'application-synchro': [username: string, password: string];
}

/** Why a sign-in failed. */
export interface SignInError {
  readonly code?: string;
  readonly message?: string;
}

const helps: Readonly<Record<string, string>> = {
  ...advice,
  UNFINISHED_IMPORT: 'Relancez la synchronisation.',
};

/** The first screen: the inspector says who they are. */
export default class AuthenticationView extends AbstractView<AuthenticationViewEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Button };
  i_form!: HTMLFormElement;
  i_username!: HTMLInputElement;
  i_password!: HTMLInputElement;
  i_message!: HTMLElement;
  i_application_name!: HTMLElement;
  i_applicationVersion!: HTMLElement;
  i_synchro!: HTMLButtonElement;
  i_setup!: HTMLButtonElement;
  m_authenticationButton!: Button;

  override init(): void {
    const button = this.m_authenticationButton;
    button.apply({ label: 'Connexion', color: Button.COLOR.GREY });
    // The return key of the device's keyboard presses it.
    button.domNode.type = 'submit';
    this.connect(this.i_form, 'submit', (event) => event.preventDefault());
    this.connect(this.i_username, 'keydown', (event) => this.#goOn(event));
    this.connect(button, 'clickButton', () => this.#announce('onAuthentication'));
    this.connect(this.i_synchro, 'click', () => this.#announce('application-synchro'));
    this.connect(this.i_setup, 'click', () => this.#announce('application-setup'));
  }

  get username(): string {
    return this.i_username.value;
  }

  set username(username: string | null) {
    this.i_username.value = username ?? '';
  }

  get password(): string {
    return this.i_password.value;
  }

  set password(password: string) {
    this.i_password.value = password;
  }

  set error(error: SignInError | null) {
    this.i_message.classList.toggle('ov-text-error', error !== null);
    const help = helps[error?.code ?? ''];
    setContent(
      this.i_message,
      error && markup`<strong>${error.message}</strong>${help && markup`<span>${help}</span>`}`,
    );
  }

  set applicationName(name: string) {
    this.i_application_name.textContent = name;
  }

  set applicationVersion(version: string | undefined) {
    this.i_applicationVersion.textContent = version ?? '';
  }

  #announce(event: keyof AuthenticationViewEvents): void {
    this.error = null;
    this.emit(event, this.username, this.password);
  }

  /** The return key leads from the name to the password as long as that is missing. */
  #goOn(event: KeyboardEvent): void {
    if (event.key !== 'Enter' || this.password) return;
    event.preventDefault();
    this.i_password.focus();
  }
}
