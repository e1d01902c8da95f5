/** The three lines that the device writes into the tenant's account. The office knows them by these labels. */
const ACCOUNT_LABEL = {
  REPAIRS: 'REPARATIONS LOCATIVES EDL',
  KEYS: 'INDEMNISATIONS DES CLES EDL',
  DISCOUNT: 'REMISE COMMERCIALE',
} as const;

export default ACCOUNT_LABEL;
