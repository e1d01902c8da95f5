/*
 * Writes the elements of a visit to the database and keeps the graph that screens look at in step
 * with them. Most saves load the catalogue tables that links come from, check that the holder of a
 * new row still exists, and hand the row to the helper `save`. Works and observations first move
 * to a main trade; making one runs the save of a trade, which in turn saves the observations of
 * the trades folded under it. These nested steps call the methods here directly, so they belong to
 * the save that started them.
 */
import PlainError from 'orvane/base/PlainError';
import type { Id } from 'orvane/db/Index';
import StaleEntityError from 'orvane/db/StaleEntityError';
import type RoomModel from 'estate/model/entity/RoomModel';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type VisitFinalStatement from 'statement/db/entity/VisitFinalStatement';
import type VisitMeterStatement from 'statement/db/entity/VisitMeterStatement';
import type VisitTenantStatement from 'statement/db/entity/VisitTenantStatement';
import { CHILD_LEVELS, LEVELS, recordOf, type Level } from 'visit/estate/elements';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitWork from 'visit/work/entity/VisitWork';
import { isEqual } from './Elements';
import type Graph from './Graph';
import { listOf, type Listed } from './lists';
import { mirror } from './mirror';
import type { Needs } from './needs';
import { byId } from './orders';

type Trade = VisitRoomBuildingTrade;

export type StatementLine = VisitFinalStatement | VisitMeterStatement | VisitTenantStatement;

/** What the device adds to a statement. */
export interface DeviceLines {
  /**
   * Left out, either list counts as empty.
   */
  readonly meters?: readonly VisitMeterStatement[];
  readonly account?: readonly VisitTenantStatement[];
}

/** Each save links the row, writes it, and only then puts it in its place. They are called one at a time. */
export default class Saves {
  readonly #graph: Graph;
  readonly #grouping: Needs['visit/visit-room-building-trade-group-service'];

  constructor(graph: Graph) {
    this.#graph = graph;
    // The graph must have its services before it makes this object. Its other members are read at
    // each call.
    this.#grouping = graph.services['visit/visit-room-building-trade-group-service'];
  }

  async room(room: VisitRoom): Promise<void> {
    const { catalogue, elements, hydrate } = this.#graph;
    // Linking is synchronous and can't wait for a table, so the tables it draws on are loaded
    // first. The other saves do the same.
    await Promise.all([catalogue.generalStates.load(), catalogue.rooms.load()]);
    await save(
      room,
      (row) => hydrate.room(row),
      () => elements.placeRoom(room),
    );
  }

  async trade(trade: Trade): Promise<void> {
    const { catalogue, elements, hydrate } = this.#graph;
    await Promise.all([catalogue.generalStates.load(), catalogue.trades.load()]);
    await this.#requireHolder(trade, [LEVELS.visitRoom]);
    // Read before the save, which gives a new row its id.
    const isNew = !trade.get('id');
    const shown =
      (await save(
        trade,
        (row) => hydrate.trade(row),
        () => elements.placeTrade(trade),
      )) ?? trade;
    // Works on the object that the graph shows, and on the given one only where placing gave none.
    this.#grouping.regroupVisitRoomBuildingTrade(shown);
    elements.gatherWorks(shown);
    await this.#grouping.updateVisitRoomBuildingTrade(shown, isNew);
    // A stand-in that is folded away would take its observations off the screen and the paper.
    for (const folded of shown.get('visitRoomBuildingTradeChildren') ?? [])
      for (const comment of Array.from(folded.get('visitComments') ?? [])) await this.comment(comment);
  }

  async component(component: VisitRoomComponent): Promise<void> {
    const { catalogue, elements, hydrate, upkeep } = this.#graph;
    await Promise.all([
      catalogue.generalStates.load(),
      catalogue.components.load(),
      catalogue.localizations.load(),
    ]);
    // Only the room has to exist. A component linked to a deleted trade is still stored.
    await this.#requireHolder(component, [LEVELS.visitRoom]);
    // The write is passed as a callback because the upkeep must read the stored date before it is
    // overwritten, and can reprice the repairs only afterwards.
    const shown = await upkeep.component(component, () =>
      save(
        component,
        (row) => hydrate.component(row),
        () => elements.placeComponent(component),
      ),
    );
    if (shown) this.#grouping.regroupVisitRoomComponent(shown);
  }

