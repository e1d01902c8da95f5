import { publish } from 'platform/toolkit/hub';
import { isReplacingData } from 'orvane/db/generation';
import type { ScreenGuard } from 'orvane/manager/ControlManager';
import type { PlainRoute } from 'orvane/manager/routes';
import type SyncManager from 'synchro/manager/SyncManager';

const WAIT = 'Les visites s’ouvriront à la fin de la synchronisation.';
const GIVEN_UP = 'La synchronisation s’est arrêtée : relancez-la quand vous le pourrez.';

/**
 * Stands before every screen that shows visits. The office gives new rows other numbers: whoever worked beside an
 * import, or on half of one, would write to the wrong rows.
 */
export default class VisitGuard implements ScreenGuard {
  readonly #manager: SyncManager;

  constructor(manager: SyncManager) {
    this.#manager = manager;
  }

  instead(): PlainRoute | undefined {
    const manager = this.#manager;
    const isWhole = !manager.isErrorOnImportData() && !isReplacingData();
    if (!manager.isStarted()) return isWhole ? undefined : 'auth';
    if (!isWhole || manager.isChangingRows()) {
      // Unlike a spinner, that screen tells how far the run is and how it ends, and can be left.
      publish('system/notification/push', WAIT);
      return 'synchro';
    }
    if (manager.giveWay()) publish('system/notification/push', GIVEN_UP);
    return undefined;
  }
}
