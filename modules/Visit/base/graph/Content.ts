import Cache from 'orvane/base/Cache';
import { among } from 'orvane/db/condition';
import Index from 'orvane/db/Index';
import List from 'observer/List';
import type Visit from 'visit/base/entity/Visit';
import { CHILD_LEVELS, LEVELS } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitWork from 'visit/work/entity/VisitWork';
import type Graph from './Graph';
import { listOf } from './lists';
import { byId } from './orders';

type Part = Cache<number, unknown>;

/**
 * Loads what is recorded in a visit, each part once. A part reads all that it needs before it places anything, and
 * then places in one go: a failure leaves nothing behind, and the next call begins again.
 */
export default class Content {
  readonly #graph: Graph;
  readonly #rooms = this.#part((home) => this.#loadRooms(home));
  readonly #homeComments = this.#part((home) => this.#loadHomeComments(home));
  readonly #inside = this.#part((home, visit) => this.#loadInside(home, visit));
  readonly #storedStandIns = this.#part((home) => this.#storeStandIns(home));
  /**
   * Keys that came with the listing aren't read again.
   */
  readonly #keys = this.#part(async (home) => this.#listedKeys.has(home) || this.#loadKeys([home]));
  readonly #meters = this.#part((home) => this.#loadMeters(home));
  /**
   * Not a `#part`, as the lines go to the visit's `visitIF` and not to its home.
   */
  readonly #statement = new Cache(async (idVisit: number) => this.#loadStatement(idVisit).then(() => true));
  /** The homes whose keys have come with the listing. */
  #listedKeys = new Set<VisitEstate>();

  constructor(graph: Graph) {
    this.#graph = graph;
  }

