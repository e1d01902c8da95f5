import type { Params } from 'orvane/manager/config/RouteConfig';
import type { RouteName } from 'orvane/manager/routes';
import type { PageInfo } from 'orvane/manager/RouteManager';
import { getRuntime } from 'orvane/runtime';

/**
 * Ends the screen with all that was built for it, so that a developer can see what stays in memory:
 *
 *     const leak = new Leak();
 *     leak.unload(); // take a picture of the memory
 *     leak.load();   // and go on
 */
export default class Leak {
  #page: PageInfo | undefined;

  unload(): void {
    const { controlManager, viewManager, serviceManager } = getRuntime();
    this.#page = controlManager.getPageInfo();
    controlManager.unload();
    viewManager.unload();
    serviceManager.unload();
    // Those that no list defines; the others are built again when they are asked for.
    serviceManager.reload();
  }

  /** Opens the screen that was ended, or another one. */
  load(route?: RouteName, params?: Params): void {
    const { controlManager, routeManager } = getRuntime();
    if (route || params) routeManager.redirect({ route, params });
    else if (this.#page) void controlManager.load({ ...this.#page });
  }
}
