/*
 * Tells whether anything has been recorded in a visit, from the loaded record and home. The tests
 * go from the record's own fields to the home, its elements, keys and meters, and end at the first
 * that holds. A list that is null reads as empty, so it never counts as work.
 */
import { isMadeOnDevice } from 'orvane/db/AbstractSqlStore';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';
import { elementsFrom, type Inspected, type Observed } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';

/**
 * Read for truthiness: null, 0 or an empty text is no work, and one filled field is enough.
 */
const NOTED = [
  'keysFinished',
  'metersFinished',
  'worksFinished',
  'emailValidated',
  'newTenantAddressFinished',
  'newTenantAddress1',
  'newTenantCity',
] as const;

/**
 * Whether a visit is more than what the office prepares: rooms with their previous states, keys that were given, and
 * meters with their last readings.
 */
export default function holdsWork(record: VisitIF, home: VisitEstate): boolean {
  return (
    NOTED.some((name) => record.get(name)) ||
    isObserved(home) ||
    elementsFrom(home).some((element) => isJudged(element) || isObserved(element)) ||
    [...(home.get('visitKeys') ?? [])].some(isCounted) ||
    [...(home.get('visitMeters') ?? [])].some(isRead)
  );
}

function isObserved(element: Observed): boolean {
  const comments = [...(element.get('visitComments') ?? [])];
  return comments.some((comment) => comment.get('type') === VisitCommentTypes.NEW);
}

/**
 * Works count whatever their type, whereas `isObserved` asks for comments of type NEW.
 */
function isJudged(element: Inspected): boolean {
  const hasWorks = [...(element.get('visitWorks') ?? [])].length > 0;
  const isMarked = Boolean(element.get('idGeneralState') || element.get('finished'));
  return isMarked || hasWorks || isMadeOnDevice(element.get('reference'));
}

function isCounted(key: VisitKey): boolean {
  return Boolean(key.get('returnedQuantity') || key.get('comments')) || isMadeOnDevice(key.get('reference'));
}

/**
 * Compared as numbers: '8.0' after 8 is no reading, 9 after 8 is one, and so is 5 with null before
 * it, which becomes 0.
 */
function isRead(reading: VisitMeter): boolean {
  const [now, before] = [reading.get('currentValue'), reading.get('prevValue')];
  return (Boolean(now) && Number(now) !== Number(before)) || isMadeOnDevice(reading.get('reference'));
}
