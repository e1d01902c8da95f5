import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { Id } from 'orvane/db/Index';
import type List from 'observer/List';
import type VisitFinalStatement from 'statement/db/entity/VisitFinalStatement';
import type VisitMeterStatement from 'statement/db/entity/VisitMeterStatement';
import type VisitTenantStatement from 'statement/db/entity/VisitTenantStatement';
import {
  CHILD_LEVELS,
  LEVELS,
  levelOf,
  roomOf,
  type Inspected,
  type Level,
  type Observed,
  type VisitChildElement,
  type VisitElement,
} from 'visit/estate/elements';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitWork from 'visit/work/entity/VisitWork';
import type Listing from './Listing';
import { holds, listOf, put, type Listed, type Position } from './lists';
import { byId, statementOrder, visitComponentOrder, visitRoomOrder, visitTradeOrder } from './orders';
import { lacksParent } from './search';

type Trade = VisitRoomBuildingTrade;

/** What each level holds. */
export interface ElementAt {
  visitEstate: VisitEstate;
  visitRoom: VisitRoom;
  visitRoomBuildingTrade: Trade;
  visitRoomComponent: VisitRoomComponent;
}

interface StatementIn {
  visitFinalStatements: VisitFinalStatement;
  visitMeterStatements: VisitMeterStatement;
  visitTenantStatements: VisitTenantStatement;
}

/**
 * Where everything stands in the visited homes. Each `place…` gives the object that stands for the row from then on:
 * the one it was given, or another one that was there first. What has nowhere to go is left out with a warning.
 */
export default class Elements {
  readonly #listing: Listing;
  readonly #placed = {
    visitRoom: new Map<string, VisitChildElement>(),
    visitRoomBuildingTrade: new Map<string, VisitChildElement>(),
    visitRoomComponent: new Map<string, VisitChildElement>(),
  };

  constructor(listing: Listing) {
    this.#listing = listing;
  }

  /** Nothing for an element that has been deleted. */
  get<L extends Level>({ link }: L, id: Id): ElementAt[L['link']] | undefined {
    if (!id) return undefined;
    const element =
      link === 'visitEstate' ? this.#listing.getVisitEstate(id) : this.#placed[link].get(String(id));
    return element && stands(element) ? (element as ElementAt[L['link']]) : undefined;
  }

  /** What a row hangs on at a level. One from before a clear keeps to its own link until the graph has that row again. */
  holderOf<L extends Level>(row: AbstractEntity, level: L): ElementAt[L['link']] | undefined {
    const id = row.get<string>(level.id) as Id;
    const known = this.get(level, id);
    if (known || !id) return known;
    const linked = row.get<string>(level.link) as ElementAt[L['link']] | null;
    return linked && isEqual(id, linked) && stands(linked) ? linked : undefined;
  }

  /** The object that stands for a work's row, where that is loaded. */
  findWork(work: VisitWork): VisitWork | undefined {
    return this.#showing(work)
      ?.get('visitWorks')
      ?.valueOf()
      .find((shown) => isEqual(work.get('id'), shown));
  }

  placeRoom(room: VisitRoom): VisitRoom | undefined {
    return this.#once(room, () => {
      const home = this.holderOf(room, LEVELS.visitEstate);
      if (!home) return undefined;
      listOf(home, 'visitRooms').add(room.set('visitEstate', home), visitRoomOrder);
      return this.#register(room);
    });
  }

  placeRoomMeter(measure: VisitRoomMeter): VisitRoomMeter | undefined {
    const room = this.holderOf(measure, LEVELS.visitRoom);
    if (!room) return leaveOut('visitRoom not in cache');
    return put(listOf(room, 'visitRoomMeters'), measure.set('visitRoom', room), byId);
  }

  placeTrade(trade: Trade): Trade | undefined {
    return this.#once(trade, () => {
      const room = this.holderOf(trade, LEVELS.visitRoom);
      if (trade.get('buildingTrade.idBuildingTradeParent'))
        console.warn(`visitRoomBuildingTrade (id : ${trade.get('id')}) is a non-parent buildingTrade`);
      if (!room) return leaveOut('visitRoom not in cache');
      listOf(room, 'visitRoomBuildingTrades').add(trade.set('visitRoom', room), visitTradeOrder);
      return this.#register(trade);
    });
  }

  placeComponent(component: VisitRoomComponent): VisitRoomComponent | undefined {
    return this.#once(component, () => {
      const about = (fault: string) => `[visitRoomComponent id ${component.get('id')}] ${fault}`;
      const room = this.holderOf(component, LEVELS.visitRoom);
      if (!room) return leaveOut(about('visitRoom not in cache'));
      const kind = component.get('component.buildingTrade');
      if (kind && lacksParent(kind)) console.warn(about('component placed on a non-parent buildingTrade'));
      const own = component.get('visitRoomBuildingTrade');
      const trade = own?.get('visitRoom') === room && stands(own) ? own : tradeFor(component, room);
      if (!trade) return leaveOut(about('visitRoomBuildingTrade not in cache'));
      component.set('visitRoom', room).set('visitRoomBuildingTrade', trade);
      listOf(trade, 'visitRoomComponents').add(component, visitComponentOrder);
      return this.#register(component);
    });
  }

  placeWork(work: VisitWork, position: Position<VisitWork>): VisitWork | undefined {
    const element = this.#showing(work);
    if (!element) return leaveOut('visitChildElement not found in cache');
    return move(work, listOf(element, 'visitWorks'), position);
  }

  /** After a folding: a sub-trade that was shown until now hands its works over. */
  gatherWorks(trade: Trade): void {
    const shown = shownAs(trade);
    for (const folded of shown.get('visitRoomBuildingTradeChildren') ?? [])
      for (const work of listOf(folded, 'visitWorks')) move(work, listOf(shown, 'visitWorks'), 'last');
  }

  placeComment(
    comment: VisitComment,
    position: Position<VisitComment>,
    levels: readonly Level[],
  ): VisitComment | undefined {
    const element: Observed | undefined = this.#elementOf(comment, levels);
    if (!element) return leaveOut('visitElement not found in cache');
    return move(comment, listOf(element, 'visitComments'), position);
  }

  placeKey(key: VisitKey): VisitKey | undefined {
    const home = this.get(LEVELS.visitEstate, key.get('idVisitEstate'));
    return home ? put(listOf(home, 'visitKeys'), key, byId) : leaveOut('visitEstate not found in cache');
  }

  placeStatement<K extends keyof StatementIn>(list: K, line: StatementIn[K]): Listed | undefined {
    const row: Listed = line;
    const record = this.#listing.getVisit(row.get('idVisitIF') as Id)?.get('visitIF');
    if (!record) return leaveOut('visitIF not found in cache');
    return put(listOf(record, list) as unknown as List<Listed>, row, statementOrder);
  }

  /** The element that lists a work. One on what is folded away is charged like any other, so it must be seen. */
  #showing(work: VisitWork): Inspected | undefined {
    const element = this.#elementOf(work, CHILD_LEVELS) as VisitChildElement | undefined;
    return element instanceof VisitRoomBuildingTrade ? shownAs(element) : element;
  }

  /** The element of a work or an observation: that of the first of these levels at which it has one. */
  #elementOf(detail: AbstractEntity, levels: readonly Level[]): VisitElement | undefined {
    return levels.map((level) => this.holderOf(detail, level)).find(Boolean);
  }

  /** An element that stands somewhere stays there, be it in a graph from before a clear: what it holds is of that graph. */
  #once<E extends VisitChildElement>(element: E, place: () => E | undefined): E | undefined {
    const known = this.get(levelOf(element), (element as Inspected).get('id')) as E | undefined;
    return known ?? (stands(element) ? this.#register(element) : place());
  }

  /** By its row. An element of an older graph is of none of this one's homes. */
  #register<E extends VisitChildElement>(element: E): E {
    const home = roomOf(element)?.get('visitEstate');
    const isOfThisGraph = home && this.#listing.getVisitEstate(home.get('id')) === home;
    const id = (element as Inspected).get('id');
    if (isOfThisGraph && id) this.#placed[levelOf(element).link].set(String(id), element);
    return element;
  }
}

