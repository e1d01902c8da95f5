import { Connected } from 'platform/toolkit/Connected';
import { publish } from 'platform/toolkit/hub';
import { isRecord } from 'orvane/Config';
import type Application from 'orvane/Application';
import type { Params } from 'orvane/manager/config/RouteConfig';
import type { Method, RedirectInfo } from 'orvane/manager/RouteManager';
import type { ParamsOf, RouteName, WithParams } from 'orvane/manager/routes';
import type { Resolved, ServiceName, ServiceRequest, Services } from 'orvane/manager/ServiceManager';
import type { ViewLoader } from 'orvane/manager/ViewManager';
import type NotificationDefinition from 'orvane/manager/notification/NotificationDefinition';
import type { Level } from 'orvane/manager/notification/NotificationDefinition';
import { OvertakenError } from 'orvane/base/OvertakenError';
import type AbstractView from './AbstractView';

export interface ViewRequest {
  readonly view: ViewLoader;
  readonly callback: (view: AbstractView) => void;
  readonly failed: (error: unknown) => void;
}

interface ControllerEvents {
  display: [request: ViewRequest];
  redirect: [redirect: RedirectInfo];
  'request-service': [request: ServiceRequest, failed: (error: unknown) => void];
  'show-progress-indicator': [shown: () => void, message: string | undefined];
  'hide-progress-indicator': [];
}

type Target<N> = N | ({ readonly route: N } & Pick<RedirectInfo, 'action' | 'replace'>);

/** A message, or a function that makes it of the result. */
type ResultMessage<T> = string | ((result: T) => string | undefined) | undefined;

/**
 * The base of every screen's controller. It shows the view, hears what the inspector does there, and asks services
 * for the rest:
 *
 *     override async init() {
 *       const view = await this.display(() => import('app/view/HomeView'));
 *       this.connect(view, 'visit-chosen', (visit) => this.redirect('MeetingDetail', { idVisit: visit.id }));
 *     }
 *
 * One that reads parameters names its route: `extends AbstractController<'MeetingDetail'>`.
 */
export default abstract class AbstractController<
  R extends RouteName = RouteName,
