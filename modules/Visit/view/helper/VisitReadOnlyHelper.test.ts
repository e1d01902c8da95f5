/*
 * Checks which parts of a visit are locked, by building a chain of unsaved entities from a
 * component up to its visit. The first test varies the visit's status and the one level that is
 * finished; the second covers the other kinds of subject.
 */
import { expect, test } from 'vitest';
import Visit from 'visit/base/entity/Visit';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import VisitIF from 'visit/invOfFix/entity/VisitIF';
import VisitReadOnlyHelper from './VisitReadOnlyHelper';

const helper = new VisitReadOnlyHelper();

// Each row gives the status, the finished level and what must then be locked: a finished level
// locks itself and those below, never those above.
test.each([
  ['E', 'nothing', []],
  ['C', 'component', ['component']],
  ['E', 'trade', ['trade', 'component']],
  ['E', 'room', ['room', 'trade', 'component']],
  ['V', 'nothing', ['visit', 'room', 'trade', 'component']],
  ['A', 'nothing', ['visit', 'room', 'trade', 'component']],
])('in a visit at "%s" with %s finished, %j are locked', (status, finished, expected) => {
  // "nothing" matches no level, so every element then gets 0.
  const done = (level: string) => ({ finished: Number(level === finished) });
  const visit = new Visit().set('status', status);
  const room = new VisitRoom().fromArray({
    ...done('room'),
    visitEstate: new VisitEstate().set('visit', visit),
  });
  const trade = new VisitRoomBuildingTrade().fromArray({ ...done('trade'), visitRoom: room });
  // The component is linked to its trade alone, so its room and visit have to be found through
  // that trade.
  const component = new VisitRoomComponent().fromArray({
    ...done('component'),
    visitRoomBuildingTrade: trade,
  });
  // The order of these keys is the order in which the expected levels are listed.
  const locked = Object.entries({ visit, room, trade, component }).filter(([, each]) => helper.process(each));
  expect(locked.map(([level]) => level)).toEqual(expected);
});

test('a record answers by section, an element without links is open, and anything else has no answer', () => {
  // A section's mark counts as finished for any number but 0, here 2.
  expect(helper.process(new VisitIF().set('metersFinished', 2))).toEqual({
    keys: false,
    meters: true,
    works: false,
  });
  expect(
    [new VisitRoomComponent(), new VisitEstate(), undefined].map((each) => helper.process(each)),
  ).toEqual([false, null, null]);
});
