import { isRecord, memberName, type ConfigRecord } from 'orvane/Config';
import type { GuardName } from 'orvane/manager/ControlManager';

/** Who may open a screen: everyone, whoever passed the administrator gate, or else a signed-in inspector. */
export type Access = 'everyone' | 'administrator';

export interface Route {
  readonly name?: string;
  /** The module path of the screen's controller. */
  readonly controller?: string;
  readonly default?: boolean;
  readonly access?: Access;
  /** The service that is asked each time before the screen opens, and may name another one. */
  readonly guard?: GuardName;
  readonly takes?: Takes;
  /** Replace the parameters of every redirect to the route. */
  readonly params?: Params;
}

/** The parameters of a route, each with its kind. */
export type Takes = Readonly<Record<string, 'id' | 'optional id' | 'flag'>>;

export type Params = Record<string, string | number | boolean | null>;

/** The route table, with the root path that stands before every route in the page's address. */
export default class RouteConfig {
  #section: ConfigRecord = {};
  readonly #routes = new Map<string, Route>();
  readonly #defaults: Record<string, string> = { rootPath: '#/' };

  constructor(section?: unknown) {
    this.setConfig(section);
  }

  setConfig(section: unknown): void {
    this.#section = isRecord(section) ? section : {};
    const { routes } = this.#section;
    if (!Array.isArray(routes)) return;
    for (const route of routes as Route[]) {
      if (!route.name) continue;
      this.#routes.set(route.name, route);
      if (route.default === true) this.#defaults['defaultRoute'] = route.name;
    }
  }

  get(setting: 'root-path'): string;
  /** The gate route leads to the screens that only an administrator may open. */
  get(setting: 'default-route' | 'gate-route'): string | undefined;
  get(setting: string): unknown {
    const name = memberName(setting);
    return (Object.hasOwn(this.#section, name) && this.#section[name]) || this.#defaults[name];
  }

  getRoute(name: string | null | undefined): Route {
    return (name && this.#routes.get(name)) || {};
  }
}
