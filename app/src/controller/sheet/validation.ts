import type Visit from 'visit/base/entity/Visit';
import VisitType from 'invOfFix/const/VisitType';
import type { Company } from './company';

type Demands = Company['demands'];

/** Only who moves out has a new address. */
export function needsAddress(visit: Visit, demands: Demands): boolean {
  return demands.address && visit.get('visitIF.type') === VisitType.OUTGOING;
}

/** Whether the visit, or its statement, waits for the works to be validated. */
export function needsWorks(visit: Visit, { demands, drawsUpStatement }: Company): boolean {
  return demands.everything || (drawsUpStatement && visit.get('visitIF.type') === VisitType.OUTGOING);
}

/** Whether a visit whose content is loaded has all that its company demands. No e-mail address needs no validating. */
export function mayFinish(visit: Visit, demands: Demands): boolean {
  const record = visit.get('visitIF');
  const lacks = [
    demands.everything && !(areSectionsFinished(visit) && areRoomsFinished(visit)),
    needsAddress(visit, demands) && !record?.get('newTenantAddressFinished'),
    demands.email && record?.get('newTenantEmail') && !record.get('emailValidated'),
  ];
  return !lacks.some(Boolean);
}

function areSectionsFinished(visit: Visit): boolean {
  const record = visit.get('visitIF');
  return Boolean(record?.get('keysFinished') && record.get('metersFinished') && record.get('worksFinished'));
}

/** As the room screen shows them: a sub-trade that is folded under its main trade has no tick to be given. */
function areRoomsFinished(visit: Visit): boolean {
  const rooms = [...(visit.get('visitEstate.visitRooms') ?? [])];
  const trades = rooms.flatMap((room) => [...(room.get('visitRoomBuildingTrades') ?? [])]);
  const components = trades.flatMap((trade) => [...(trade.get('visitRoomComponents') ?? [])]);
  return (
    rooms.every((room) => room.get('finished')) &&
    trades.every((trade) => trade.get('finished')) &&
    components.every((component) => component.get('finished'))
  );
}
