import { inspectedHome } from 'visit/testing/inspectedHome';
import { HOME, MOVE_OUT, type Tables } from 'visit/testing/smallAgency';

/** The move-out's record: its three steps are validated. It grants a sixth off the repairs: 5 euros at today's price. */
export const FINISHED = {
  ID: MOVE_OUT,
  TYPE: 'O',
  ID_CONTRAT: 1,
  KEYS_FINISHED: 1,
  METERS_FINISHED: 1,
  WORKS_FINISHED: 1,
  COMMERCIAL_DISCOUNT: 4.5,
};

export const BILLED_WATER = {
  ID: 1,
  ID_VISIT_ESTATE: MOVE_OUT,
  ID_METER: 1,
  ID_METER_TYPE: 1,
  PREV_VALUE: 120,
  CURRENT_VALUE: 135,
};

/**
 * For tests: the small agency's move-out, ready for its statement. The tenant owes 70 of charges, 22.50 of water, 30 for
 * half a tap and 12.50 for a key, less the discount: 130.
 */
export function movedOut(): Tables {
  return {
    ...inspectedHome(MOVE_OUT),
    QN_VISITS_IF: [FINISHED],
    QN_BAUX: [
      {
        ID: 1,
        ID_CONTRAT: 1,
        ID_LOGEMENT: HOME,
        DATE_DEBUT: '2020-03-02',
        DATE_FIN: '2026-06-30',
        TENANT_RANK: 1,
      },
    ],
    QN_METERS: [{ ID: 1, ID_METER_TYPE: 1, NUMBER: 'EF-1', INTERNAL_NUMBER: 'A12' }],
    QN_METER_PRICING: [
      { ID: 1, ID_METER_TYPE: 1, DATE: '2025-06-30', UNIT_PRICE: 1.5 },
      { ID: 2, ID_METER_TYPE: 1, DATE: '2026-07-01', UNIT_PRICE: 2 },
    ],
    QN_VISIT_METERS: [BILLED_WATER],
    QN_VISIT_FINAL_STATEMENTS: [
      { ID: 1, ID_VISIT_IF: MOVE_OUT, TYPE: 'P', ORDER: 1, LABEL: 'Provisions', TENANT_AMOUNT: -50 },
      { ID: 2, ID_VISIT_IF: MOVE_OUT, TYPE: 'D', ORDER: 2, LABEL: 'Chauffage', TENANT_AMOUNT: 120 },
    ],
  };
}
