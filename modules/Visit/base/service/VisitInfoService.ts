import { registerCache } from 'orvane/base/caches';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { Id } from 'orvane/db/Index';
import type GeneralState from 'core/entity/GeneralState';
import type Localization from 'core/entity/Localization';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type Estate from 'estate/model/entity/Estate';
import type Room from 'estate/model/entity/Room';
import type RoomModel from 'estate/model/entity/RoomModel';
import type Key from 'invOfFix/model/entity/Key';
import type LeavingReason from 'invOfFix/model/entity/LeavingReason';
import type VisitMeterStatement from 'statement/db/entity/VisitMeterStatement';
import type VisitTenantStatement from 'statement/db/entity/VisitTenantStatement';
import type Visit from 'visit/base/entity/Visit';
import type { ElementAt } from 'visit/base/graph/Elements';
import Graph from 'visit/base/graph/Graph';
import type { Listed } from 'visit/base/graph/lists';
import { mirror } from 'visit/base/graph/mirror';
import type { Needs } from 'visit/base/graph/needs';
import Saves, { type DeviceLines, type StatementLine } from 'visit/base/graph/Saves';
import { filter, mainTradesOf, type Exclusion, type Keywords } from 'visit/base/graph/search';
import { LEVELS, type ChildLevel, type VisitChildElement } from 'visit/estate/elements';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import VisitWork from 'visit/work/entity/VisitWork';
import type Article from 'work/model/entity/Article';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import { isSameTariff } from 'work/reportSchedule';

type Maybe<T> = T | null | undefined;

/**
 * The inspector's visits as one graph of entities that all screens share. A screen takes its visit from here, asks for
 * the parts that it shows, changes the entities and saves them here, which puts them in their lists.
 */
export default class VisitInfoService {
  readonly #services: Needs;
  #graph: Graph;

  constructor(services: Needs) {
    this.#services = services;
    this.#graph = new Graph(services);
    registerCache(this, (service) => service.clearCache());
  }

  /** Entities that screens still hold stay as they are, and can still be saved. */
  clearCache(): void {
    this.#graph = new Graph(this.#services);
    this.clearMetersCache();
    this.#services['app/technical-tree'].clearCache();
  }

