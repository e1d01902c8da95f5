import encodeForm from './encodeForm';
import HttpError from './HttpError';

/** Fields without a value are left out. */
export interface FormFields {
  readonly [name: string]: string | number | null | undefined;
}

export interface PostOptions {
  /** Sends and keeps the server's cookies. */
  readonly withCredentials?: boolean;
  readonly headers?: Readonly<Record<string, string>>;
  /** Milliseconds without any news from the server after which the request is given up. */
  readonly patience?: number;
  /** Gives the request up at once. */
  readonly signal?: AbortSignal;
}

/** A step of a synchronisation may keep the server busy for minutes: it gives up long before this does. */
const PATIENCE = 300_000;

/** Bytes a millisecond on the slowest network that is worth waiting for. */
const SLOWEST_SENDING = 8;

/**
 * Posts a form. The answer is left to the browser, which keeps a long one out of the page's memory: it is read when
 * it is needed. Fails with an `HttpError`.
 */
export default function post(address: string, fields: FormFields, options: PostOptions = {}): Promise<Blob> {
  const { withCredentials = false, headers = {}, patience = PATIENCE, signal } = options;
  const form = encodeForm(fields);
  return new Promise((resolve, reject) => {
    signal?.throwIfAborted();
    const request = new XMLHttpRequest();
    let deadline: ReturnType<typeof setTimeout>;
    const giveUp = (reason: unknown) => {
      reject(reason);
      request.abort();
    };
    const wait = (duration: number) => {
      clearTimeout(deadline);
      deadline = setTimeout(() => giveUp(new HttpError('SILENT')), duration);
    };
    const obey = () => giveUp(signal?.reason);
    signal?.addEventListener('abort', obey);
    request.onprogress = () => wait(patience);
    request.onloadend = () => {
      clearTimeout(deadline);
      signal?.removeEventListener('abort', obey);
      if (request.status >= 200 && request.status < 300) resolve(request.response as Blob);
      else reject(failureOf(request));
    };
    request.open('POST', ownScheme(address));
    request.responseType = 'blob';
    request.withCredentials = withCredentials;
    request.setRequestHeader('Content-Type', 'application/x-www-form-urlencoded');
    request.setRequestHeader('Accept', 'application/json');
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.send(form);
    wait(patience + form.length / SLOWEST_SENDING);
  });
}

function failureOf({ status, statusText }: XMLHttpRequest): HttpError {
  return status
    ? new HttpError('REFUSED', `${status} ${statusText}`.trim(), status)
    : new HttpError('UNREACHABLE');
}

/** A server that runs on this very machine has no certificate: the page's own is spoken to as the page was. */
function ownScheme(address: string): string {
  if (!URL.canParse(address)) throw new HttpError('UNREACHABLE', address);
  const url = new URL(address);
  const isLocal = /^(?:localhost|127(?:\.\d+){3}|\[::1\])$/.test(location.hostname);
  if (isLocal && url.host === location.host) url.protocol = location.protocol;
  return url.href;
}
