import type Visit from 'visit/base/entity/Visit';
import { childrenOf, elementsFrom, type Inspected, type VisitChildElement } from 'visit/estate/elements';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type ParameterManager from 'visit/invOfFix/service/ParameterManager';
import { newObservationsOf } from './observations';

const NO_DATE = new Set([null, '', '0000-00-00', '0000/00/00']);

/**
 * Takes out of a loaded copy what is not printed: rooms and components that are out of service, and, where the company
 * prints only what has been looked at, all that has not. A room or a trade stays for the sake of what it holds.
 */
export async function filterPrinted(visit: Visit, parameters: ParameterManager): Promise<void> {
  const isPrinted = await printRuleFor(visit, parameters);
  const rooms = visit.get('visitEstate.visitRooms');
  for (const room of rooms ?? []) {
    const trades = room.get('visitRoomBuildingTrades');
    for (const trade of trades ?? []) {
      const components = trade.get('visitRoomComponents');
      for (const component of components ?? []) if (!isPrinted(component)) components?.remove(component);
      if (!isPrinted(trade)) trades?.remove(trade);
    }
    if (!isPrinted(room)) rooms?.remove(room);
  }
}

/** Elements in service with something new that will not be on paper, and what would bring them there. */
export interface Unprinted {
  readonly count: number;
  readonly lacking: 'tick' | 'state';
}

/** A state alone counts where a tick would print it: a company may well print nothing but observations. */
export async function countUnprinted(visit: Visit, parameters: ParameterManager): Promise<Unprinted> {
  const [isPrinted, printsWhenFinished] = await Promise.all([
    printRuleFor(visit, parameters),
    parameters.isPrintValidatedOnly(visit),
  ]);
  const rooms = [...(visit.get('visitEstate.visitRooms') ?? [])].filter((room) => !isObsolete(room));
  const isLeftOut = (element: VisitChildElement) =>
    (newObservationsOf(element).length > 0 || (printsWhenFinished && hasState(element))) &&
    !isObsolete(element) &&
    !isPrinted(element);
  const count = rooms.flatMap(elementsFrom).filter(isLeftOut).length;
  return { count, lacking: printsWhenFinished ? 'tick' : 'state' };
}

async function printRuleFor(
  visit: Visit,
  parameters: ParameterManager,
): Promise<(element: VisitChildElement) => boolean> {
  const isEligible = await eligibilityFor(visit, parameters);
  const isPrinted = (element: VisitChildElement): boolean =>
    !isObsolete(element) && (isEligible(element) || childrenOf(element).some(isPrinted));
  return isPrinted;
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
    (withState && hasState(element)) ||
    (withObservation && newObservationsOf(element).length > 0);
}

function hasState(element: Inspected): boolean {
  return Boolean(element.get('generalState'));
}

function isObsolete(element: VisitChildElement): boolean {
  if (element instanceof VisitRoomBuildingTrade) return false;
  const dated: { get(name: 'decommissioningDate'): string | null } = element;
  return !NO_DATE.has(dated.get('decommissioningDate'));
}
