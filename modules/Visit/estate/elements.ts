import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { text } from 'orvane/db/entity';
import type Visit from 'visit/base/entity/Visit';
import type { inspected } from 'visit/estate/entity/inspected';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type VisitWork from 'visit/work/entity/VisitWork';

/** The three levels on which an inspector judges a home. */
export type VisitChildElement = VisitRoom | VisitRoomBuildingTrade | VisitRoomComponent;

/** What an observation can be written on. */
export type VisitElement = VisitEstate | VisitChildElement;

/** An element of any of the three levels, seen by what they share: `get` and `set` can't be called on a union. */
export type Inspected = AbstractEntity<typeof inspected>;

/** The same for the four that take observations. */
export type Observed = AbstractEntity<Pick<typeof inspected, 'id' | 'visitComments'>>;

/** How observations and works name the element that they hang on: by its id, and by a link. */
export const LEVELS = {
  visitEstate: { id: 'idVisitEstate', link: 'visitEstate' },
  visitRoom: { id: 'idVisitRoom', link: 'visitRoom' },
  visitRoomBuildingTrade: { id: 'idVisitRoomBuildingTrade', link: 'visitRoomBuildingTrade' },
  visitRoomComponent: { id: 'idVisitRoomComponent', link: 'visitRoomComponent' },
} as const;

export type Level = (typeof LEVELS)[keyof typeof LEVELS];
export type ChildLevel = Exclude<Level, typeof LEVELS.visitEstate>;

/** From the top down. */
export const CHILD_LEVELS = [
  LEVELS.visitRoom,
  LEVELS.visitRoomBuildingTrade,
  LEVELS.visitRoomComponent,
] as const;

export function levelOf(element: VisitChildElement): ChildLevel;
export function levelOf(element: VisitElement): Level;
export function levelOf(element: VisitElement): Level {
  if (element instanceof VisitEstate) return LEVELS.visitEstate;
  if (element instanceof VisitRoom) return LEVELS.visitRoom;
  return element instanceof VisitRoomBuildingTrade
    ? LEVELS.visitRoomBuildingTrade
    : LEVELS.visitRoomComponent;
}

function isElement(value: VisitWork | VisitElement): value is VisitElement {
  return value instanceof VisitEstate || isChildElement(value);
}

export function isChildElement(value: unknown): value is VisitChildElement {
  return (
    value instanceof VisitRoom ||
    value instanceof VisitRoomBuildingTrade ||
    value instanceof VisitRoomComponent
  );
}

/** What is shown right under an element, as far as it is loaded. Folded sub-trades are not among it. */
export function childrenOf(element: VisitElement): VisitChildElement[] {
  if (element instanceof VisitEstate) return [...(element.get('visitRooms') ?? [])];
  if (element instanceof VisitRoom) return [...(element.get('visitRoomBuildingTrades') ?? [])];
  return element instanceof VisitRoomBuildingTrade ? [...(element.get('visitRoomComponents') ?? [])] : [];
}

/** The rooms, building trades and components from an element down, each before what it holds. */
export function elementsFrom(element: VisitElement): VisitChildElement[] {
  const below = childrenOf(element).flatMap(elementsFrom);
  return element instanceof VisitEstate ? below : [element, ...below];
}

/** The loaded works of an element and of all below it, in that order. */
export function worksFrom(element: VisitElement): VisitWork[] {
  return elementsFrom(element).flatMap((each: Inspected) => [...(each.get('visitWorks') ?? [])]);
}

/** The ways up are those of the graph: the deep loader links downwards only. */
export function roomOf(element: VisitChildElement): VisitRoom | null {
  if (element instanceof VisitRoom) return element;
  return element instanceof VisitRoomBuildingTrade ? element.get('visitRoom') : element.get('visitRoom');
}

export function visitOf(element: VisitElement): Visit | null {
  return element instanceof VisitEstate
    ? element.get('visit')
    : (roomOf(element)?.get('visitEstate.visit') ?? null);
}

/** The record of the visit that a work or an element belongs to. */
export function recordOf(part: VisitWork | VisitElement): VisitIF | null {
  const element = isElement(part) ? part : elementOf(part);
  return (element && visitOf(element)?.get('visitIF')) ?? null;
}

/** From the room down to the element, as they are shown: a folded sub-trade is its main trade. */
export function pathTo(element: VisitChildElement): VisitChildElement[] {
  if (element instanceof VisitRoom) return [element];
  const isTrade = element instanceof VisitRoomBuildingTrade;
  const own = isTrade ? element : element.get('visitRoomBuildingTrade');
  const trade = own?.get('visitRoomBuildingTradeParent') ?? own;
  return [roomOf(element), trade, isTrade ? null : element].filter((each) => each !== null);
}

/** What the catalogue calls an element: a sub-trade goes by the name of its main trade. */
export function kindOf(element: VisitChildElement): { code: string; label: string } {
  const kind: AbstractEntity<{ code: typeof text; label: typeof text }> | null | undefined =
    element instanceof VisitRoom
      ? element.get('room')
      : element instanceof VisitRoomBuildingTrade
        ? element.get('buildingTrade')?.main
        : element.get('component');
  return { code: kind?.get('code') ?? '', label: kind?.get('label') ?? '' };
}

/** The linked element that a work hangs on. */
export function elementOf(work: VisitWork): VisitChildElement | null {
  const level = CHILD_LEVELS.find(({ id }) => work.get(id));
  return level ? work.get(level.link) : null;
}
