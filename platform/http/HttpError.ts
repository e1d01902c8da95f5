/**
 * - `UNREACHABLE`: the request never arrived, or its answer broke off.
 * - `SILENT`: the server keeps the request and says nothing.
 * - `REFUSED`: the server answered with an error of its own.
 * - `UNREADABLE`: the answer is not what such a server answers.
 */
export type HttpErrorCode = 'UNREACHABLE' | 'SILENT' | 'REFUSED' | 'UNREADABLE';

/** What the inspector reads. */
const MESSAGES: Readonly<Record<HttpErrorCode, string>> = {
  UNREACHABLE: 'Le serveur est injoignable. Vérifiez la connexion au réseau, puis recommencez.',
  SILENT: 'Le serveur ne répond pas. Recommencez dans quelques minutes.',
  REFUSED: 'Le serveur a refusé la demande',
  UNREADABLE: 'La réponse du serveur est illisible. Vérifiez l’adresse du serveur, puis recommencez.',
};

export default class HttpError extends Error {
  override name = 'HttpError';
  readonly code: HttpErrorCode;
  /** Of a refusal: the status by which the server says why. */
  readonly status: number | undefined;

  /** The detail, such as the server's own words, ends the message. */
  constructor(code: HttpErrorCode, detail = '', status?: number) {
    super(detail ? `${MESSAGES[code]} (${detail})` : MESSAGES[code]);
    this.code = code;
    this.status = status;
  }
}