> extends Connected<ControllerEvents> {
  #application: Application | undefined;
  #params: Params = {};
  #post = false;
  readonly #end = new AbortController();

  /** Gives up what only this screen waits for: who has left it gets nothing more to see, and is let in nowhere. */
  get signal(): AbortSignal {
    return this.#end.signal;
  }

  /** What must have ended before the screen reads anything. */
  get precedent(): Promise<unknown> | undefined {
    return undefined;
  }

  /** Runs once the controller is ready. Resolving to false leaves the progress indicator for it to hide. */
  init(): unknown {
    return undefined;
  }

  /** Runs when another screen takes over. */
  uninitialize(): void {}

  /** Ends the controller; only the control manager calls it. */
  __uninitialize(): void {
    this.#end.abort(new OvertakenError('The screen has been left'));
    try {
      this.uninitialize();
    } finally {
      this.end();
    }
  }

  /** Shows a view; resolves with it, or with what the callback makes of it. */
  display<V extends AbstractView>(view: ViewLoader<V>): Promise<V>;
  display<V extends AbstractView, R>(view: ViewLoader<V>, callback: (view: V) => R): Promise<Awaited<R>>;
  async display(view: ViewLoader, callback?: (view: never) => unknown): Promise<unknown> {
    this.signal.throwIfAborted();
    const shown = await new Promise<AbstractView>((resolve, reject) => {
      this.emit('display', { view, callback: resolve, failed: reject });
    });
    this.signal.throwIfAborted();
    return callback ? callback.call(this, shown as never) : shown;
  }

  /** Leads to another screen. The progress indicator comes first, unless the screen already shows it. */
  redirect<N extends RouteName>(
    route: Target<N>,
    ...rest: WithParams<NoInfer<N>, [method?: Method, noProgression?: boolean]>
  ): void;
  redirect(route: Target<string>, params?: Params | null, method?: Method, noProgression = false): void {
    const target = typeof route === 'string' ? { route } : route;
    const redirect: RedirectInfo = { ...target, params, method };
    if (noProgression) this.emit('redirect', redirect);
    else void this.showProgressIndicator().then(() => this.emit('redirect', redirect));
  }

  setApplication(application: Application): void {
    this.#application = application;
  }

  getApplication(): Application | undefined {
    return this.#application;
  }

  setParams(params: unknown): void {
    this.#params = isRecord(params) ? (params as Params) : {};
  }

  getParams(): Params {
    return this.#params;
  }

  /** A parameter as the route table declares it: an id is a number, after a redirect as after a reload. */
  param<K extends keyof ParamsOf<R> & string>(key: K): ParamsOf<R>[K] {
    return this.#params[key] as ParamsOf<R>[K];
  }

  setPost(post: boolean): void {
    this.#post = post;
  }

  isPost(): boolean {
    return this.#post;
  }

  /** Keeps a value for the other screens until the page is closed. */
  setContext(key: string, value: string | number): void {
    sessionStorage.setItem(key, String(value));
  }

  getContext(key: string): string | null {
    return sessionStorage.getItem(key);
  }

  removeContext(key: string): void {
    sessionStorage.removeItem(key);
  }

  /**
   * Obtains services by name; resolves with them, or with what the callback makes of them. They answer after the
   * screen has been left too: what it began to save is saved to the end.
   */
  get<N extends ServiceName>(name: N): Promise<Services[N]>;
  get<N extends ServiceName, R>(name: N, callback: (service: Services[N]) => R): Promise<Awaited<R>>;
  get<const L extends readonly ServiceName[]>(names: L): Promise<Resolved<L>>;
  get<const L extends readonly ServiceName[], R>(
    names: L,
    callback: (...services: Resolved<L>) => R,
  ): Promise<Awaited<R>>;
  async get(
    names: ServiceName | readonly ServiceName[],
    callback?: (...services: never[]) => unknown,
  ): Promise<unknown> {
    const services = await new Promise<unknown[]>((resolve, reject) => {
      this.emit('request-service', { service: names, callback: (...all) => resolve(all) }, reject);
    });
    if (callback) return callback.apply(this, services as never[]);
    return typeof names === 'string' ? services[0] : services;
  }

  /**
   * Covers the page, and resolves when the indicator has appeared. With a function, runs it behind the indicator
   * and settles as its result does.
   */
  showProgressIndicator(message?: string): Promise<void>;
  showProgressIndicator<R>(work: () => R, message?: string): Promise<Awaited<R>>;
  async showProgressIndicator(first?: string | (() => unknown), second?: string): Promise<unknown> {
    const message = typeof first === 'function' ? second : first;
    // The indicator belongs to the screen that is shown; work runs with or without it.
    if (!this.signal.aborted)
      await new Promise<void>((shown) => this.emit('show-progress-indicator', shown, message));
    if (typeof first !== 'function') return undefined;
    try {
      return await first();
    } catch (error) {
      console.error(error);
      throw error;
    } finally {
      this.hideProgressIndicator();
    }
  }

  hideProgressIndicator(): void {
    this.emit('hide-progress-indicator');
  }

  waitResult<R>(work: () => R, message?: string | (() => string)): Promise<Awaited<R>> {
    return this.showProgressIndicator(work, typeof message === 'function' ? message() : message);
  }

  waitNotifiedResult<R>(
    work: () => R,
    message?: string | (() => string),
    resultMessage?: ResultMessage<Awaited<R>>,
    errorMessage?: ResultMessage<unknown>,
  ): Promise<Awaited<R>> {
    return this.pushResultNotification(this.waitResult(work, message), resultMessage, errorMessage);
  }

  pushNotification(message: string | NotificationDefinition, level?: Level): void {
    publish('system/notification/push', message, level);
  }

  /** Tells the inspector how a piece of work ended, and settles as it did. */
  async pushResultNotification<T>(
    work: T | Promise<T>,
    resultMessage?: ResultMessage<T>,
    errorMessage?: ResultMessage<unknown>,
  ): Promise<T> {
    try {
      const result = await work;
      this.#notify(resultMessage, result, 'SUCCESS');
      return result;
    } catch (error) {
      this.#notify(errorMessage, error, 'ERROR');
      throw error;
    }
  }

  #notify<T>(message: ResultMessage<T>, result: T, level: Level): void {
    const text = typeof message === 'function' ? message(result) : message;
    if (text) this.pushNotification(text, level);
  }
}
