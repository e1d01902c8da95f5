import areSettingsProtected from 'auth-admin/areSettingsProtected';
import openSettings from 'auth-admin/openSettings';
import AbstractController from 'orvane/mvc/AbstractController';

/** Leads to the settings, past an administrator's sign-in when they are protected. Shows nothing itself. */
export default class VerifAuthAdminController extends AbstractController {
  override async init(): Promise<void> {
    if (await this.#isProtected()) this.redirect({ route: 'auth-admin', replace: true }, null, 'get', true);
    else await openSettings(this);
  }

  async #isProtected(): Promise<boolean> {
    try {
      return await areSettingsProtected(this);
    } catch (error) {
      console.error('The parameters could not be read', error);
      return true;
    }
  }
}
