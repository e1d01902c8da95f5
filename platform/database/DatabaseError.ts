/**
 * - `SQL`: the database refused a statement; the message is its own.
 * - `IN_USE`: another page holds the database.
 * - `NO_STORAGE`: the browser has no private file system, or refuses it to this page.
 * - `FULL`: no room is left on the device. Nothing of the write stays.
 * - `LOST`: the database stopped answering.
 */
export type DatabaseErrorCode = 'SQL' | 'IN_USE' | 'NO_STORAGE' | 'FULL' | 'LOST';

/** What the inspector reads where the failure is not the program's own. */
const MESSAGES: Readonly<Record<Exclude<DatabaseErrorCode, 'SQL'>, string>> = {
  IN_USE:
    'L’application est déjà ouverte dans une autre fenêtre de ce navigateur. Fermez l’autre fenêtre, puis réessayez.',
  NO_STORAGE:
    'Ce navigateur ne permet pas de conserver les données sur l’appareil. Quittez la navigation privée ou utilisez une version récente de Chrome, Edge, Firefox ou Safari.',
  FULL: 'L’espace de stockage de l’appareil est plein : la saisie n’a pas été enregistrée. Libérez de la place, puis recommencez.',
  LOST: 'La base de données de l’appareil ne répond plus. Rechargez la page : tout ce qui a été enregistré est conservé.',
};

export default class DatabaseError extends Error {
  override name = 'DatabaseError';
  readonly code: DatabaseErrorCode;

  constructor(code: DatabaseErrorCode, detail = '') {
    super(code === 'SQL' ? detail : MESSAGES[code], { cause: detail });
    this.code = code;
  }
}
