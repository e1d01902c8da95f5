import { getDevice, onDeviceReady } from 'platform/phone/device';
import { listen } from 'platform/toolkit/Connected';
import { Evented } from 'platform/toolkit/Evented';
import OS from 'orvane/const/OS';
import { isRecord, type ConfigRecord } from 'orvane/Config';
import type RouteConfig from './config/RouteConfig';
import type { Params, Route } from './config/RouteConfig';
import { closeTopLayer } from './layers';

export type Method = 'get' | 'post';

/** What a redirect asks for, and what a history entry keeps. */
export interface RouteInfo {
  readonly route: string | null;
  readonly params: Params;
  /** Parameters of a "post" stay in the history entry; those of a "get" stand in the address too. */
  readonly method: Method;
  /** An operation of the screen's controller to call once it has started. */
  readonly action: string | null;
}

export type RedirectInfo = { readonly [K in keyof RouteInfo]?: RouteInfo[K] | null } & {
  /** Takes the place of the present screen in the history: whoever goes back does not come upon it again. */
  readonly replace?: boolean;
};

export interface PageInfo extends Pick<Route, 'guard' | 'takes'> {
  readonly controller: string | null;
  readonly params: Params;
  readonly method: Method;
  readonly action: string | null;
}

interface RouteManagerEvents {
  dispatch: [page: PageInfo];
}

/** Names the route to open in place of another, when that one is closed to the person at the device. */
export type RouteGuard = (route: Route) => string | undefined;

/** Milliseconds after which a way back in the history has led nowhere: browsers drop the beginning of a long one. */
const LONGEST_WAY = 5000;

const platforms: Readonly<Record<string, string>> = { Android: OS.ANDROID, iOS: OS.IOS, Windows: OS.WINDOWS };

/** Keeps the page's address, its history and the screen shown in step. */
export default class RouteManager extends Evented<RouteManagerEvents> {
  readonly #config: RouteConfig;
  readonly #guard: RouteGuard;
  #currentRoute: string | null = null;
  #routeInfo: RouteInfo | null = null;
  #paramKeys: string[] = [];
  #readAddress = '';
  /** Of the screen shown among the entries of the history, each of which bears its own. */
  #position = 0;
  /** What is shown as soon as the browser has gone back to its entry. */
  #returning: RouteInfo | undefined;
  /** Asked for meanwhile: written before the browser is there, they would stand in the entry that it leaves. */
  readonly #waiting: RedirectInfo[] = [];

