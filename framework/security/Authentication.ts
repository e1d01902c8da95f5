import { stateOnDiskIfRoom } from 'platform/database/deviceState';
import type { FormFields } from 'platform/http/post';
import CodedError, { messageOf } from 'orvane/base/CodedError';
import { OvertakenError } from 'orvane/base/OvertakenError';
import actionAddress from 'orvane/request/actionAddress';
import type { Answer } from 'orvane/request/FlexXHRProvider';
import type FlexXHRProvider from 'orvane/request/FlexXHRProvider';
import type AuthSession from './AuthSession';
import AuthError, { authError } from './const/AuthError';

/** The answer to a sign-in: the inspector's row comes first among its items. */
export interface SignInAnswer extends Answer {
  readonly mobileid?: string | null;
  readonly items?: unknown;
  readonly error_number?: unknown;
}

/** The server address of a configuration that names none. */
const NO_HOST = '<host>';

const ACCEPTED: readonly unknown[] = [true, 'true', 1, '1'];

interface Waiting {
  /** Milliseconds without news from the server; as long as any request when nothing is said. */
  readonly patience?: number;
  /** Gives it up at once. */
  readonly signal?: AbortSignal;
}

/** Somebody stands there, but a busy office may take its time. */
const AT_A_SCREEN: Waiting = { patience: 60_000 };

/**
 * Signs inspectors in: without network by what the device knows of its last one and of the one whose rows it holds,
 * else by the back office. Every failure has a code of `AuthError` and a message for the screen.
 */
export default class Authentication {
  readonly #session: AuthSession;
  readonly #provider: FlexXHRProvider;

  constructor(session: AuthSession, provider: FlexXHRProvider) {
    this.#session = session;
    this.#provider = provider;
  }

  /**
   * The sign-in of the sign-in screen: the other screens open from here on. The signal says when that one has been left:
   * the next person may already work there.
   */
  async authenticate(
    username?: string | null,
    password?: string | null,
    signal?: AbortSignal,
  ): Promise<void> {
    await this.offlineLogin(username, password, signal);
    signal?.throwIfAborted();
    this.#session.setLogged(true);
  }

  /** Asks the back office only when the device does not know these credentials. */
  async offlineLogin(
    username?: string | null,
    password?: string | null,
    signal?: AbortSignal,
  ): Promise<void> {
    const { user, pass } = trimmed(username, password);
    const isKnown = this.#session.isStored(user, pass) || this.#session.bringBackOwner(user, pass);
    if (!isKnown) await this.onlineLogin(user, pass, { ...AT_A_SCREEN, signal });
  }

  async onlineLogin(
    username?: string | null,
    password?: string | null,
    waiting: Waiting = AT_A_SCREEN,
  ): Promise<SignInAnswer> {
    const { user, pass } = trimmed(username, password);
    const last = this.#session.getUsername();
    const answer = await this.#ask('login', user, pass, waiting).finally(() => {
      if (this.#session.getUsername() !== last) throw new OvertakenError('Somebody else has signed in');
    });
    waiting.signal?.throwIfAborted();
    this.#session.setCredentials(user, pass, answer.mobileid);
    this.#session.setUserInfo(answer);
    this.#session.load();
    // The next sign-in may be in a cellar, and the next row carries the device's name.
    await stateOnDiskIfRoom();
    return answer;
  }

  /** Signs the stored inspector in again: a right or a password may have changed in the office. */
  async relogin(signal?: AbortSignal): Promise<SignInAnswer> {
    this.#session.load();
    return this.onlineLogin(this.#session.getUsername(), this.#session.getPassword(), { signal });
  }

  /** Tells the back office that a synchronisation has ended, and how many seconds it took. */
  onlineLogout(duration: number): Promise<Answer> {
    const address = actionAddress(this.#session.getHost() ?? '', 'logoff');
    const fields = { data: 'synchronisation', dureesynchro: duration };
    return this.#provider.post(address, fields, {
      failed: (failure) => {
        throw new CodedError('AUTH_SERVICE-DISCONNECTION_ERROR', messageOf(failure), { cause: failure });
      },
    });
  }

  /** Resolves when the back office knows them as an administrator; signs nobody in. */
  async isAdmin(
    username?: string | null,
    password?: string | null,
    signal?: AbortSignal,
  ): Promise<SignInAnswer> {
    const { user, pass } = trimmed(username, password);
    return this.#ask('is-admin', user, pass, { ...AT_A_SCREEN, signal });
  }

  getAuthSession(): AuthSession {
    return this.#session;
  }

  async #ask(action: string, user: string, pass: string, waiting: Waiting): Promise<SignInAnswer> {
    const host = this.#session.getHost();
    if (!host || host === NO_HOST) throw authError('UNDEFINED_HOST_ERROR');
    const answer = await this.#send(host, actionAddress(host, action), { user, pass }, waiting);
    if (ACCEPTED.includes(answer.result)) return answer;
    const isOfficeWorker = Number(answer.error_number) === AuthError.NOT_MOBILE_USER_ERROR.number;
    throw authError(isOfficeWorker ? 'NOT_MOBILE_USER_ERROR' : 'AUTHENTICATION_ERROR');
  }

  /** Credentials travel in the clear only to a server whose own address says so. */
  async #send(host: string, address: string, fields: FormFields, waiting: Waiting): Promise<SignInAnswer> {
    try {
      return await this.#provider.post(address, fields, waiting).catch((error: unknown) => {
        if (!host.startsWith('http://')) throw error;
        return this.#provider.post(address.replace(/^https:/, 'http:'), fields, waiting);
      });
    } catch (error) {
      throw authError('CONNECTION_ERROR', error);
    }
  }
}

function trimmed(username?: string | null, password?: string | null): { user: string; pass: string } {
  const [user = '', pass = ''] = [username?.trim(), password?.trim()];
  if (!user || !pass) throw authError('AUTHENTICATION_ERROR');
  return { user, pass };
}