  /** The discount keeps its percentage. */
  async work(work: VisitWork): Promise<void> {
    const { services, prices, hydrate } = this.#graph;
    await this.#requireHolder(work, CHILD_LEVELS);
    await prices.lines.load([work.get('idPriceScheduleLine')]);
    // Linked before the write because the way to the record leads through the links. The row is
    // linked again when it is saved, as its trade may have changed by then.
    const record = recordOf(hydrate.work(work));
    await services['visit/discount-keeper'].keep(record, () => this.#saveWork(work));
  }

  async comment(comment: VisitComment): Promise<void> {
    const { elements, hydrate } = this.#graph;
    const levels = Object.values(LEVELS);
    await this.#requireHolder(comment, levels);
    // The move needs the room of the linked trade, so the observation is linked before it. If this
    // makes a main trade, a stored observation can already be saved in the course of that, and is
    // then saved once more below.
    await this.#moveToMainTrade(hydrate.comment(comment));
    await save(
      comment,
      (row) => hydrate.comment(row),
      () => elements.placeComment(comment, 'first', levels),
    );
  }

  async key(key: VisitKey): Promise<void> {
    const { catalogue, elements, hydrate } = this.#graph;
    await catalogue.keys.load();
    await save(
      key,
      (row) => hydrate.key(row),
      () => elements.placeKey(key),
    );
  }

  async record(record: VisitIF): Promise<unknown> {
    const { catalogue, listing, hydrate } = this.#graph;
    await catalogue.leavingReasons.load();
    const result = await hydrate.record(record).save();
    // The record is a single link of its visit, not a row in a list, so its values are copied
    // instead of placed. The visit is looked up by the record's own id.
    mirror(record, listing.getVisit(record.get('id'))?.get('visitIF'), (row) => hydrate.record(row));
    return result;
  }

  /** All or nothing: half a statement would charge the tenant twice, or not at all. */
  async statement(
    { meters = [], account = [] }: DeviceLines,
    replaced: readonly StatementLine[] = [],
  ): Promise<void> {
    const { services, elements } = this.#graph;
    const lines = [...meters, ...account];
    await services.db.transaction(async (within) => {
      // A line that can't be deleted throws inside the transaction, before any new line is
      // written.
      for (const line of replaced) if (!(await line.delete({ within }, true))) throw notReplaced();
      for (const line of lines) await line.save({ within }, true);
    });
    // Screens are told only after the transaction: if it fails, these lines are not reached and
    // the old statement stays in view.
    for (const line of replaced) line._notifyDelete();
    for (const line of lines) line.refresh();
    for (const line of meters) mirror<Listed>(line, elements.placeStatement('visitMeterStatements', line));
    for (const line of account) mirror<Listed>(line, elements.placeStatement('visitTenantStatements', line));
  }

  /** A line whose component or trade the catalogue has lost is passed over: nothing could show it. */
  async roomModel(model: RoomModel, given: VisitRoom): Promise<void> {
    const { services, elements } = this.#graph;
    // The room comes first since trades and components need its id. There is no transaction around
    // the whole: a save that fails ends the loop, and the earlier ones stay.
    await this.room(given);
    // The given room may date from before a clear; the trades to compare with are those of the
    // graph's own.
    const room = elements.get(LEVELS.visitRoom, given.get('id')) ?? given;
    const { idGeneralState, commissioningDate, decommissioningDate } = room.toArray();
    const start = { visitRoom: room, finished: 0, idGeneralState };
    const added = new Set<BuildingTrade>();
    for (const line of model.get('roomModelComponents') ?? []) {
      const buildingTrade = line.get('component.buildingTrade')?.main;
      if (!buildingTrade) {
        console.warn(`Line ${line.get('id')} of a room model has no known component or building trade`);
        continue;
      }
      // A tap and a sink share one main trade: the tap brings it, and the sink finds it. The trade
      // is saved before its component, which would otherwise have no main trade to go under.
      if (!added.has(buildingTrade) && !shows(room, buildingTrade)) {
        await this.trade(
          services['visitRoomBuildingTrade-store'].create().fromArray({ ...start, buildingTrade }),
        );
        added.add(buildingTrade);
      }
      const { idComponent, idLocalization, quantity } = line.toArray();
      const facts = { idComponent, idLocalization, quantity, commissioningDate, decommissioningDate };
      await this.component(services['visitRoomComponent-store'].create().fromArray({ ...start, ...facts }));
    }
  }

  /** An element can be deleted while something is being written on it, which would then be seen nowhere. */
  async #requireHolder(row: Listed, levels: readonly Level[]): Promise<void> {
    const level = levels.find(({ id }) => row.get(id));
    // A stored row may be saved without the check, and so may one that names no holder.
    if (row.hasIdentity() || !level) return;
    const id = row.get(level.id) as Id;
    // Asks the store, because the graph's objects can't tell whether the row still exists.
    const stored = await this.#graph.services[`${level.link}-store` as const].find([id]);
    if (!stored.get(id)) throw new StaleEntityError('ROW_MISSING');
  }

  async #saveWork(work: VisitWork): Promise<void> {
    const { elements, hydrate } = this.#graph;
    await this.#moveToMainTrade(work);
    await save(
      work,
      (row) => hydrate.work(row),
      () => elements.placeWork(work, byId),
    );
  }

  #moveToMainTrade(detail: VisitWork | VisitComment): Promise<void> {
    // Taken from the present trade, since the main trade that is handed back has yet to be linked
    // to a room.
    const room = (detail as VisitComment).get('visitRoomBuildingTrade.visitRoom');
    return this.#grouping.replaceVisitRoomBuildingTradeDetail(detail, (main) =>
      this.trade(main.attach('visitRoom', room)),
    );
  }
}

function notReplaced(): PlainError {
  return new PlainError('NOT_DELETED', 'L’ancien décompte n’a pas pu être remplacé.');
}

/** Gives the object that stands for the row in the graph. */
async function save<E extends Listed>(
  row: E,
  hydrate: (row: E) => E,
  place: () => E | undefined,
): Promise<E | undefined> {
  // A write that fails throws here, so nothing is placed. Placing also needs the id that a new row
  // gets from the write.
  await hydrate(row).save();
  const shown = place();
  mirror(row, shown, hydrate);
  return shown;
}

/**
 * Compares each trade's own kind, so a room that lists only the taps still counts as lacking
 * plumbing.
 */
function shows(room: VisitRoom, kind: BuildingTrade): boolean {
  return listOf(room, 'visitRoomBuildingTrades')
    .valueOf()
    .some((trade) => isEqual(trade.get('idBuildingTrade'), kind));
}
