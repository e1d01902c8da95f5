/** The types of condition report. */
const VisitType = {
  INGOING: 'I',
  OUTGOING: 'O',
  PRE_INGOING: 'PI',
  PRE_OUTGOING: 'PO',
  VISIT: 'V',
  GARAGE_OUTGOING: 'GO',
  HOUSING_RECOVERY: 'HR',
  BAILIFF: 'B',
  MUTATION_INQUIRY: 'MI',
  SECOND_INQUIRY: 'SI',
} as const;

/**
 * A code added here also needs a label in visitTypeLabel, which otherwise returns an empty text.
 */
export default VisitType;
