/*
 * Connects the plain synchronisation view to a run: the notifier feeds the progression service,
 * and the view takes its percentage and step from hub topics. The sync manager is requested only
 * when the button is tapped, not with the other services.
 */
import { subscribe } from 'platform/toolkit/hub';
import type { PlainRoute } from 'orvane/manager/routes';
import AbstractController from 'orvane/mvc/AbstractController';
import type NotifierSyncProgression from 'synchro/manager/observer/NotifierSyncProgression';
import startRun from 'synchro/tool/startRun';

/** The plain synchronisation screen, which no route opens. */
export default class SynchronizationController extends AbstractController {
  #notifier: NotifierSyncProgression | undefined;

  override async init(): Promise<void> {
    const [session, notifier, progression, config] = await this.get([
      'auth-session',
      'notifier-sync-progression',
      'sync-progression',
      'sync-config',
    ]);
    const view = await this.display(() => import('synchro/view/SynchronizationView'));
    view.showDetails(Number(this.getParams()['debug']) === 1);
    this.connect(view, 'view-back', () => this.redirect(config.get<PlainRoute>('back') ?? 'auth'));
    this.connect(view, 'synchro-button', () => this.get('sync-manager', startRun));
    session.load();
    this.#notifier = notifier;
    notifier.add(progression);
    this.own(subscribe('sync-progression/state', (percent) => (view.progression = percent)));
    this.own(subscribe('sync-progression/step', (step) => (view.step = step)));
  }

  override uninitialize(): void {
    // The field is set only after the services and the view have been awaited, so it may still be
    // undefined if the screen is left early.
    this.#notifier?.clear();
  }
}
