import type AuthenticationView from 'auth/view/AuthenticationView';
import type { SignInError } from 'auth/view/CredentialsView';
import CodedError from 'orvane/base/CodedError';
import type { PlainRoute } from 'orvane/manager/routes';
import AbstractController from 'orvane/mvc/AbstractController';
import { setAdministratorAccess } from 'orvane/security/access';
import { mayWriteFiles } from 'platform/plugin/permissions';

/** The first screen. Whoever comes back to it is signed out. */
export default class AuthenticationController extends AbstractController {
  override async init(): Promise<false> {
    const [session, info, version, services] = await this.get([
      'auth-session',
      'app-info',
      'synchro/application-version',
      'system/service-manager',
    ]);
    setAdministratorAccess(false);
    session.start().load();
    const view = await this.display(() => import('auth/view/AuthenticationView'));
    this.connect(view, 'onAuthentication', (username, password) =>
      this.#goOn(view, () => this.#signIn(username, password)),
    );
    this.connect(view, 'application-synchro', (username, password) =>
      this.#goOn(view, async () => {
        // Another window may hold the device's data, and work there under the name of the stored inspector.
        await this.get('sync-manager');
        await this.#authenticate(username, password);
        return 'synchro';
      }),
    );
    this.connect(view, 'application-setup', (username, password) =>
      this.#goOn(view, async () => {
        // Who may open the settings is for the gate to say. Nobody takes the stored inspector's place by a look at them.
        session.setLogged(session.isStored(username.trim(), password.trim()));
        return 'verif-auth-admin';
      }),
    );
    void askToWriteFiles();
    view.username = session.getUsername();
    view.applicationName = info.getApplicationName() ?? 'Orvane Application';
    view.applicationVersion = version.get<string>('application/version');
    this.hideProgressIndicator();
    // Behind the indicator nothing can be focused.
    if (view.username) view.i_password.focus();
    this.get('sync-manager').catch(() => {
      // The device's data open while the inspector types. Whoever needs them hears why they don't.
    });
    // So does the rest of the application, but only once the screen has been painted.
    requestAnimationFrame(() => setTimeout(() => void services.prepare()));
    return false;
  }

  /** Leads to the route that the work names, or says why it can't. */
  async #goOn(view: AuthenticationView, work: () => Promise<PlainRoute>): Promise<void> {
    await this.showProgressIndicator();
    try {
      this.redirect(await work(), null, 'get', true);
    } catch (error) {
      // Behind the indicator, screen readers would keep silent about it.
      this.hideProgressIndicator();
      view.error = error as SignInError;
    }
  }

  async #signIn(username: string, password: string): Promise<PlainRoute> {
    const [manager, settings] = await this.get(['sync-manager', 'auth-config']);
    // One that is still running has not failed: the planner's guard leads to it.
    if (manager.isErrorOnImportData() && !manager.isStarted()) {
      throw new CodedError('UNFINISHED_IMPORT', "Une erreur est survenue lors de l'importation");
    }
    await this.#authenticate(username, password);
    return settings.get<PlainRoute>('home') ?? 'auth';
  }

  #authenticate(username: string, password: string): Promise<void> {
    return this.get('auth-service', (authentication) =>
      authentication.authenticate(username, password, this.signal),
    );
  }
}

async function askToWriteFiles(): Promise<void> {
  const granted = await mayWriteFiles().catch(() => false);
  if (!granted) alert('Une erreur est survenue lors de la mise en place des permissions');
}
