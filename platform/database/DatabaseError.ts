/**
 * - `SQL`: the database refused a statement; the message is its own.
 * - `IN_USE`: another page holds the database.
 * - `NO_STORAGE`: the browser keeps no files for this page.
 * - `INSECURE`: nor for any page that comes without encryption from another machine.
 * - `FULL`: no room is left on the device; nothing of the write stays.
 * - `DAMAGED`: what the files hold is no database.
 * - `LOST`: the database has stopped answering.
 */
export type DatabaseErrorCode = 'SQL' | 'IN_USE' | 'NO_STORAGE' | 'INSECURE' | 'FULL' | 'DAMAGED' | 'LOST';

/** What the inspector reads. */
const MESSAGES: Readonly<Record<Exclude<DatabaseErrorCode, 'SQL'>, string>> = {
  IN_USE: 'L’application est déjà ouverte dans une autre fenêtre. Fermez-la, puis recommencez ici.',
  NO_STORAGE:
    'Ce navigateur ne permet pas de conserver vos saisies sur l’appareil. Quittez la navigation privée, ou utilisez une version récente du navigateur.',
  INSECURE:
    'Le navigateur ne conserve vos saisies que si l’adresse de l’application commence par « https:// ». Demandez cette adresse à votre responsable.',
  FULL: 'L’appareil n’a plus de place : la saisie n’a pas été enregistrée. Libérez de l’espace, puis recommencez.',
  DAMAGED:
    'Les données de cet appareil sont abîmées et ne peuvent plus être lues. Prévenez votre responsable.',
  LOST: 'Les données de l’appareil ne répondent plus. Rechargez la page : tout ce qui a été enregistré est conservé.',
};

export default class DatabaseError extends Error {
  override name = 'DatabaseError';
  readonly code: DatabaseErrorCode;
  /** For developers. */
  readonly detail: string;

  constructor(code: DatabaseErrorCode, detail = '') {
    super(code === 'SQL' ? detail : MESSAGES[code]);
    this.code = code;
    this.detail = detail;
  }
}
