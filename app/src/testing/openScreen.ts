import 'assets/style/application.css';
import { onTestFinished } from 'vitest';
import { setState } from 'platform/database/deviceState';
import { dropDrafts } from 'platform/database/drafts';
import eventually from 'platform/testing/eventually';
import Application from 'orvane/Application';
import { clearCaches } from 'orvane/base/caches';
import type { Params } from 'orvane/manager/config/RouteConfig';
import type { RouteName } from 'orvane/manager/routes';
import { getRuntime, type Runtime } from 'orvane/runtime';
import { LOGGED_KEY } from 'orvane/security/access';
import { SUMS } from 'visit/base/sums';
import { openVisits, type Visits } from 'visit/testing/openVisits';
import type { Tables } from 'visit/testing/smallAgency';
import configuration from '../../config/application.cfg';

export interface Screens extends Visits {
  /** Resolves when the screen stands and the progress indicator is gone. It takes the place of the last in the history. */
  readonly open: (route: RouteName, params?: Params, replace?: boolean) => Promise<void>;
  /** Waits until the application has gone there by itself. */
  readonly arriveAt: (route: RouteName) => Promise<void>;
}

let runtime: Runtime | undefined;

/**
 * For tests, one at a time: the whole application over the small agency, with Claire signed in. Its screens are driven
 * by `page` of `vitest/browser`, and its writes are made to fail by `refuse`.
 */
export async function openScreens(more: Tables = {}): Promise<Screens> {
  const device = await openVisits(more);
  sessionStorage.clear();
  await dropDrafts();
  setState(SUMS, null);
  sessionStorage.setItem(LOGGED_KEY, 'true');
  const { routeManager, controlManager, viewManager, serviceManager } = (runtime ??= await start(device));
  device.db.getAuthSession().load();
  clearCaches();
  onTestFinished(() => {
    controlManager.unload();
    viewManager.unload();
    viewManager.hideProgressIndicator();
    for (const message of document.querySelectorAll('.ov-notification-wrapper article')) message.remove();
  });
  const arriveAt = (route: RouteName) =>
    eventually(() => {
      if (routeManager.getCurrentRoute() !== route || isCovered()) throw new Error(`Not at ${route}`);
    });
  return {
    ...device,
    services: serviceManager,
    arriveAt,
    open: (route, params, replace = true) => {
      void viewManager.showProgressIndicator();
      routeManager.redirect({ route, params, replace });
      return arriveAt(route);
    },
  };
}

/** Its first screen is the sign-in, which would forget who is there. */
async function start({ db }: Visits): Promise<Runtime> {
  const frame = document.body.appendChild(document.createElement('div'));
  frame.className = 'ov-frame';
  await new Application(frame).run(configuration);
  const started = getRuntime();
  started.routeManager.start = () => {};
  started.serviceManager.setService('db', db);
  started.serviceManager.setService('auth-session', db.getAuthSession());
  return started;
}

function isCovered(): boolean {
  return document.querySelector('.progress-indicator-layer[open]') !== null;
}
