import { decipher, encipher } from 'platform/cipher/blowfish';
import { setState } from 'platform/database/deviceState';
import type ApplicationConfig from 'orvane/application/Config';
import type ApplicationInfo from 'orvane/application/ApplicationInfo';
import { isRecord, type ConfigRecord } from 'orvane/Config';
import { clearCaches } from 'orvane/base/caches';
import { parseRecord, storedRecord } from 'orvane/base/storedRecord';
import { LOGGED_KEY } from './access';
import { deviceKey } from './deviceKey';

/** The inspector who signed in last, as the back office knows them. */
export interface User {
  readonly id: string | number;
  readonly userId: string | number;
  readonly firstname: string;
  readonly lastname: string;
  readonly email: string;
}

interface Identity {
  readonly username: string;
  readonly password: string;
}

const USER_COLUMNS: Readonly<Record<keyof User, string>> = {
  id: 'ID',
  userId: 'ID_UTILISATEUR',
  firstname: 'PRENOM',
  lastname: 'NOM',
  email: 'EMAIL',
};

const HOST = 'host';
const MOBILE_ID = 'mobileId';
const INFO_USER = 'infoUser';
/** Before the names under which the inspector is kept whose rows the device holds, once another one has signed in. */
const OWNER = 'owner:';

/** What the device knows of its inspector and of the back office. The credentials lie enciphered in its storage. */
export default class AuthSession {
  readonly #config: ApplicationConfig;
  readonly #appInfo: ApplicationInfo;
  #host: string | null = null;
  #username: string | null = null;
  #password: string | null = null;
  #mobileId: string | null = null;
  #user: ConfigRecord = {};

  constructor(config: ApplicationConfig, appInfo: ApplicationInfo) {
    this.#config = config;
    this.#appInfo = appInfo;
    // After a reload, any screen may be the first.
    this.load();
  }

  /** The sign-in screen opens: whoever was signed in no longer is. */
  start(): this {
    return this.setLogged(false);
  }

  isLogged(): boolean {
    return sessionStorage.getItem(LOGGED_KEY) === 'true';
  }

  setLogged(logged: boolean): this {
    if (!logged) clearCaches();
    sessionStorage.setItem(LOGGED_KEY, String(logged));
    return this;
  }

  setCredentials(username: string, password: string, mobileId?: string | null): void {
    this.#keepOwner(username);
    this.#username = username;
    this.#password = password;
    const entry = JSON.stringify({ identity: { username, password } });
    setState(this.#entryName(), encipher(entry, this.#key('authValueKey')));
    if (mobileId) this.setMobileId(mobileId);
  }

  /** Whether these are the credentials of the inspector who signed in last. */
  isStored(username: string, password: string): boolean {
    return username === this.#username && password === this.#password;
  }

  /** Gives the inspector whose rows the device holds their place back. False when these are not their credentials. */
  bringBackOwner(username: string, password: string): boolean {
    const owner = this.#storedIdentity(OWNER);
    if (username !== owner?.username || password !== owner.password) return false;
    for (const name of this.#inspectorEntries()) setState(name, localStorage.getItem(OWNER + name));
    this.forgetOwner();
    this.load();
    return true;
  }

  /** The device no longer holds rows of anyone but the inspector who signed in last. */
  forgetOwner(): void {
    for (const name of this.#inspectorEntries()) setState(OWNER + name, null);
  }

  resetCredentials(): void {
    for (const name of [...this.#inspectorEntries(), MOBILE_ID]) setState(name, null);
    this.forgetOwner();
    this.forget();
    this.setLogged(false);
  }

  /** Forgets the inspector in memory alone, as when the page's storage has been replaced. */
  forget(): void {
    this.#username = null;
    this.#password = null;
    this.#mobileId = null;
    this.#user = {};
  }

  /** Keeps the answer to a sign-in; `get` reads it from the next `load` on. */
  setUserInfo(answer: ConfigRecord): void {
    setState(INFO_USER, JSON.stringify(answer));
  }

  setHost(address?: string | null): void {
    clearCaches();
    this.#host = (address ?? '').trim();
    setState(HOST, this.#host);
  }

  get<F extends keyof User>(field: F): User[F] | null {
    return (this.#user[USER_COLUMNS[field]] as User[F] | undefined) || null;
  }

  load(): void {
    this.#mobileId = localStorage.getItem(MOBILE_ID);
    this.#host = localStorage.getItem(HOST);
    const identity = this.#storedIdentity();
    if (!identity) return;
    this.#username = identity.username;
    this.#password = identity.password;
    const items = storedRecord(INFO_USER)?.['items'];
    const user: unknown = Array.isArray(items) ? items[0] : undefined;
    this.#user = isRecord(user) ? user : {};
  }

  getUsername(): string | null {
    return this.#username;
  }

  getPassword(): string | null {
    return this.#password;
  }

  setMobileId(mobileId: string): void {
    this.#mobileId = String(mobileId);
    setState(MOBILE_ID, this.#mobileId);
  }

  /** The name that the back office gave this device. */
  getMobileId(): string | null {
    return this.#mobileId;
  }

  getHost(): string | null {
    return this.#host || localStorage.getItem(HOST) || null;
  }

  getAppInfo(): ApplicationInfo {
    return this.#appInfo;
  }

  /** Whoever else signs in may leave again without an import, perhaps to where there is no network. */
  #keepOwner(successor: string): void {
    const owner = this.#storedIdentity(OWNER);
    if (owner?.username === successor) this.forgetOwner();
    if (owner || this.#storedIdentity()?.username === successor) return;
    for (const name of this.#inspectorEntries()) setState(OWNER + name, localStorage.getItem(name));
  }

  #inspectorEntries(): string[] {
    return [this.#entryName(), INFO_USER];
  }

  #storedIdentity(prefix = ''): Identity | undefined {
    const entry = localStorage.getItem(prefix + this.#entryName());
    if (entry === null) return undefined;
    const record = parseRecord(this.#decipher(entry), 'credentials');
    // Earlier versions called the field `ident`.
    const identity = record?.['identity'] ?? record?.['ident'];
    return isIdentity(identity) ? identity : undefined;
  }

  #decipher(entry: string): string {
    try {
      return decipher(entry, this.#key('authValueKey'));
    } catch {
      return ''; // unreadable, and reported as such
    }
  }

  #entryName(): string {
    return encipher(this.#config.get('authKeyName') ?? '', this.#key('authKey'));
  }

  #key(setting: 'authKey' | 'authValueKey'): string {
    return this.#config.get<string>(setting) || deviceKey(setting);
  }
}

function isIdentity(value: unknown): value is Identity {
  return isRecord(value) && typeof value['username'] === 'string' && typeof value['password'] === 'string';
}
