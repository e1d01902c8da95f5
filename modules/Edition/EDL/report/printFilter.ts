import type Visit from 'visit/base/entity/Visit';
import type { Inspected } from 'visit/estate/elements';
import type ParameterManager from 'visit/invOfFix/service/ParameterManager';
import { newObservationsOf } from './observations';

const NO_DATE = new Set([null, '', '0000-00-00', '0000/00/00']);

/**
 * Takes out of a loaded copy what is not printed: rooms and components that are out of service, and, where the company
 * prints only what has been looked at, all that has not. A room or a trade stays for the sake of what it holds.
 */
export async function filterPrinted(visit: Visit, parameters: ParameterManager): Promise<void> {
  const isEligible = await eligibilityFor(visit, parameters);
  const rooms = visit.get('visitEstate.visitRooms');
  for (const room of rooms ?? []) {
    const trades = room.get('visitRoomBuildingTrades');
    for (const trade of trades ?? []) {
      const components = trade.get('visitRoomComponents');
      for (const component of components ?? [])
        if (isObsolete(component) || !isEligible(component)) components?.remove(component);
      if (!isEligible(trade) && !components?.length) trades?.remove(trade);
    }
    if (isObsolete(room) || (!isEligible(room) && !trades?.length)) rooms?.remove(room);
  }
}

async function eligibilityFor(
  visit: Visit,
  parameters: ParameterManager,
): Promise<(element: Inspected) => boolean> {
  const [whenFinished, withState, withObservation] = await Promise.all([
    parameters.isPrintValidatedOnly(visit),
    parameters.isPrintWithNewGeneralState(visit),
    parameters.isPrintWithNewVisitComment(visit),
  ]);
  if (!whenFinished && !withState && !withObservation) return () => true;
  return (element) =>
    (whenFinished && Boolean(element.get('finished'))) ||
    (withState && Boolean(element.get('generalState'))) ||
    (withObservation && newObservationsOf(element).length > 0);
}

function isObsolete(element: { get(name: 'decommissioningDate'): string | null }): boolean {
  return !NO_DATE.has(element.get('decommissioningDate'));
}
