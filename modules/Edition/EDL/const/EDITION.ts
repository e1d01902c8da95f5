/** What the menu calls the documents. */
const EDITION = {
  OBSERVATIONS: 'Constat',
  OBSERVATION_ANNEX: 'Annexe du constat',
  KEYS_METERS: 'Clés / Compteurs',
  TENANT_WORKS: 'Réparations locatives',
  TENANT_WORKS_KEYS: 'Rép. Loc. / Clés',
  WITHDRAWAL_ORDERS: 'Bons de retrait',
  FINAL_STATEMENT: 'Pré-décompte',
} as const;

/**
 * These labels also serve as keys: DOCUMENTS takes them over, and the print controller finds a
 * document by exact match.
 */
export default EDITION;
