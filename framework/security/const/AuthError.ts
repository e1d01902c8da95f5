import CodedError from 'orvane/base/CodedError';

/** Why nobody could be signed in: the back office's number, and what the inspector reads. */
const AuthError = {
  AUTHENTICATION_ERROR: { number: 97, message: "Nom d'utilisateur ou mot de passe incorrect" },
  UNDEFINED_HOST_ERROR: { number: 98, message: 'Serveur de synchronisation non défini' },
  CONNECTION_ERROR: { number: 99, message: 'Erreur de connexion au serveur' },
  NOT_MOBILE_USER_ERROR: { number: 10, message: 'Utilisateur non mobile' },
} as const;

export default AuthError;

export type AuthErrorCode = keyof typeof AuthError;

export function authError(code: AuthErrorCode, cause?: unknown): CodedError<AuthErrorCode> {
  return new CodedError(code, AuthError[code].message, { cause });
}
