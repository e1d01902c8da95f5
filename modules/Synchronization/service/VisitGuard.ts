import { publish } from 'platform/toolkit/hub';
import type { PlainRoute } from 'orvane/manager/routes';
import PlannerGuard from './PlannerGuard';

const GIVEN_UP = 'La synchronisation s’est arrêtée : relancez-la quand vous le pourrez.';

/**
 * Stands before every screen on which the inspector works. Whoever worked beside an import, or on half of one, would
 * write to the wrong rows; a run that still sends has to give way.
 */
export default class VisitGuard extends PlannerGuard {
  override instead(): PlainRoute | undefined {
    const route = super.instead();
    if (!route && this.manager.giveWay()) publish('system/notification/push', GIVEN_UP);
    return route;
  }
}
