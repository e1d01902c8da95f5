/*
 * Turns an error into a short French text, mostly a cause followed by advice. A PlainError speaks
 * for itself; next comes a database failure found among the causes, and only then the step of the
 * RunError and the code of its result. For a full device, the words depend on whether the entries
 * had already been sent.
 */
import advice from 'auth/const/advice';
import DatabaseError from 'platform/database/DatabaseError';
import HttpError from 'platform/http/HttpError';
import PlainError from 'orvane/base/PlainError';
import RunError, { ERROR, type StepCode } from 'synchro/manager/RunError';

/** What happened, then what to do. */
type Account = readonly [cause: string, advice: string];

const RESUME = 'Vérifiez le réseau, puis touchez le cercle pour reprendre.';
const SENDING: Account = ['L’envoi de vos saisies s’est interrompu ; elles restent sur l’appareil.', RESUME];
const REFUSED: Account = [
  'Le serveur a refusé vos saisies ; elles restent sur l’appareil.',
  'Prévenez votre responsable.',
];
const TOO_LARGE: Account = [
  'Le serveur refuse un envoi aussi volumineux ; rien n’est perdu.',
  'Prévenez votre responsable.',
];
const RECEIVING: Account = ['La réception des données s’est interrompue.', RESUME];
const RETRY = 'Touchez le cercle pour réessayer, et prévenez votre responsable si cela se répète.';
const STORING: Account = ['L’appareil n’a pas pu enregistrer les données reçues.', RETRY];
const PREPARING: Account = ['L’appareil n’a pas pu se préparer.', RETRY];

const MAKE_ROOM = 'Libérez de l’espace, puis touchez le cercle pour reprendre.';
const FULL_BEFORE_SENDING: Account = [
  'L’appareil n’a plus de place pour la synchronisation ; vos saisies y restent.',
  MAKE_ROOM,
];
const FULL_ONCE_SENT: Account = [
  'Vos saisies sont envoyées, mais l’appareil n’a plus de place pour les données du serveur.',
  MAKE_ROOM,
];

/**
 * LOGIN has no entry because accountOf answers it earlier, from the message and signInAdvice.
 * Other codes without an entry fall back to PREPARING.
 */
const accounts: Readonly<Partial<Record<StepCode, Account>>> = {
  [ERROR.EXPORT_JOURNAL]: SENDING,
  [ERROR.EXPORT_DATA]: SENDING,
  [ERROR.IMPORT_LIST]: RECEIVING,
  [ERROR.IMPORT_SIGNATURES]: RECEIVING,
  [ERROR.IMPORT_INIT]: STORING,
  [ERROR.IMPORT_DATA]: STORING,
  [ERROR.LOGOUT]: ['Vos données sont à jour, mais le serveur n’a pas confirmé la fin.', RESUME],
  [ERROR.CANCELLED]: ['Elle a été arrêtée.', 'Touchez le cercle pour reprendre.'],
};

/**
 * Entries after the spread win over those of the same name in advice.
 */
const signInAdvice: Readonly<Record<string, string>> = {
  ...advice,
  AUTHENTICATION_ERROR: 'Votre mot de passe a peut-être changé : reconnectez-vous.',
  CONNECTION_ERROR: RESUME,
};

/** Tells in plain words why a synchronisation failed, and what the inspector can do. */
export default function explain(error: Error): string {
  if (error instanceof PlainError) return error.message;
  const failure = databaseFailure(error);
  if (failure && failure.code !== 'FULL') return failure.message;
  return (failure ? accountOfFullDevice(error) : accountOf(error)).join(' ');
}

/**
 * Code 8, IMPORT_DATA, lies past IMPORT_LIST and gives FULL_ONCE_SENT; code 3, EXPORT_JOURNAL,
 * gives FULL_BEFORE_SENDING. An error that is not a RunError counts as not yet sent.
 */
function accountOfFullDevice(error: Error): Account {
  // The steps are numbered in their order.
  const isSent = error instanceof RunError && error.code >= ERROR.IMPORT_LIST;
  return isSent ? FULL_ONCE_SENT : FULL_BEFORE_SENDING;
}

function accountOf(error: Error): Account {
  if (!(error instanceof RunError)) return PREPARING;
  const { code = '' } = (error.result ?? {}) as { code?: string };
  // Login is settled before the checks below. The full stop is added here, so the message must not
  // bring its own.
  if (error.code === ERROR.LOGIN) return [`${error.message}.`, signInAdvice[code] ?? RESUME];
  // Has to come before the table, whose entry for EXPORT_JOURNAL would advise checking the
  // network.
  if (isTooLarge(error)) return TOO_LARGE;
  return code === 'SYNC_PROVIDER-REFUSED' ? REFUSED : (accounts[error.code] ?? PREPARING);
}

/** What the device's database says for the inspector, wherever among the causes it stands. */
function databaseFailure(error: unknown): DatabaseError | undefined {
  // An 'SQL' failure is passed over and the search goes on in its causes; if nothing else turns
  // up, the step decides the words.
  if (error instanceof DatabaseError && error.code !== 'SQL') return error;
  return error instanceof Error ? databaseFailure(error.cause) : undefined;
}

/** Many a gateway lets no photo through until it is told to: no better network helps. */
function isTooLarge(error: unknown): boolean {
  // The first HttpError in the chain settles the matter; 413 is HTTP's status for a request body
  // that is too large.
  if (error instanceof HttpError) return error.status === 413;
  return error instanceof Error && isTooLarge(error.cause);
}
