/*
 * Gives the application's names and versions, read from the `Config` it receives at each call, so
 * later changes there show at once. The root path and the database version come from the browser
 * instead.
 */
import { setState } from 'platform/database/deviceState';
import type Config from 'orvane/Config';

/** Names and versions of the application, from the configuration's section `version`. */
export default class ApplicationInfo {
  readonly #version: Config;
  #rootPath = '';

  constructor(version: Config) {
    this.#version = version;
    this.init();
  }

  /**
   * The constructor calls this already. The origin has no path and no closing slash.
   */
  init(): this {
    this.#rootPath = location.origin;
    return this;
  }

  getRootPath(): string {
    return this.#rootPath;
  }

  getFrameworkVersion(): string | undefined {
    return this.#version.get('framework');
  }

  getApplicationVersion(): string | undefined {
    return this.#version.get('application/version');
  }

  getApplicationName(): string | undefined {
    return this.#version.get('application/name');
  }

  /** The code under which the back office knows the application; record references begin by it. */
  getIdApplication(): string | undefined {
    return this.#version.get('application/id');
  }

  /**
   * Changes the `Config` that was handed in, so its other holders see the new id too.
   */
  setIdApplication(id: string): this {
    this.#version.set('application/id', id);
    return this;
  }

  getShellVersion(): string | undefined {
    return this.#version.get('shell');
  }

  getToolkitVersion(): string | undefined {
    return this.#version.get('toolkit');
  }

  /**
   * A stored version comes back as text, an absent one as the number 0: convert before comparing.
   */
  getDatabaseVersion(): string | number {
    return localStorage.getItem('DB_VERSION') ?? 0;
  }

  setDatabaseVersion(version: string | number): this {
    setState('DB_VERSION', String(version));
    return this;
  }
}
