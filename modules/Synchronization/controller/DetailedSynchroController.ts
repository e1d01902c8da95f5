import OS from 'orvane/const/OS';
import type { PlainRoute } from 'orvane/manager/routes';
import AbstractController from 'orvane/mvc/AbstractController';
import type NotifierSyncProgression from 'synchro/manager/observer/NotifierSyncProgression';
import type SyncManager from 'synchro/manager/SyncManager';
import startRun from 'synchro/tool/startRun';
import type DetailedSynchroView from 'synchro/view/DetailedSynchroView';
import type SynchroHeadline from 'synchro/widget/headline/SynchroHeadline';

/** Where the version record keeps the version of the exchange that the device asks for. */
const VERSION = 'synchronization.version';

/** The screen from which the inspector starts a synchronisation, which goes on when the screen is left. */
export default class DetailedSynchroController extends AbstractController {
  #notifier: NotifierSyncProgression | undefined;

  override async init(): Promise<void> {
    const [session, notifier, provider, version, environment] = await this.get([
      'auth-session',
      'notifier-sync-progression',
      'orvane/flex-xhr-provider',
      'synchro/application-version',
      'system/config',
    ]);
    const view = await this.display(() => import('synchro/view/DetailedSynchroView'));
    this.connect(view, 'view-back', () => this.#leave());
    this.connect(view, 'synchro-start-stop', () => this.#useManager(view, startRun));
    this.connect(view, 'change-version-2', () => choose(2));
    this.connect(view, 'change-version-3', () => choose(3));
    session.load();
    this.#notifier = notifier;
    for (const display of [view.synchroProgressBar, view.synchroHeadline, view.synchroDetailPanel])
      notifier.add(display);
    view.setCustomizable(environment.get('env') === OS.WEB);
    view.selectVersion(version.get(VERSION, '.'));
    void this.#useManager(view, (manager) => showRun(manager, notifier, view.synchroHeadline));

    function choose(number: number): void {
      provider.setVersion(number);
      version.set(VERSION, number, '.');
      view.selectVersion(number);
    }
  }

  override uninitialize(): void {
    this.#notifier?.clear();
  }

  /** A synchronisation needs the device's data, which another window may hold. */
  async #useManager(view: DetailedSynchroView, use: (manager: SyncManager) => void): Promise<void> {
    try {
      use(await this.get('sync-manager'));
    } catch (error) {
      view.synchroHeadline.refuse(error as Error);
    }
  }

  /** Half an import is nothing to work on: it leads to the sign-in, which asks for another synchronisation. */
  async #leave(): Promise<void> {
    await this.showProgressIndicator();
    const config = await this.get('sync-config');
    const isUnfinished = await this.get('sync-manager', (manager) => manager.isErrorOnImportData()).catch(
      () => true, // nothing is to be done without the device's data either
    );
    const route = isUnfinished ? 'auth' : config.get<PlainRoute>('back');
    // Whoever has come from the sign-in is not to find this screen between that and the visits.
    this.redirect({ route: route ?? 'auth', replace: true }, null, 'get', true);
  }
}

function showRun(manager: SyncManager, notifier: NotifierSyncProgression, headline: SynchroHeadline): void {
  if (manager.isStarted()) {
    notifier.catchUp();
    headline.resume(manager._getSynchroDuration());
  } else headline.showLast(manager.getLastSynchronizationDate(), manager.isErrorOnImportData());
}
