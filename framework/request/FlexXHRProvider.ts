import post, { type FormFields } from 'platform/http/post';
import readJson from 'platform/http/readJson';
import type ApplicationInfo from 'orvane/application/ApplicationInfo';
import CodedError, { messageOf } from 'orvane/base/CodedError';
import type Config from 'orvane/Config';
import type { ConfigRecord } from 'orvane/Config';
import type AuthSession from 'orvane/security/AuthSession';
import persist from './persist';
import requestHeader from './requestHeader';
import { atOnce, type Turn } from './turn';

/** An answer of the back office; all but the oldest say which version of the exchange they speak. */
export interface Answer extends ConfigRecord {
  readonly version?: unknown;
  readonly result?: unknown;
  /** The server's own words, for a refusal. */
  readonly message?: unknown;
}

/** The fields of a request. A sign-in has credentials of its own among them. */
export interface RequestFields extends FormFields {
  readonly user?: string;
  readonly pass?: string;
}

export interface RequestOptions<A extends Answer> {
  /** Gives each failed try its outcome: it throws, and the next try follows, or it gives the answer itself. */
  readonly failed?: (failure: unknown) => A;
  /** Reads the answer; as a JSON record when nothing is said. */
  readonly read?: (answer: Blob) => Promise<A>;
  /** The request is only prepared until its turn has come. */
  readonly turn?: Turn;
  /** For whoever stands before a screen: milliseconds of silence after which the request is given up. */
  readonly patience?: number;
  /** Gives the request up at once: it is not tried again. */
  readonly signal?: AbortSignal;
}

/** The version of the exchange in which the server knows its devices by a cookie. */
const WITH_COOKIES = 2;

/** Carries requests to the back office, each with what that must know of the device and of the inspector. */
export default class FlexXHRProvider {
  readonly #applicationVersion: Config;
  readonly #session: AuthSession;
  readonly #appInfo: ApplicationInfo;
  /** By the address of the office that speaks it. */
  readonly #versions = new Map<string | null, number>();

  constructor(applicationVersion: Config, session: AuthSession, appInfo: ApplicationInfo) {
    this.#applicationVersion = applicationVersion;
    this.#session = session;
    this.#appInfo = appInfo;
  }

  /** Resolves with the answer, a refusal included; fails when no try brings one. */
  post<A extends Answer = Answer>(
    address: string,
    fields: RequestFields = {},
    options: RequestOptions<A> = {},
  ): Promise<A> {
    const { failed = fail, read = readJson as () => Promise<A>, turn = atOnce, patience, signal } = options;
    const header = requestHeader(this.#applicationVersion, this.#session, fields);
    return persist(async () => {
      const exchange = () => {
        const form = { ...fields, header, ...this.#identity() };
        return post(address, form, { withCredentials: this.getVersion() === WITH_COOKIES, patience, signal });
      };
      try {
        const answer = await read(await turn(exchange));
        this.#learnVersion(answer);
        return answer;
      } catch (failure) {
        return failed(failure);
      }
    });
  }

  /** The highest version of the exchange that the server has spoken so far; null while that is the first one. */
  getVersion(): number | null {
    return this.#versions.get(this.#session.getHost()) ?? null;
  }

  /** To try another version than the server's own. */
  setVersion(version: number): void {
    this.#versions.set(this.#session.getHost(), version);
  }

  #identity(): FormFields {
    return { mobileid: this.#session.getMobileId(), idapplication: this.#appInfo.getIdApplication() };
  }

  #learnVersion({ version }: Answer): void {
    const spoken = Number.parseInt(String(version), 10) || 1;
    if (spoken > (this.getVersion() ?? 1)) this.setVersion(spoken);
  }
}

function fail(failure: unknown): never {
  throw new CodedError('FLEX_XHR_PROVIDER-UNKNOWN_ERROR', messageOf(failure), { cause: failure });
}
