import { MADE_ON_DEVICE } from 'orvane/db/AbstractSqlStore';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';

/** The tenant's new address is none of it: the office may have learnt that. */
const TICKS = [
  'KEYS_FINISHED',
  'METERS_FINISHED',
  'WORKS_FINISHED',
  'EMAIL_VALIDATED',
  'NEW_TENANT_ADDRESS_FINISHED',
];

/** Of elements that bear a judgement, an observation or a repair; `level` is how those two name the element. */
const seen = (level: string) =>
  `ID_GENERAL_STATE OR FINISHED OR ${MADE_ON_DEVICE} OR ID IN (SELECT ${level} FROM notes)`;

/**
 * The ids of the visits that are more than what the office prepares: rooms with their previous states, keys that were
 * given, and meters with their last readings.
 */
export const VISITS_WITH_WORK = `
  WITH notes AS (
    SELECT ID_VISIT_ESTATE, ID_VISIT_ROOM, ID_VISIT_ROOM_BUILDING_TRADE, ID_VISIT_ROOM_COMPONENT
    FROM QN_VISIT_COMMENTS WHERE TYPE = '${VisitCommentTypes.NEW}'
    UNION ALL SELECT NULL, ID_VISIT_ROOM, ID_VISIT_ROOM_BUILDING_TRADE, ID_VISIT_ROOM_COMPONENT FROM QN_VISIT_WORKS
  )
  SELECT ID FROM QN_VISITS_IF WHERE ${TICKS.join(' OR ')}
  UNION ALL SELECT ID_VISIT FROM QN_VISIT_ESTATES WHERE ID IN (
    SELECT ID_VISIT_ESTATE FROM notes
    UNION ALL SELECT ID_VISIT_ESTATE FROM QN_VISIT_KEYS
      WHERE RETURNED_QUANTITY OR COMMENTS > '' OR ${MADE_ON_DEVICE}
    UNION ALL SELECT ID_VISIT_ESTATE FROM QN_VISIT_METERS
      WHERE CURRENT_VALUE AND CURRENT_VALUE IS NOT PREV_VALUE OR ${MADE_ON_DEVICE}
    UNION ALL SELECT ID_VISIT_ESTATE FROM QN_VISIT_ROOMS WHERE ${seen('ID_VISIT_ROOM')} OR ID IN (
      SELECT ID_VISIT_ROOM FROM QN_VISIT_ROOM_BUILDING_TRADES WHERE ${seen('ID_VISIT_ROOM_BUILDING_TRADE')}
      UNION ALL SELECT ID_VISIT_ROOM FROM QN_VISIT_ROOM_COMPONENTS WHERE ${seen('ID_VISIT_ROOM_COMPONENT')}
    )
  )`;
