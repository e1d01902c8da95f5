import CodedError from 'orvane/base/CodedError';
import type AuthSession from 'orvane/security/AuthSession';
import { formatDate } from 'platform/toolkit/date';

/** How a document is handed over. Drawn signatures are PNG images, as "data:" addresses. */
export type Signatures =
  | { readonly printed: true }
  | { readonly refused: true }
  | { readonly signed: true; readonly tenant: string; readonly coworker: string };

export interface Coworker {
  readonly title?: string;
  readonly firstname?: string;
  readonly lastname?: string;
}

export interface BuildResult<Data = unknown> {
  /** Without the time stamp that the device puts before it. */
  readonly filename: string;
  /** The stylesheet's text. */
  readonly xsl: string;
  /** Without its declaration. */
  readonly xml: string;
  /** The same, piece by piece: with sixty photos, making one text of it would hold the page up. */
  xmlPieces(): Iterable<string>;
  /** What the XML is made of; previews read it. */
  readonly json: Data;
}

/** The base of what builds the data of a printed document. */
export default class PrintAdapterAbstract<Data = unknown> {
  protected readonly _authSession: AuthSession | undefined;
  protected _signatures: Signatures | null = null;

  constructor(session?: AuthSession) {
    this._authSession = session;
  }

  /** A print allows the builder to use what it has built for the preview. */
  generate(_fromCache?: boolean): Promise<BuildResult<Data>> {
    return Promise.reject(new CodedError('NOT_IMPLEMENTED', 'This builder makes no document'));
  }

  /** Throws for data that a preview may show, but that must not reach paper. */
  checkPrintable(_data: Data): void {}

  /** The device's own day. */
  getEditionDate(): string {
    return formatDate(new Date(), 'yyyy-MM-dd');
  }

  getCoworker(): Coworker {
    const session = this._authSession;
    if (!session) return {};
    return { title: '', firstname: session.get('firstname') ?? '', lastname: session.get('lastname') ?? '' };
  }

  /** They stay until the next print sets its own. */
  setSignatures(signatures: Signatures): void {
    this._signatures = signatures;
  }
}
