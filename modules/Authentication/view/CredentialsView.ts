import Button from 'core/widget/Button';
import AbstractView from 'orvane/mvc/AbstractView';
import type { Events } from 'platform/toolkit/Evented';
import { markup, setContent } from 'platform/toolkit/markup';

/** Why someone was not let in. */
export interface SignInError {
  readonly code?: string;
  readonly message?: string;
}

/** A screen on which someone says who they are. */
export default abstract class CredentialsView<E extends Events> extends AbstractView<E> {
  override widgets = { Button };
  i_form!: HTMLFormElement;
  i_username!: HTMLInputElement;
  i_password!: HTMLInputElement;
  i_message!: HTMLElement;
  m_authenticationButton!: Button;
  /** What can be done about an error, by its code. */
  protected abstract readonly advice: Readonly<Record<string, string>>;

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

  /** Nothing clears the line. */
  set error(error: SignInError | null) {
    this.i_message.classList.toggle('ov-text-error', error !== null);
    const help = this.advice[error?.code ?? ''];
    setContent(
      this.i_message,
      error && markup`<strong>${error.message}</strong>${help && markup`<span>${help}</span>`}`,
    );
  }

  /** The button calls the function, and so does the return key of the device's keyboard. */
  protected connectSubmit(label: string, submit: () => void): void {
    const button = this.m_authenticationButton;
    button.apply({ label, color: Button.COLOR.GREY });
    button.domNode.type = 'submit';
    this.connect(button, 'clickButton', submit);
    this.connect(this.i_form, 'submit', (event) => event.preventDefault());
    this.connect(this.i_username, 'keydown', (event) => this.#goOn(event));
  }

  /** The return key leads from the name to the password as long as that is missing. */
  #goOn(event: KeyboardEvent): void {
    if (event.key !== 'Enter' || this.password) return;
    event.preventDefault();
    this.i_password.focus();
  }
}
