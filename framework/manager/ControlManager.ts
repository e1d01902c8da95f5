import { removeAll, type Handle } from 'platform/toolkit/Handle';
import { publish } from 'platform/toolkit/hub';
import type Application from 'orvane/Application';
import CodedError from 'orvane/base/CodedError';
import { OvertakenError } from 'orvane/base/OvertakenError';
import { loadModule, ModuleNotFoundError } from 'orvane/modules';
import AbstractController, { type ViewRequest } from 'orvane/mvc/AbstractController';
import plainReason from 'orvane/tool/plainReason';
import type RouteManager from './RouteManager';
import type { PageInfo, RedirectInfo } from './RouteManager';
import { readParams, type PlainRoute } from './routes';
import type ServiceManager from './ServiceManager';
import type { ServiceName, ServiceRequest, Services } from './ServiceManager';
import type ViewManager from './ViewManager';

/** Decides at the last moment whether a screen opens. */
export interface ScreenGuard {
  /** The route to open in the screen's place; nothing lets it open. */
  instead(): PlainRoute | undefined;
}

export type GuardName = {
  [N in ServiceName]: Services[N] extends { instead: unknown } ? N : never;
}[ServiceName];

const MISSING_SCREEN = 'Cet écran n’est pas disponible.';
const FAILED_SCREEN = 'Cet écran n’a pas pu s’ouvrir. Réessayez, ou revenez en arrière.';

/** Runs the controllers: one at a time, from the dispatch of its route to the next dispatch. */
export default class ControlManager {
  readonly #application: Application;
  readonly #routeManager: RouteManager;
  readonly #viewManager: ViewManager;
  readonly #serviceManager: ServiceManager;
  #controller: AbstractController | undefined;
  #reloadContext: PageInfo | undefined;
  readonly #handles: Handle[] = [];

  constructor(
    application: Application,
    routeManager: RouteManager,
    viewManager: ViewManager,
    serviceManager: ServiceManager,
  ) {
    this.#application = application;
    this.#routeManager = routeManager;
    this.#viewManager = viewManager;
    this.#serviceManager = serviceManager;
  }

  /** Dispatches the route in the page's address, behind the progress indicator. */
  async start(): Promise<void> {
    await this.#viewManager.showProgressIndicator();
    this.#routeManager.start();
  }

  /** Ends the current screen's controller and starts that of the page; a later call overtakes an earlier one. */
  async load(page: PageInfo): Promise<void> {
    this.#reloadContext = page;
    this.unload();
    const view = this.#viewManager.getView();
    try {
      if (page.guard && !(await this.#passes(page, page.guard))) return;
      const controller = await this.#create(page);
      const precedent = controller?.precedent;
      if (precedent) await precedent;
      if (!controller || this.#controller !== controller) return;
      const shown = await controller.init();
      if (this.#controller !== controller) return;
      const action = page.action && (controller as unknown as Record<string, unknown>)[page.action];
      if (typeof action === 'function') action.call(controller);
      if (shown !== false) this.#viewManager.hideProgressIndicator();
    } catch (error) {
      if (!(error instanceof OvertakenError)) console.error('error while loading controller', error);
      if (this.#reloadContext !== page) return;
      this.#viewManager.hideProgressIndicator();
      if (this.#viewManager.getView() === view) this.#showFailure(error);
      else if (!(error instanceof OvertakenError)) {
        publish('system/notification/push', plainReason(error) ?? FAILED_SCREEN, 'ERROR');
      }
    }
  }

  /** Starts the screen shown afresh, on the same route and parameters. */
  async reload(): Promise<void> {
    // A copy: each load knows by its own page whether another one has overtaken it.
    if (this.#reloadContext) await this.load({ ...this.#reloadContext });
  }

  unload(): void {
    const controller = this.#controller;
    this.#controller = undefined;
    removeAll(this.#handles);
    this.#viewManager.retireView();
    try {
      controller?.__uninitialize();
    } catch (error) {
      console.error('A controller failed at its end', error);
    }
  }

  /** What the screen in charge was opened with; nothing between two screens. */
  getPageInfo(): PageInfo | undefined {
    return this.#controller && this.#reloadContext;
  }

  redirect(redirect: RedirectInfo): void {
    this.#routeManager.redirect(redirect);
  }

  /** A screen that is refused gives its place in the history to the one that the guard names. */
  async #passes(page: PageInfo, name: GuardName): Promise<boolean> {
    const guard: ScreenGuard = await this.#serviceManager.get(name);
    if (this.#reloadContext !== page) return false;
    const route = guard.instead();
    if (route) this.redirect({ route, replace: true });
    return !route;
  }

  async #create(page: PageInfo): Promise<AbstractController | undefined> {
    const params = readParams(page.params, page.takes);
    const type = await loadModule(page.controller);
    // Another screen was asked for while the module was on its way.
    if (this.#reloadContext !== page) return undefined;
    const controller = new (type as new () => AbstractController)();
    if (!(controller instanceof AbstractController)) {
      throw new TypeError(`${page.controller} is not an instance of orvane/mvc/AbstractController.`);
    }
    controller.setApplication(this.#application);
    this.#controller = controller;
    this.#connect(controller);
    controller.setParams(params);
    controller.setPost(page.method === 'post');
    return controller;
  }

  #connect(controller: AbstractController): void {
    // Services outlive the screen, and so may the work that asks for them.
    controller.on('request-service', (request, failed) => void this.#serve(request, failed));
    this.#handles.push(
      controller.on('display', (request) => void this.#display(controller, request)),
      // Its screen still stands while the browser goes back, and two touches leave it once.
      controller.on('redirect', (redirect) => {
        if (!this.#routeManager.isReturning) this.#routeManager.redirect(redirect);
      }),
      controller.on('show-progress-indicator', (shown, message) => {
        void this.#viewManager.showProgressIndicator(message).then(shown);
      }),
      controller.on('hide-progress-indicator', () => this.#viewManager.hideProgressIndicator()),
    );
  }

  async #display(controller: AbstractController, { view, callback, failed }: ViewRequest): Promise<void> {
    try {
      const shown = await this.#viewManager.load(async () => {
        const module = await view();
        if (this.#controller !== controller) throw new OvertakenError('The screen has been left');
        return module;
      });
      callback(shown);
    } catch (error) {
      if (!(error instanceof OvertakenError)) console.error('View could not be initialized', error);
      failed(error);
    }
  }

  async #serve(request: ServiceRequest, failed: (error: unknown) => void): Promise<void> {
    try {
      await this.#serviceManager.load(request);
    } catch (error) {
      failed(error);
    }
  }

  #leaveError(): void {
    if (history.length > 1) history.back();
    else this.redirect({ route: this.#routeManager.getConfig().get('default-route') });
  }

  /** The screen shows nothing of its own: a plain view says what went wrong. */
  #showFailure(error: unknown): void {
    const isMissing =
      error instanceof ModuleNotFoundError || (error instanceof CodedError && error.code === 'WRONG_ADDRESS');
    const message = isMissing ? MISSING_SCREEN : (plainReason(error) ?? FAILED_SCREEN);
    this.#viewManager
      .load(() => import('orvane/view/ErrorView'))
      .then((view) => {
        view.message = message;
        view.connect(view, 'back', () => this.#leaveError());
      })
      .catch((failure: unknown) => console.error(failure));
  }
}