  constructor(config: RouteConfig, guard: RouteGuard = () => undefined) {
    super();
    this.#config = config;
    this.#guard = guard;
    listen(window, 'popstate', ({ state }) => this.#travel(state));
  }

  get isReturning(): boolean {
    return this.#returning !== undefined;
  }

  /** Reads the page's query and the platform into the environment record. */
  init(): ConfigRecord {
    const environment: ConfigRecord = {};
    for (const piece of location.search.slice(1).split('&')) {
      const equals = piece.indexOf('=');
      if (equals >= 0) environment[piece.slice(0, equals)] = piece.slice(equals + 1);
    }
    if (!environment['env']) {
      environment['env'] = OS.WEB;
      onDeviceReady(() => (environment['env'] = platforms[getDevice().platform ?? ''] ?? OS.WEB));
    }
    return environment;
  }

  /** Dispatches the route that the page's address names. */
  start(): void {
    const info = this._parseUrl();
    this.#position = positionOf(history.state) ?? 0;
    this.#record(info, 'replaceState');
    this.#dispatch(info);
  }

  /** Whoever returns to a screen that led here goes back in the history, in place of adding to it. */
  redirect(redirect: RedirectInfo): void {
    if (this.#returning) return void this.#waiting.push(redirect);
    const fixed = redirect.route ? this.#config.getRoute(redirect.route).params : undefined;
    const info: RouteInfo = {
      route: redirect.route ?? null,
      params: fixed ?? (isRecord(redirect.params) ? redirect.params : {}),
      method: redirect.method ?? 'get',
      action: redirect.action ?? null,
    };
    const trail = trailOf(history.state);
    const place = trail.lastIndexOf(this._createUrl(info));
    if (place >= 0) return this.#goBack(trail.length - place, info);
    if (!redirect.replace) this.#position += 1;
    this.#record(info, redirect.replace ? 'replaceState' : 'pushState');
    this.#dispatch(info);
  }

  getConfig(): RouteConfig {
    return this.#config;
  }

  getCurrentRoute(): string | null {
    return this.#currentRoute;
  }

  /** The last route for which an address was made. */
  getRouteInfo(): RouteInfo | null {
    return this.#routeInfo;
  }

  getParamKeys(): string[] {
    return this.#paramKeys;
  }

  /** The page's address as it was last read; what stands there now may have been written since. */
  getReadAddress(): string {
    return this.#readAddress;
  }

  /** Reads the route from the page's address; debug mode puts its own reading in place. */
  _parseUrl(): RouteInfo {
    this.#readAddress = location.hash;
    return this.parseRoute(location.hash.slice(this.#config.get('root-path').length));
  }

  /** Reads "route/key/value/key/value/". */
  parseRoute(text: string): RouteInfo {
    const [name, ...pieces] = text.split('/');
    const route = name || (this.#config.get('default-route') ?? null);
    const params: Params = {};
    for (let index = 0; index < pieces.length; index += 2) {
      const key = pieces[index];
      if (key) params[key] = pieces[index + 1] || null;
    }
    return { route, params, method: 'get', action: null };
  }

  /** Makes the address of a route; debug mode puts its own in place. */
  _createUrl(info: RouteInfo): string {
    return this.createAddress(info, this.#config.get('root-path'));
  }

  createAddress(info: RouteInfo, rootPath: string): string {
    this.#routeInfo = info;
    this.#paramKeys = info.method === 'get' ? Object.keys(info.params) : [];
    let address = location.origin + location.pathname;
    if (!/(\/|\.html)$/.test(address)) address += '/';
    address += rootPath + (info.route ?? '');
    for (const key of this.#paramKeys) address += `/${key}/${info.params[key] ?? ''}`;
    return address.endsWith('/') ? address : `${address}/`;
  }

  /**
   * Only tells of a step that the browser has already made. One that meets something open over the screen closes that
   * and is taken back, so that the history stays as it was.
   */
  #travel(state: unknown): void {
    const position = positionOf(state);
    if (this.#returning) return this.#arrive(this.#returning, position);
    if (position === this.#position) return;
    if (position !== undefined && closeTopLayer(position < this.#position))
      return history.go(this.#position - position);
    const info = isRouteInfo(state) ? state : this._parseUrl();
    this.#position = position ?? this.#position + 1;
    // An address that was typed has made an entry of its own.
    if (position === undefined) history.replaceState({ ...info, position: this.#position }, '');
    this.#dispatch(info);
  }

  #goBack(steps: number, info: RouteInfo): void {
    this.#returning = info;
    history.go(-steps);
    setTimeout(() => this.#returning === info && this.#arrive(info), LONGEST_WAY);
  }

  #arrive(info: RouteInfo, position = this.#position): void {
    this.#returning = undefined;
    this.#position = position;
    this.#record(info, 'replaceState');
    this.#dispatch(info);
    for (const redirect of this.#waiting.splice(0)) this.redirect(redirect);
  }

  #record(info: RouteInfo, how: 'pushState' | 'replaceState'): void {
    const trail = trailOf(history.state).concat(how === 'pushState' ? location.href : []);
    history[how]({ ...info, position: this.#position, trail }, '', this._createUrl(info));
  }

  #dispatch(asked: RouteInfo): void {
    const info = this.#admit(asked);
    const { controller, guard, takes } = this.#config.getRoute(info.route);
    this.#currentRoute = info.route;
    const { params, method, action } = info;
    this.emit('dispatch', { controller: controller ?? null, guard, takes, params, method, action });
  }

  /** A closed route gives way to another, in the address as well. */
  #admit(info: RouteInfo): RouteInfo {
    const other = this.#guard(this.#config.getRoute(info.route));
    if (!other || other === info.route) return info;
    const instead: RouteInfo = { route: other, params: {}, method: 'get', action: null };
    this.#record(instead, 'replaceState');
    return instead;
  }
}

function isRouteInfo(state: unknown): state is RouteInfo {
  return isRecord(state) && 'route' in state && isRecord(state['params']);
}

/** The addresses of the entries that led to one, the last of them right before it. */
function trailOf(state: unknown): string[] {
  return isRecord(state) && Array.isArray(state['trail']) ? (state['trail'] as string[]) : [];
}

function positionOf(state: unknown): number | undefined {
  const position = isRecord(state) ? state['position'] : undefined;
  return typeof position === 'number' ? position : undefined;
}
