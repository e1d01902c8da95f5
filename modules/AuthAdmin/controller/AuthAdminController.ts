/*
 * Shows the administrator's sign-in and passes its credentials to the back office. Once they are
 * accepted, `openSettings` opens the gate and redirects; a refusal goes back to the view.
 */
import openSettings from 'auth-admin/openSettings';
import type AuthAdminView from 'auth-admin/view/AuthAdminView';
import AbstractController from 'orvane/mvc/AbstractController';

/** Opens the settings to whom the back office knows as an administrator. */
export default class AuthAdminController extends AbstractController {
  override async init(): Promise<void> {
    const view = await this.display(() => import('auth-admin/view/AuthAdminView'));
    this.connect(view, 'onAuthentication', (username, password) =>
      this.#authenticate(view, username, password),
    );
    this.connect(view, 'goToHomePage', () => this.redirect('auth'));
  }

  async #authenticate(view: AuthAdminView, username: string, password: string): Promise<void> {
    await this.showProgressIndicator();
    try {
      // A refusal rejects instead of returning false, so the next step is reached only by an
      // administrator.
      await this.get('auth-service', (authentication) =>
        authentication.isAdmin(username, password, this.signal),
      );
      await openSettings(this);
    } catch (error) {
      this.hideProgressIndicator();
      view.error = error as Error;
    }
  }
}