/** Whether a link agrees with its id. */
export function isEqual(id: Id, linked: AbstractEntity | null | undefined): boolean {
  return id && linked ? String(linked.get('id')) === String(id) : !id && !linked;
}

function shownAs(trade: Trade): Trade {
  return trade.get('visitRoomBuildingTradeParent') ?? trade;
}

/** The room's last trade of the component's kind, shown or folded; without any, the last that is shown. */
function tradeFor(component: VisitRoomComponent, room: VisitRoom): Trade | undefined {
  const shown = listOf(room, 'visitRoomBuildingTrades').valueOf();
  const folded = shown.flatMap((trade) => trade.get('visitRoomBuildingTradeChildren')?.valueOf() ?? []);
  const ofKind = (id: Id) =>
    id && [...shown, ...folded].findLast((trade) => String(trade.get('idBuildingTrade')) === String(id));
  const kind = component.get('component.idBuildingTrade');
  return ofKind(kind) || ofKind(component.get('component.buildingTrade')?.main.get('id')) || shown.at(-1);
}

/** Whether the lists lead down to an element. A deleted one has left its list, and taken along what it held. */
function stands(element: VisitElement | null): boolean {
  if (!element) return false;
  if (element instanceof VisitEstate) return true;
  if (element instanceof VisitRoom) return holds(element.get('visitEstate')?.get('visitRooms'), element);
  if (element instanceof VisitRoomBuildingTrade) {
    const [parent, room] = [element.get('visitRoomBuildingTradeParent'), element.get('visitRoom')];
    const list = parent ? parent.get('visitRoomBuildingTradeChildren') : room?.get('visitRoomBuildingTrades');
    return holds(list, element) && stands(parent ?? room);
  }
  const trade = element.get('visitRoomBuildingTrade');
  return holds(trade?.get('visitRoomComponents'), element) && stands(trade);
}

/** The list that each work and observation was last put in. */
const lists = new WeakMap<Listed, List<never>>();

/** A work or an observation goes from a sub-trade to the main trade when it is saved: it must not stay on both. */
function move<E extends Listed>(detail: E, list: List<E>, position: Position<E>): E {
  const before = lists.get(detail) as List<E> | undefined;
  const placed = put(list, detail, position);
  if (placed !== detail) return placed;
  if (before !== list) before?.remove(detail);
  lists.set(detail, list as unknown as List<never>);
  return detail;
}

function leaveOut(reason: string): undefined {
  console.warn(reason);
  return undefined;
}
