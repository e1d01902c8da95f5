import Button from 'core/widget/Button';
import AbstractView from 'orvane/mvc/AbstractView';
import css from './design/AuthAdminView.css?inline';
import template from './template/AuthAdminView.html?raw';

interface AuthAdminViewEvents {
  onAuthentication: [username: string, password: string];
  goToHomePage: [];
}

/** The door to the settings: an administrator says who they are. */
export default class AuthAdminView extends AbstractView<AuthAdminViewEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Button };
  i_form!: HTMLFormElement;
  i_username!: HTMLInputElement;
  i_password!: HTMLInputElement;
  i_message!: HTMLElement;
  i_home!: HTMLButtonElement;
  m_authenticationButton!: Button;

  override init(): void {
    const button = this.m_authenticationButton;
    button.apply({ label: 'Connexion administrateur', color: Button.COLOR.GREY });
    // The return key of the device's keyboard presses it.
    button.domNode.type = 'submit';
    this.connect(this.i_form, 'submit', (event) => event.preventDefault());
    this.connect(button, 'clickButton', () => {
      this.error = null;
      this.emit('onAuthentication', this.username, this.password);
    });
    this.connect(this.i_home, 'click', 'goToHomePage');
  }

  get username(): string {
    return this.i_username.value;
  }

  set username(username: string) {
    this.i_username.value = username;
  }

  get password(): string {
    return this.i_password.value;
  }

  set password(password: string) {
    this.i_password.value = password;
  }

  /** Why the administrator was refused; nothing clears the line. */
  set error(error: { readonly message?: string } | null | undefined) {
    this.i_message.classList.toggle('ov-text-error', Boolean(error));
    this.i_message.textContent = error?.message ?? '';
  }
}
