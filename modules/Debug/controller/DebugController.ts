import type RouteManager from 'orvane/manager/RouteManager';
import AbstractController from 'orvane/mvc/AbstractController';
import { getRuntime } from 'orvane/runtime';
import { listen } from 'platform/toolkit/Connected';
import type DebugService from 'debug/service/DebugService';
import DebugToolbar from 'debug/widget/DebugToolbar';

/** The height of the toolbar. */
const MARGIN = '24px';

/**
 * Opens the application to a developer: "#/debug/Home/" leads to the route `Home`, with a toolbar below every screen.
 * The toolbar and F5 rebuild services and screen. It lasts as long as the page.
 */
export default class DebugController extends AbstractController {
  static #entered = false;

  override async init(): Promise<false> {
    const { routeManager } = getRuntime();
    const rootPath = `${routeManager.getConfig().get('root-path')}debug/`;
    if (!DebugController.#entered) {
      DebugController.#entered = true;
      this.#keepDebugAddresses(routeManager, rootPath);
      this.#offerReload(await this.get('debug/debug-service'));
    }
    const asked = routeManager.parseRoute(routeManager.getReadAddress().slice(rootPath.length));
    await this.showProgressIndicator();
    this.emit('redirect', { ...asked, replace: true });
    return false;
  }

  #keepDebugAddresses(routeManager: RouteManager, rootPath: string): void {
    routeManager._parseUrl = () => routeManager.parseRoute(location.hash.slice(rootPath.length));
    routeManager._createUrl = (info) => routeManager.createAddress(info, rootPath);
  }

  /** What listens here belongs to the page, not to this controller. */
  #offerReload(service: DebugService): void {
    const page = this.getApplication()?.domNode;
    if (page) Object.assign(page.style, { position: 'absolute', inset: `0 0 ${MARGIN}`, height: 'auto' });
    const toolbar = DebugToolbar.create();
    document.body.append(toolbar.domNode);
    toolbar.on('reload', () => service.reloadApplication());
    listen(document, 'keydown', (event) => {
      if (event.key !== 'F5' || event.shiftKey) return;
      event.preventDefault();
      service.reloadApplication();
    });
  }
}
