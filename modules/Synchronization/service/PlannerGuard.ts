import { publish } from 'platform/toolkit/hub';
import { isReplacingData } from 'orvane/db/generation';
import type { ScreenGuard } from 'orvane/manager/ControlManager';
import type { PlainRoute } from 'orvane/manager/routes';
import type SyncManager from 'synchro/manager/SyncManager';

const WAIT = 'Les visites s’ouvriront à la fin de la synchronisation.';

/**
 * Stands before the inspector's planner, which only shows what there is: a run may send beside it. Once the office gives
 * new rows other numbers, and on half an import, there is nothing to show.
 */
export default class PlannerGuard implements ScreenGuard {
  protected readonly manager: SyncManager;

  constructor(manager: SyncManager) {
    this.manager = manager;
  }

  instead(): PlainRoute | undefined {
    const { manager } = this;
    const isWhole = !manager.isErrorOnImportData() && !isReplacingData();
    if (!manager.isStarted()) return isWhole ? undefined : 'auth';
    if (isWhole && !manager.isChangingRows()) return undefined;
    // Unlike a spinner, that screen tells how far the run is and how it ends, and can be left.
    publish('system/notification/push', WAIT);
    return 'synchro';
  }
}