  async details(id: number | null): Promise<void> {
    await Promise.all([this.#homeComments.get(id), this.#rooms.get(id)]);
  }

  async all(id: number | null): Promise<void> {
    await this.#inside.get(id);
    // Asked at each call and not within the cached load, so a visit that was closed when it loaded
    // gets these rows once it is open again.
    if (!this.#graph.listing.getVisit(id)?.isClosed) await this.#storedStandIns.get(id);
  }

  async keys(id: number | null): Promise<void> {
    await this.#keys.get(id);
  }

  async meters(id: number | null): Promise<void> {
    await this.#meters.get(id);
  }

  async statement(id: number | null): Promise<void> {
    await this.all(id);
    await this.#statement.get(id);
  }

  /** In one question. Visits can be listed without their keys: whoever needs those asks again, and hears of a failure. */
  async keysOfAll(visits: readonly Visit[]): Promise<void> {
    const homes = visits.flatMap((visit) => visit.get('visitEstate') ?? []);
    try {
      if (homes.length) await this.#loadKeys(homes);
      // Set only after the reading has succeeded. After a failure a new home is missing here, so
      // `keys` reads for it.
      this.#listedKeys = new Set(homes);
    } catch (error) {
      console.error('The keys of the visits could not be read', error);
    }
  }

  /** Their screens write rows of their own. */
  forgetKeysAndMeters(): void {
    // The set goes together with the cache: a home left in it would count as read, and its keys
    // would stay the old ones.
    this.#listedKeys.clear();
    this.#keys.clear();
    this.#meters.clear();
  }

  /** A visit without home has nothing to load. */
  #part(load: (home: VisitEstate, visit: Visit) => Promise<unknown>): Part {
    return new Cache(async (idVisit: number) => {
      const visit = this.#graph.listing.getVisit(idVisit);
      const home = visit?.get('visitEstate');
      if (visit && home) await load(home, visit);
      return visit;
    });
  }

  async #loadRooms(home: VisitEstate): Promise<void> {
    const { services, catalogue, elements, hydrate } = this.#graph;
    const [rooms] = await Promise.all([
      services['visitRoom-store'].orderedListVisitRoomByIdVisitEstate(home.get('id')),
      catalogue.generalStates.load(),
      catalogue.rooms.load(),
    ]);
    listOf(home, 'visitRooms');
    for (const room of rooms) elements.placeRoom(hydrate.room(room));
  }

  async #loadHomeComments(home: VisitEstate): Promise<void> {
    const { services, elements, hydrate } = this.#graph;
    const comments = await this.#withPhotos(
      services['visitComment-store'].list({ idVisitEstate: home.get('id') }),
    );
    listOf(home, 'visitComments');
    for (const comment of comments)
      elements.placeComment(hydrate.comment(comment), 'last', [LEVELS.visitEstate]);
  }

  async #loadInside(home: VisitEstate, visit: Visit): Promise<void> {
    const { services, catalogue, elements, hydrate } = this.#graph;
    const id = home.get('id');
    // Only the first five results are taken, by position. The rooms are awaited here because
    // trades and components are placed into them.
    const [works, comments, measures, trades, components] = await Promise.all([
      this.#readWorks(home),
      this.#withPhotos(services['visitComment-store'].listByIdVisitEstate(id)),
      services['visitRoomMeter-store'].listByIdVisitEstate(id),
      services['visitRoomBuildingTrade-store'].listByIdVisitEstate(id),
      services['visitRoomComponent-store'].listByIdVisitEstate(id),
      this.#rooms.get(visit.get('id')),
      catalogue.localizations.load(),
      catalogue.units.load(),
      catalogue.components.load(),
    ]);
    const grouping = services['visit/visit-room-building-trade-group-service'];
    for (const measure of measures) elements.placeRoomMeter(hydrate.roomMeter(measure));
    for (const component of components) hydrate.component(component);
    trades.push(...grouping.standInsFor(trades, components));
    const placed = trades.flatMap((trade) => elements.placeTrade(hydrate.trade(trade)) ?? []);
    // Sub-trades are folded before the components are placed, so that a component can land on the
    // trade that is shown.
    for (const room of listOf(home, 'visitRooms'))
      grouping.regroupVisitRoomBuildingTrades(listOf(room, 'visitRoomBuildingTrades'));
    for (const component of components) elements.placeComponent(component);
    for (const trade of placed) grouping.regroupVisitRoomComponents(listOf(trade, 'visitRoomComponents'));
    for (const work of works) elements.placeWork(hydrate.work(work), 'last');
    for (const comment of comments) {
      // Relies on the trades having been placed and folded above, as `#isFoldedAway` looks at
      // their parents.
      if (!this.#isFoldedAway(comment)) elements.placeComment(hydrate.comment(comment), 'last', CHILD_LEVELS);
    }
    // Awaited, so a caller sees today's prices at once; a closed visit keeps its stored amounts.
    if (!visit.isClosed)
      await services['visit/write-queue'].run(() => this.#graph.upkeep.works(works, visit));
  }

  /** In an open visit something may hang on them, so they get their rows. */
  async #storeStandIns(home: VisitEstate): Promise<void> {
    const { services, elements } = this.#graph;
    // Copied into an array, as `placeTrade` in the loop may change the lists.
    const trades = [...listOf(home, 'visitRooms')].flatMap((room) => [
      ...listOf(room, 'visitRoomBuildingTrades'),
    ]);
    for (const trade of trades) {
      // A trade with an id has its row already, and one without a building trade isn't stored.
      if (trade.get('id') || !trade.get('idBuildingTrade')) continue;
      await services['visit/write-queue'].run(() => trade.save());
      // Placed again, now that saving has given it the id under which it is looked up.
      elements.placeTrade(trade);
    }
  }

  /** As on paper: a sub-trade's observations appear only where it stands in for its main trade. */
  #isFoldedAway(comment: VisitComment): boolean {
    // An observation on the room itself has no trade to be folded with.
    if (comment.get('idVisitRoom')) return false;
    const trade = this.#graph.elements.holderOf(comment, LEVELS.visitRoomBuildingTrade);
    return Boolean(trade?.get('visitRoomBuildingTradeParent'));
  }

  async #withPhotos(reading: Promise<VisitComment[]>): Promise<VisitComment[]> {
    const comments = await reading;
    await this.#graph.services['visit-file-service'].linkPhotos(comments);
    for (const comment of comments) comment.get('photo')?.set('visitComment', comment);
    return comments;
  }

  /** What is still being saved comes first. */
  #readWorks(home: VisitEstate): Promise<VisitWork[]> {
    const { services, prices } = this.#graph;
    return services['visit/write-queue'].run(async () => {
      const works = await services['visitWork-store'].listByIdVisitEstate(home.get('id'));
      // Which lines are needed is known only from the works, so the two readings can't run side by
      // side.
      await prices.lines.load(works.map((work) => work.get('idPriceScheduleLine')));
      return works;
    });
  }

  async #loadKeys(homes: readonly VisitEstate[]): Promise<void> {
    const { services, catalogue, hydrate } = this.#graph;
    const [keys] = await Promise.all([
      services['visitKey-store'].list({ idVisitEstate: among(homes.map((home) => home.get('id'))) }),
      catalogue.keys.load(),
    ]);
    // One reading serves many homes, so the keys are split by home here. A home without keys gets
    // an empty list, and the new list replaces the old one, so a second load doubles nothing.
    const keysOf = new Index<VisitKey>(keys.map((key) => hydrate.key(key)).sort(byId), 'idVisitEstate');
    for (const home of homes) home.set('visitKeys', new List(keysOf.all(home.get('id'))));
  }

  async #loadMeters(home: VisitEstate): Promise<void> {
    const { services, meters, hydrate } = this.#graph;
    const [readings] = await Promise.all([
      services['visitMeter-store'].listByIdVisitEstate(home.get('id')),
      meters.types.load(),
    ]);
    // The devices wait for the readings, which say which ones are needed.
    await meters.devices.load(readings.map((reading) => reading.get('idMeter')));
    home.set('visitMeters', new List(readings.map((reading) => hydrate.reading(reading, meters)).sort(byId)));
  }

  async #loadStatement(idVisit: number): Promise<void> {
    const { services, listing, elements } = this.#graph;
    // Keys and meters go through their caches, so what is already loaded isn't read again.
    const [charges, consumptions, account] = await Promise.all([
      services['statement/visitFinalStatement-store'].listByIdVisitIF(idVisit),
      services['statement/visitMeterStatement-store'].listByIdVisitIF(idVisit),
      services['statement/visitTenantStatement-store'].listByIdVisitIF(idVisit),
      this.meters(idVisit),
      this.keys(idVisit),
    ]);
    const record = listing.getVisit(idVisit)?.get('visitIF');
    // Without a record there is nowhere to put the lines.
    if (!record) return;
    for (const [list, lines] of [
      ['visitFinalStatements', charges],
      ['visitMeterStatements', consumptions],
      ['visitTenantStatements', account],
    ] as const) {
      listOf(record, list);
      for (const line of lines) elements.placeStatement(list, line);
    }
  }
}
