import type AbstractEntity from 'orvane/db/AbstractEntity';
import List from 'observer/List';
import { withdrawnTrade } from 'estate/model/withdrawn';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomBuildingTradeStore from 'visit/estate/store/VisitRoomBuildingTradeStore';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';

type Trade = VisitRoomBuildingTrade;

/** An observation or a work, by what ties it to a trade. */
type Detail = AbstractEntity<
  Pick<VisitComment['schema'], 'idVisitRoomBuildingTrade' | 'visitRoomBuildingTrade'>
>;

export interface Relatives {
  readonly visitRoomBuildingTradeParent: Trade;
  readonly visitRoomBuildingTradeChildren: readonly Trade[];
}

/**
 * A room is shown by its main trades. Sub-trades are folded under theirs, which takes their components; where the room
 * lacks the main trade, the first of them stands in for it. The folding lives in memory alone.
 */
export default class VisitRoomBuildingTradeGroupService {
  readonly #store: VisitRoomBuildingTradeStore;

  constructor(store: VisitRoomBuildingTradeStore) {
    this.#store = store;
  }

  /** Moves an observation or a work from a sub-trade to the main trade, which `save` adds to the room if need be. */
  async replaceVisitRoomBuildingTradeDetail(
    detail: Detail,
    save: (trade: Trade) => Promise<unknown>,
  ): Promise<void> {
    const trade = detail.get('visitRoomBuildingTrade');
    const idMainTrade = trade && mainTradeId(trade);
    if (!trade || !idMainTrade) return;
    let main = trade.get('visitRoomBuildingTradeParent');
    if (!main || mainTradeId(main)) {
      main = this.#store.create();
      await save(
        main.fromArray({ idVisitRoom: trade.get('idVisitRoom'), idBuildingTrade: idMainTrade, finished: 0 }),
      );
      this.regroupVisitRoomBuildingTrade(main);
    }
    detail.set('visitRoomBuildingTrade', main).set('idVisitRoomBuildingTrade', main.get('id'));
  }

  /** For each room whose components have no trade at all to stand under: one of the first one's kind, without a row yet. */
  standInsFor(trades: readonly Trade[], components: readonly VisitRoomComponent[]): Trade[] {
    const provided = new Set(trades.map((trade) => trade.get('idVisitRoom')));
    return components.flatMap((component) => {
      const idVisitRoom = component.get('idVisitRoom');
      if (provided.has(idVisitRoom)) return [];
      provided.add(idVisitRoom);
      const kind =
        component.get('component.buildingTrade')?.main ??
        withdrawnTrade(component.get('component.idBuildingTrade'));
      return this.#store.create().fromArray({ idVisitRoom, finished: 0 }).attach('buildingTrade', kind);
    });
  }

  /** A trade passes its states on to those folded under it; one that has just been added takes those of the first. */
  async updateVisitRoomBuildingTrade(trade: Trade, isNewEntity = false): Promise<void> {
    const folded = [...(trade.get('visitRoomBuildingTradeChildren') ?? [])];
    if (!isNewEntity) for (const child of folded) await takeStates(child, trade).save();
    else if (folded[0]) await takeStates(trade, folded[0]).save();
  }

  regroupVisitRoomBuildingTrades(
    trades: Iterable<Trade>,
    room?: VisitRoom | null,
    ignoreVisitRoomComponents = false,
  ): void {
    // A copy, since trades leave the list on the way.
    for (const trade of Array.from(trades))
      this.regroupVisitRoomBuildingTrade(trade, room, ignoreVisitRoomComponents);
  }

  regroupVisitRoomBuildingTrade(
    trade: Trade | null,
    given?: VisitRoom | null,
    ignoreVisitRoomComponents = false,
  ): void {
    const room = trade?.get('visitRoom') ?? given;
    if (!trade || !room) return;
    const relatives = this.findVisitRoomBuildingTradeRelative(trade, room);
    const parent = relatives.visitRoomBuildingTradeParent;
    const fold = (child: Trade) => {
      const folded = parent.get('visitRoomBuildingTradeChildren') ?? new List<Trade>();
      parent.set('visitRoomBuildingTradeChildren', folded);
      room.get('visitRoomBuildingTrades')?.remove(child);
      child.set('visitRoomBuildingTradeParent', parent);
      if (folded.indexOf(child) < 0) folded.push(child);
      if (!ignoreVisitRoomComponents)
        this.regroupVisitRoomComponents(child.get('visitRoomComponents') ?? [], child);
      child.get('visitRoomBuildingTradeChildren')?.splice(0).forEach(fold);
    };
    relatives.visitRoomBuildingTradeChildren.forEach(fold);
  }

  regroupVisitRoomComponents(components: Iterable<VisitRoomComponent>, trade?: Trade | null): void {
    for (const component of Array.from(components)) this.regroupVisitRoomComponent(component, trade);
  }

  /** The component of a folded trade goes to the end of the list of the trade that is shown. */
  regroupVisitRoomComponent(component: VisitRoomComponent, given?: Trade | null): void {
    const trade = component.get('visitRoomBuildingTrade') ?? given;
    const parent = trade?.get('visitRoomBuildingTradeParent');
    const shown = parent?.get('visitRoomComponents');
    if (!shown || shown.indexOf(component, (a, b) => a.get('id') === b.get('id')) >= 0) return;
    trade?.get('visitRoomComponents')?.remove(component);
    shown.push(component.set('visitRoomBuildingTrade', parent));
  }

  /** Among the trades that the room shows: the one to fold under, and those to fold. */
  findVisitRoomBuildingTradeRelative(trade: Trade, room: VisitRoom): Relatives {
    const shown = [...(room.get('visitRoomBuildingTrades') ?? [])];
    const subTradesOf = (id: number | null) =>
      shown.filter((other) => id && other !== trade && mainTradeId(other) === id);
    const idMainTrade = mainTradeId(trade);
    if (!idMainTrade) return relatives(trade, subTradesOf(trade.get('idBuildingTrade')));
    const main = shown.findLast(
      (other) => !mainTradeId(other) && other.get('idBuildingTrade') === idMainTrade,
    );
    if (main) return relatives(main, [trade]);
    return relatives(
      trade,
      subTradesOf(idMainTrade).filter((other) => !other.get('visitRoomBuildingTradeChildren')),
    );
  }
}

/** Nothing for a main trade itself. */
function mainTradeId(trade: Trade): number | null {
  return trade.get('buildingTrade.idBuildingTradeParent') || null;
}

function relatives(parent: Trade, children: readonly Trade[]): Relatives {
  return { visitRoomBuildingTradeParent: parent, visitRoomBuildingTradeChildren: children };
}

function takeStates(trade: Trade, from: Trade): Trade {
  return trade
    .set('idGeneralState', from.get('idGeneralState'))
    .set('idPrevGeneralState', from.get('idPrevGeneralState'))
    .set('finished', from.get('finished'))
    .attach('generalState', from.get('generalState'))
    .attach('prevGeneralState', from.get('prevGeneralState'));
}