  /** For a screen that ends: what it has changed in a visit from before a clear, the present graph may not know. */
  release(visit: Visit): void {
    if (Graph.of(visit) !== this.#graph) this.clearCache();
  }

  /** Keys and meters are read again, into new lists, when they are next asked for. */
  clearMetersCache(): void {
    this.#graph.forgetMeters();
    this.#services['visit/if/meter-catalogue'].clear();
    this.#services['commentModel-service'].clearCache();
  }

  // Visits and their parts

  async listCoworkerVisits(coworker: Id | { get(name: 'id'): Id }): Promise<readonly Visit[]> {
    const id = typeof coworker === 'object' ? coworker?.get('id') : coworker;
    if (!id) return [];
    if (String(this.#graph.idCoworker ?? id) !== String(id)) this.clearCache();
    return this.#graph.listVisits(id);
  }

  async retrieveVisit(idVisit: Id): Promise<Visit | undefined> {
    return (await this.#listed()).listing.getVisit(idVisit);
  }

  /** A visit that is cancelled, taken up again or begun changes from which visits others take over. */
  async followVisitStatus(visit: Visit): Promise<void> {
    const graph = Graph.of(visit);
    if (graph)
      await this.#services['visit/write-queue'].run(() => graph.listing.linkNeighbours(graph.idCoworker));
  }

  /** The rooms without what they hold, and the observations on the home as a whole. */
  getVisitDetails<V extends Maybe<Visit>>(visit: V): Promise<V> {
    return this.#load(visit, 'details');
  }

  /** The rooms with all that they hold. Unless the visit is closed, its works are saved at today's prices. */
  getVisitContent<V extends Maybe<Visit>>(visit: V): Promise<V> {
    return this.#load(visit, 'all');
  }

  getVisitKeys<V extends Maybe<Visit>>(visit: V): Promise<V> {
    return this.#load(visit, 'keys');
  }

  getVisitMeters<V extends Maybe<Visit>>(visit: V): Promise<V> {
    return this.#load(visit, 'meters');
  }

  /** The content, the meters, the keys and the lines of the statement. */
  getVisitFinalStatement<V extends Maybe<Visit>>(visit: V): Promise<V> {
    return this.#load(visit, 'statement');
  }

  retrieveVisitRoom(id: Id): Promise<VisitRoom | undefined> {
    return this.#retrieve(LEVELS.visitRoom, id);
  }

  retrieveVisitRoomBuildingTrade(id: Id): Promise<VisitRoomBuildingTrade | undefined> {
    return this.#retrieve(LEVELS.visitRoomBuildingTrade, id);
  }

  retrieveVisitRoomComponent(id: Id): Promise<VisitRoomComponent | undefined> {
    return this.#retrieve(LEVELS.visitRoomComponent, id);
  }

  // What screens pick from. A list that is not read-only is the caller's own.

  listLeavingReasons(): Promise<readonly LeavingReason[]> {
    return this.#graph.catalogue.leavingReasons.load();
  }

  /** Also those that are no longer offered. */
  async listGeneralStates(): Promise<GeneralState[]> {
    return [...(await this.#graph.catalogue.generalStates.load())];
  }

  getGeneralState(id: Id): Promise<GeneralState | undefined> {
    return this.#graph.catalogue.generalStates.find(id);
  }

  async listLocalizations(): Promise<Localization[]> {
    return [...(await this.#graph.catalogue.localizations.load())];
  }

  getLocalization(id: Id): Promise<Localization | undefined> {
    return this.#graph.catalogue.localizations.find(id);
  }

  async listRooms(keywords?: Keywords, exclude?: Exclusion<Room>): Promise<Room[]> {
    return filter(await this.#graph.catalogue.rooms.load(), keywords, exclude);
  }

  async listRoomModels(keywords?: Keywords, exclude?: Exclusion<RoomModel>): Promise<RoomModel[]> {
    return filter(await this.#graph.catalogue.roomModels.load(), keywords, exclude);
  }

  async listBuildingTrades(
    keywords?: Keywords,
    exclude?: Exclusion<BuildingTrade>,
  ): Promise<BuildingTrade[]> {
    return filter(await this.#graph.catalogue.trades.load(), keywords, exclude);
  }

  async listKeys(keywords?: Keywords, exclude?: Exclusion<Key>): Promise<Key[]> {
    return filter(await this.#graph.catalogue.keys.load(), keywords, exclude);
  }

  async listComponents(
    company: Maybe<Estate>,
    keywords?: Keywords,
    exclude?: Exclusion<Component>,
  ): Promise<Component[]> {
    return filter(await this.#graph.catalogue.componentsOf(company), keywords, exclude);
  }

  async listBuildingTradeWithComponents(
    company: Maybe<Estate>,
    keywords?: Keywords,
    exclude?: Exclusion<Component>,
  ): Promise<BuildingTrade[]> {
    return mainTradesOf(await this.listComponents(company, keywords, exclude));
  }

  // Prices

  getIFPriceSchedule(company: Maybe<Estate>): Promise<PriceSchedule | undefined> {
    return this.#graph.eligibility.reportScheduleOf(company);
  }

  listElligiblePriceSchedules(element: VisitChildElement): Promise<PriceSchedule[]> {
    return this.#graph.eligibility.schedulesFor(element);
  }

  async listElligibleArticles(
    element: VisitChildElement,
    keywords?: Keywords,
    exclude?: Exclusion<Article>,
  ): Promise<Article[]> {
    return filter(await this.#graph.eligibility.articlesFor(element), keywords, exclude);
  }

  async listBuildingTradeWithArticles(
    element: VisitChildElement,
    keywords?: Keywords,
    exclude?: Exclusion<Article>,
  ): Promise<BuildingTrade[]> {
    return mainTradesOf(await this.listElligibleArticles(element, keywords, exclude));
  }

  /** Schedule by schedule, whatever their dates. */
  async listElligiblePriceScheduleLines(
    element: VisitChildElement,
    article: Article,
  ): Promise<PriceScheduleLine[][]> {
    const { eligibility, prices } = this.#graph;
    const schedules = await eligibility.schedulesFor(element);
    const lines = await Promise.all(schedules.map((schedule) => prices.linesOf(schedule, article)));
    return lines.filter(({ length }) => length);
  }

  /**
   * The first line that is valid on the day of the visit, in the schedule or in one that counts as one with it, the later
   * before the earlier; when none is, the first of all.
   */
  async getVisitPriceScheduleLine(
    visit: Visit,
    schedule: Maybe<PriceSchedule>,
    article: Article,
  ): Promise<PriceScheduleLine | undefined> {
    const { prices } = this.#graph;
    const schedules = (await prices.schedules.load()).filter((each) => isSameTariff(each, schedule));
    const lines = await Promise.all(schedules.toReversed().map((each) => prices.linesOf(each, article)));
    return lines.flat().find((line) => line.isValidOn(visit.get('visitDate'))) ?? lines.flat()[0];
  }

  /** The line that would price a new work of the same kind in this visit. Nothing when none does. */
  async findPresentLine(work: VisitWork, idVisit: Id): Promise<PriceScheduleLine | undefined> {
    const visit = await this.retrieveVisit(idVisit);
    const { eligibility, prices } = this.#graph;
    const id = work.get('idPriceScheduleLine');
    await prices.lines.load([id]);
    const line = prices.lines.get(id);
    const article = line?.get('article');
    if (!visit || !article) return undefined;
    const schedule = await eligibility.successorOf(line?.get('priceSchedule'), work, visit);
    const present = await this.getVisitPriceScheduleLine(visit, schedule, article);
    return present?.isLive && present.isValidOn(visit.get('visitDate')) ? present : undefined;
  }

  async getPriceScheduleLine(
    schedule: PriceSchedule,
    article: Article,
  ): Promise<PriceScheduleLine[] | undefined> {
    const lines = await this.#graph.prices.linesOf(schedule, article);
    return lines.length ? lines : undefined;
  }

  // Saves

  saveVisitRoom(room: VisitRoom): Promise<void> {
    return this.#write((saves) => saves.room(room));
  }

  /** Sub-trades that are folded under it take its states. */
  saveVisitRoomBuildingTrade(trade: VisitRoomBuildingTrade): Promise<void> {
    return this.#write((saves) => saves.trade(trade));
  }

  saveVisitRoomComponent(component: VisitRoomComponent): Promise<void> {
    return this.#write((saves) => saves.component(component));
  }

  /** An element that is of no kind is not saved. */
  async saveVisitChildElement(element: VisitChildElement): Promise<void> {
    if (element instanceof VisitRoom) {
      if (element.get('idRoom')) await this.saveVisitRoom(element);
    } else if (element instanceof VisitRoomBuildingTrade) {
      if (element.get('idBuildingTrade')) await this.saveVisitRoomBuildingTrade(element);
    } else if (element.get('idComponent')) await this.saveVisitRoomComponent(element);
  }

  /** On a sub-trade, it goes to the main trade, which is added to the room if need be. */
  saveVisitWork(work: VisitWork): Promise<void> {
    return this.#write((saves) => saves.work(work));
  }

  // For a row that has been saved through a copy, as printing does: the graph's own object takes its values.

  /** A visit from before a clear is followed in its own graph. */
  followVisitWork(saved: VisitWork, visit?: Maybe<Visit>): void {
    const { elements, hydrate } = (visit && Graph.of(visit)) ?? this.#graph;
    mirror(saved, elements.findWork(saved), (shown) => hydrate.work(shown));
  }

  followVisitIF(saved: VisitIF): void {
    const { listing, hydrate } = this.#graph;
    mirror(saved, listing.getVisit(saved.get('id'))?.get('visitIF'), (shown) => hydrate.record(shown));
  }

  /** As a work. Its photo is saved apart. */
  saveVisitComment(comment: VisitComment): Promise<void> {
    return this.#write((saves) => saves.comment(comment));
  }

  saveVisitKey(key: VisitKey): Promise<void> {
    return this.#write((saves) => saves.key(key));
  }

  saveVisitIF(record: VisitIF): Promise<unknown> {
    return this.#write((saves) => saves.record(record));
  }

  saveVisitMeterStatement(line: VisitMeterStatement): Promise<void> {
    return this.#write((saves) => saves.statement({ meters: [line] }));
  }

  saveVisitTenantStatement(line: VisitTenantStatement): Promise<void> {
    return this.#write((saves) => saves.statement({ account: [line] }));
  }

  /** The device's lines of a visit, in the place of those that it has made before. */
  replaceStatement(lines: DeviceLines, replaced: readonly StatementLine[]): Promise<void> {
    return this.#write((saves) => saves.statement(lines, replaced));
  }

  /** Saves the room, and adds the model's components with the trades that they need. What a failure finds saved stays. */
  applyRoomModel(model: RoomModel, room: VisitRoom): Promise<void> {
    return this.#write((saves) => saves.roomModel(model, room));
  }

  /**
   * After a save that has failed: the entity takes the values of its row again, with their links, and is drawn anew.
   * One that has never been saved is in no list, and is left as it is.
   */
  restore(entity: Listed): Promise<void> {
    return this.#write(async () => {
      if (!entity.hasIdentity()) return;
      await entity.reload();
      this.#graph.hydrate.any(entity);
      entity.refresh();
    });
  }

  // The links that a save would set, from what is loaded. True for an entity that has never been saved.

  hydrateVisitRoom(room: VisitRoom): boolean {
    return isNew(this.#graph.hydrate.room(room));
  }

  hydrateVisitRoomMeter(measure: VisitRoomMeter): boolean {
    return isNew(this.#graph.hydrate.roomMeter(measure));
  }

  hydrateVisitRoomBuildingTrade(trade: VisitRoomBuildingTrade): boolean {
    return isNew(this.#graph.hydrate.trade(trade));
  }

  hydrateVisitRoomComponent(component: VisitRoomComponent): boolean {
    return isNew(this.#graph.hydrate.component(component));
  }

  hydrateVisitWork(work: VisitWork): boolean {
    return isNew(this.#graph.hydrate.work(work));
  }

  hydrateVisitComment(comment: VisitComment): boolean {
    return isNew(this.#graph.hydrate.comment(comment));
  }

  hydrateVisitKey(key: VisitKey): boolean {
    return isNew(this.#graph.hydrate.key(key));
  }

  hydrateVisitMeter(reading: VisitMeter): boolean {
    return isNew(this.#graph.hydrate.reading(reading));
  }

  hydrateVisitIF(record: VisitIF): void {
    this.#graph.hydrate.record(record);
  }

  /** After a reload or a clear, any screen may be the first to need the visits. */
  async #listed(): Promise<Graph> {
    const [graph, session] = [this.#graph, this.#services['auth-session']];
    if (!graph.idCoworker) session.load();
    await this.listCoworkerVisits(graph.idCoworker ?? session.get('id'));
    return graph;
  }

  /** A visit from before a clear is completed in its own graph: its screen has no other. */
  async #load<V extends Maybe<Visit>>(
    visit: V,
    part: 'details' | 'all' | 'keys' | 'meters' | 'statement',
  ): Promise<V> {
    if (visit) await (Graph.of(visit) ?? this.#graph).content[part](visit.get('id'));
    return visit;
  }

  async #retrieve<L extends ChildLevel>(level: L, id: Id): Promise<ElementAt[L['link']] | undefined> {
    const { elements, listing } = await this.#listed();
    if (id && !elements.get(level, id)) {
      const row: Maybe<AbstractEntity> = (
        await this.#services[`${level.link}-store` as const].find([id])
      ).get(id);
      const idRoom = level === LEVELS.visitRoom ? id : (row?.get('idVisitRoom') as Id);
      const room = (await this.#services['visitRoom-store'].find([idRoom])).get(idRoom);
      await this.getVisitContent(listing.getVisitEstate(room?.get('idVisitEstate'))?.get('visit'));
    }
    return elements.get(level, id);
  }

  /** Each save finds in place what those before it have added. */
  #write<T>(save: (saves: Saves) => Promise<T>): Promise<T> {
    const saves = new Saves(this.#graph);
    return this.#services['visit/write-queue'].run(() => save(saves));
  }
}

function isNew(entity: AbstractEntity): boolean {
  return !entity.get('id');
}
