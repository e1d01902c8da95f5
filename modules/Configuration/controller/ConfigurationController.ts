import { stateOnDisk } from 'platform/database/deviceState';
import { getDevice } from 'platform/phone/device';
import areSettingsProtected from 'auth-admin/areSettingsProtected';
import findsServer from 'config/service/findsServer';
import type ConfigurationView from 'config/view/ConfigurationView';
import OS from 'orvane/const/OS';
import type { PlainRoute } from 'orvane/manager/routes';
import AbstractController from 'orvane/mvc/AbstractController';
import plainReason from 'orvane/tool/plainReason';
import SyncManager from 'synchro/manager/SyncManager';

/** The general settings: which back office the device belongs to, and what it holds. */
export default class ConfigurationController extends AbstractController {
  override async init(): Promise<void> {
    const view = await this.display(() => import('config/view/ConfigurationView'));
    this.connect(view, 'view-back', () => this.#leave());
    this.connect(view, 'synchro-config-save', () => this.#empty(view, () => this.#changeServer(view)));
    this.connect(view, 'database-dump', () => this.redirect('dump'));
    this.connect(view, 'database-drop', () => this.#empty(view, () => this.#dropDatabase(view)));
    view.setUUID(getDevice().uuid ?? 'browser (UUID non défini)');
    view.synchroHost = await this.#storedHost();
    view.setExportImportButtonVisible(await this.#mayExport());
  }

  async #leave(): Promise<void> {
    const config = await this.get('config-config');
    this.redirect(config.get<PlainRoute>('back') ?? 'auth');
  }

  /** A device that knows no server yet takes that of its deployment. */
  async #storedHost(): Promise<string> {
    const [session, config] = await this.get(['auth-session', 'app-config']);
    if (!session.getHost()) session.setHost(config.get<string>('url'));
    return session.getHost() ?? '';
  }

  async #mayExport(): Promise<boolean> {
    const [session, environment] = await this.get(['auth-session', 'system/config']);
    if (session.isLogged() || environment.get('env') === OS.WEB) return true;
    try {
      return await areSettingsProtected(this);
    } catch (error) {
      console.error('The parameters could not be read', error);
      return false;
    }
  }

  /** What empties the device waits for a synchronisation that fills it, and says why it has failed. */
  async #empty(view: ConfigurationView, work: () => Promise<void>): Promise<void> {
    try {
      // The database may still be opening: the page is covered first, so that nobody leaves meanwhile.
      await this.showProgressIndicator(async () => {
        const isRunning = await this.get('sync-manager', (manager) => manager.isStarted());
        if (isRunning) view.showDeletionError(SyncManager.UNDER_WAY);
        else await work();
      });
    } catch (error) {
      view.showDeletionError(plainReason(error) ?? 'Réessayez ; si rien ne change, rechargez la page.');
    }
  }

  async #changeServer(view: ConfigurationView): Promise<void> {
    const found = await this.#moveTo(view.synchroHost);
    if (found) view.animateSynchroSave();
    else view.showConnectionTestError();
  }

  /** Empties the device first: what it holds belongs to the other server. */
  async #moveTo(address: string): Promise<boolean> {
    const [session, settings, applicationVersion] = await this.get([
      'auth-session',
      'config/service/ConfigManagementService',
      'synchro/application-version',
    ]);
    await settings.deleteAll();
    session.setHost(address);
    await stateOnDisk();
    return findsServer(session, applicationVersion);
  }

  async #dropDatabase(view: ConfigurationView): Promise<void> {
    await this.get('config/service/ConfigManagementService', (settings) => settings.deleteDatabase());
    view.animateDatabaseDrop();
  }
}
