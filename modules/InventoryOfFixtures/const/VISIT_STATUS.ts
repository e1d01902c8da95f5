/**
 * Holds the visit status codes that stateOf turns into the states of a card.
 */
const VISIT_STATUS = { INGOING: 'E', VALIDATED: 'V', CANCELLED: 'A', TORESCHEDULE: 'C' } as const;

export default VISIT_STATUS;
