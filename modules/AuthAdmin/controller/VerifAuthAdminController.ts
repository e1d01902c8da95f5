import openSettings from 'auth-admin/openSettings';
import AbstractController from 'orvane/mvc/AbstractController';

/** Leads to the settings, past an administrator's sign-in when any company protects them. Shows nothing itself. */
export default class VerifAuthAdminController extends AbstractController {
  override async init(): Promise<void> {
    if (await this.#isProtected()) this.redirect({ route: 'auth-admin', replace: true }, null, 'get', true);
    else await openSettings(this);
  }

  async #isProtected(): Promise<boolean> {
    try {
      return await this.get('visit/if/parameter-manager', (parameters) =>
        parameters.some('PROTECTED_CONFIG', 1),
      );
    } catch (error) {
      console.error('The parameters could not be read', error);
      return true;
    }
  }
}
