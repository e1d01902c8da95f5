/*
 * Extends the shared credentials form with a way home and turns its submission into an event for
 * the controller, which does the actual check.
 */
import advice from 'auth/const/advice';
import CredentialsView from 'auth/view/CredentialsView';
import css from './design/AuthAdminView.css?inline';
import template from './template/AuthAdminView.html?raw';

interface AuthAdminViewEvents {
  onAuthentication: [username: string, password: string];
  goToHomePage: [];
}

/** The door to the settings: an administrator says who they are. */
export default class AuthAdminView extends CredentialsView<AuthAdminViewEvents> {
  override templateString = template;
  override css = css;
  /**
   * The spread comes first, so that the entry below replaces the shared advice for the same code.
   */
  protected override readonly advice = {
    ...advice,
    AUTHENTICATION_ERROR: 'Les réglages sont réservés aux administrateurs.',
  };
  i_home!: HTMLButtonElement;

  override init(): void {
    this.connectSubmit('Connexion administrateur', () => {
      // Otherwise the last refusal would still stand there during the new attempt.
      this.error = null;
      this.emit('onAuthentication', this.username, this.password);
    });
    this.connect(this.i_home, 'click', 'goToHomePage');
  }
}
