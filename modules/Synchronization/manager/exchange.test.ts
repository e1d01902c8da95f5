/*
 * Checks which failures count as the office having forgotten an upload: its own refusal, 404 and
 * 410 do, other statuses and a missing network do not.
 */
import { expect, test } from 'vitest';
import HttpError from 'platform/http/HttpError';
import CodedError from 'orvane/base/CodedError';
import { isForgotten, refusalOf } from './exchange';

test.each([
  ['the office’s own refusal', refusalOf({}), true],
  ['404', new HttpError('REFUSED', '', 404), true],
  ['410', new HttpError('REFUSED', '', 410), true],
  ['a gateway without its office', new HttpError('REFUSED', '', 503), false],
  ['a gateway that finds a photo too large', new HttpError('REFUSED', '', 413), false],
  ['no network', new HttpError('UNREACHABLE'), false],
])('tells whether the office has forgotten an upload: %s', (_, cause, expected) => {
  // The wrapper's code is not a refusal, so the answer must come from its cause.
  expect(isForgotten(new CodedError('ANY', 'as requests wrap it', { cause }))).toBe(expected);
});
