import type { AuthErrorCode } from 'orvane/security/const/AuthError';

/** What an inspector can do about a refused sign-in, by the code of the error. */
const advice: Readonly<Record<AuthErrorCode, string>> = {
  AUTHENTICATION_ERROR: 'Vérifiez les majuscules, puis réessayez.',
  UNDEFINED_HOST_ERROR: 'Indiquez son adresse dans les réglages.',
  CONNECTION_ERROR: 'Vérifiez le réseau, puis réessayez.',
  NOT_MOBILE_USER_ERROR: 'Demandez l’accès mobile à votre responsable.',
};

export default advice;
