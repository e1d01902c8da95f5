import type Index from 'orvane/db/Index';
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import { WHOLE_SHARE } from 'dilapidation/const/wear';
import { withdrawnTrade } from 'estate/model/withdrawn';
import type Visit from 'visit/base/entity/Visit';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import { tenantAmountOf, totalAmountOf } from 'work/amounts';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import type PanelWorks from './PanelWorks';

type Needs = Pick<
  Services,
  | 'db'
  | 'article-store'
  | 'buildingTrade-store'
  | 'vat-store'
  | 'measurementUnit-store'
  | 'priceSchedule-store'
  | 'dilapidation/service/DilapidationService'
  | 'priceScheduleLine-store'
  | 'visit-store'
  | 'visitWork-store'
  | 'visitRoom-store'
  | 'visitRoomBuildingTrade-store'
  | 'visitRoomComponent-store'
  | 'component-store'
  | 'visit-info-service'
  | 'visit/discount-keeper'
  | 'visit/write-queue'
  | 'workLocation-service'
  | 'system/service-manager'
>;

/** Keeps the amounts of works in step with today's prices and wear, and completes works for printing. */
export default class WorkService {
  readonly VISIT_WORK_TYPE = VISIT_WORK_TYPE;
  readonly sortArticlesByBuildingTrade = this.#later('sortArticlesByBuildingTrade');
  readonly getPriceScheduleLinesByArticle = this.#later('getPriceScheduleLinesByArticle');
  readonly listPriceScheduleLinesByArticle = this.#later('listPriceScheduleLinesByArticle');
  readonly getVisitWorkByIdArray = this.#later('getVisitWorkByIdArray');
  readonly listVisitWork = this.#later('listVisitWork');
  readonly listVisitWorkByVisitEstate = this.#later('listVisitWorkByVisitEstate');
  readonly createVisitWork = this.#later('createVisitWork');
  readonly updateVisitWork = this.#later('updateVisitWork');
  readonly #services: Needs;

  constructor(services: Needs) {
    this.#services = services;
  }

  get INFO(): Services['visit-info-service']['INFO'] {
    return this.#services['visit-info-service'].INFO;
  }

  /**
   * Links the line, and saves the work when it has to cost something else by today's price and wear. One whose share the
   * inspector has decided costs what that gives of its own price. Those of a closed visit, or without a live price, stay
   * as they are. For `shareBefore`, see `#shareOf`.
   */
  async refreshVisitWorkAmounts(
    work: VisitWork,
    line: PriceScheduleLine | null | undefined,
    visit?: Visit | null,
    shareBefore?: number,
  ): Promise<void> {
    if (!line) return;
    const { stored, isDecided } = work.set('priceScheduleLine', line);
    if (visit?.isClosed || !line.isLive) return;
    const { tenantPart: share, totalAmount, tenantAmount, quantity } = work.toArray();
    const tenantPart = isDecided ? share : await this.#shareOf(work, visit, shareBefore);
    const total = isDecided ? Number(totalAmount) : totalAmountOf(line, quantity);
    const due = tenantAmountOf(total, tenantPart);
    if (tenantPart === share && total === Number(totalAmount) && due === Number(tenantAmount)) return;
    work.set('tenantPart', tenantPart);
    work.stored = { ...work.pricing, totalAmount: total, tenantAmount: due };
    try {
      await work.save();
    } catch (error) {
      work.set('tenantPart', share).stored = stored;
      throw error;
    }
  }

  /** The tenant's repairs as they are printed. */
  getTenantWorkListInfo(visit: Visit | null | undefined): Promise<VisitWork[]> {
    return this.refreshTenantWorks(visit);
  }

  /**
   * The repairs that the tenant is charged, on paper and in the statement alike, each with its line and its room, and
   * with wear taken off. The given visit's discount follows. Those of a closed visit stay what they were.
   */
  refreshTenantWorks(visit: Visit | null | undefined): Promise<VisitWork[]> {
    return this.#refreshWorks(visit, (id) => this.#services['visitWork-store'].listTenantWorks(id));
  }

  /** For a visit that has been taken up again, or has taken over from another: its works orders too. */
  async bringUpToDate(visit: Visit): Promise<void> {
    await this.#refreshWorks(visit, (id) => this.#services['visitWork-store'].listByIdVisit(id));
  }

  /** Links each work to its room and to its line, with all that the line names. Nothing is refreshed, nothing saved. */
  async completeForPrinting(works: readonly VisitWork[]): Promise<void> {
    const [lines, rooms] = await Promise.all([this.#linesOf(works), this.#locate(works)]);
    for (const [rank, work] of works.entries()) {
      work.attach('priceScheduleLine', lines.get(work.get('idPriceScheduleLine')));
      work.attach('visitRoom', rooms[rank]);
    }
  }

  /** Links a line's article with its trade, its rate, its unit and its schedule, as far as they are known. */
  async getPriceScheduleLineInfo(line: PriceScheduleLine): Promise<PriceScheduleLine> {
    await this.#completeLines([line]);
    return line;
  }

  /** No screen asks for these operations: their code comes with the first call. */
  #later<K extends keyof PanelWorks>(name: K): PanelWorks[K] {
    const call = async (...args: unknown[]) => {
      const { default: PanelWorks } = await import('./PanelWorks');
      const works = new PanelWorks(this.#services, this);
      return (works[name] as (...args: unknown[]) => unknown)(...args);
    };
    return call as PanelWorks[K];
  }

  /** Works on copies. The screens' graph, which needs this service in turn, hears of what is saved. */
  #refreshWorks(
    visit: Visit | null | undefined,
    list: (idVisit: number) => Promise<VisitWork[]>,
  ): Promise<VisitWork[]> {
    const id = required(visit?.get('id') || null, 'Visite');
    return this.#services['visit/write-queue'].run(async () => {
      const [works, stored, graph] = await Promise.all([
        list(id),
        this.#readVisit(id),
        this.#services['system/service-manager'].get('visit/visit-info-service'),
      ]);
      const [lines, rooms] = await Promise.all([this.#linesOf(works), this.#locate(works)]);
      const lineOf = (work: VisitWork) => lines.get(work.get('idPriceScheduleLine'));
      const record = visit?.get('visitIF') ?? stored?.get('visitIF');
      const refresh = async () => {
        for (const work of works) {
          const before = work.stored;
          await this.refreshVisitWorkAmounts(work, lineOf(work), stored);
          if (work.stored !== before) graph.followVisitWork(work, visit);
        }
      };
      const discount = record?.get('commercialDiscount');
      try {
        await this.#services['visit/discount-keeper'].keep(record, refresh);
      } finally {
        if (record && record.get('commercialDiscount') !== discount) graph.followVisitIF(record);
      }
      for (const [rank, work] of works.entries()) {
        // Only now: the link gives the work the id of its room, which its row must not get.
        work.attach('priceScheduleLine', lineOf(work)).attach('visitRoom', rooms[rank]);
      }
      return works;
    });
  }

  /** Wear only ever lowers a share. One that it had given as `before`, by a date that has been corrected, rises with it too. */
  async #shareOf(work: VisitWork, visit?: Visit | null, before?: number): Promise<number | null> {
    const [component, share] = [work.get('visitRoomComponent'), work.get('tenantPart')];
    const wear = this.#services['dilapidation/service/DilapidationService'];
    if (share === null || work.get('type') === VISIT_WORK_TYPE.WORK) return share;
    const left = component ? await wear.getTenantPart(component, visit) : WHOLE_SHARE;
    return share === before ? left : Math.min(left, share);
  }

  /** With its tenancy, by which wear counts. */
  async #readVisit(id: number): Promise<Visit | null> {
    const visit = await this.#services['visit-store'].get({ id });
    const loader = this.#services['visit-info-service'];
    return visit && loader.getVisitInfo(visit, this.INFO.VISIT_ESTATE | this.INFO.LEASE);
  }

  async #linesOf(works: readonly VisitWork[]): Promise<Index<PriceScheduleLine>> {
    const ids = works.map((work) => work.get('idPriceScheduleLine'));
    const lines = await this.#services['priceScheduleLine-store'].find(ids);
    await this.#completeLines(lines.values());
    return lines;
  }

  /** Links the works on components to theirs, and gives the room of each work. */
  async #locate(works: readonly VisitWork[]): Promise<VisitRoom[]> {
    const [trades, components] = await Promise.all([
      this.#services['visitRoomBuildingTrade-store'].find(
        works.map((work) => work.get('idVisitRoomBuildingTrade')),
      ),
      this.#services['visitRoomComponent-store'].find(works.map((work) => work.get('idVisitRoomComponent'))),
    ]);
    const idsOfRooms = works.map((work) => {
      const component = components.get(work.get('idVisitRoomComponent'));
      const trade = trades.get(work.get('idVisitRoomBuildingTrade'));
      work.attach('visitRoomComponent', component);
      return component?.get('idVisitRoom') ?? trade?.get('idVisitRoom') ?? work.get('idVisitRoom');
    });
    const [rooms, kinds] = await Promise.all([
      this.#services['visitRoom-store'].find(idsOfRooms),
      this.#services['component-store'].find(components.values().map((each) => each.get('idComponent'))),
    ]);
    for (const each of components.values()) each.attach('component', kinds.get(each.get('idComponent')));
    await Promise.all(
      rooms
        .values()
        .map((room) => this.#services['visit-info-service'].getVisitRoomInfo(room, this.INFO.NONE)),
    );
    return idsOfRooms.map((id) => required(rooms.get(id), 'Pièce d’une réparation'));
  }

  async #completeLines(lines: readonly PriceScheduleLine[]): Promise<void> {
    const [articles, trades, rates, units, schedules] = await Promise.all([
      this.#services['article-store'].find(lines.map((line) => line.get('idArticle'))),
      this.#services['buildingTrade-store'].listAll('id'),
      this.#services['vat-store'].find(lines.map((line) => line.get('idVat'))),
      this.#services['measurementUnit-store'].find(lines.map((line) => line.get('idMeasurementUnit'))),
      this.#services['priceSchedule-store'].find(lines.map((line) => line.get('idPriceSchedule'))),
    ]);
    for (const line of lines) {
      const article = articles.get(line.get('idArticle'));
      const idTrade = article?.get('idBuildingTrade');
      const trade = trades[idTrade ?? ''] ?? withdrawnTrade(idTrade);
      trade?.attach('buildingTradeParent', trades[trade.get('idBuildingTradeParent') ?? '']);
      line.attach('article', article?.attach('buildingTrade', trade));
      line
        .attach('vat', rates.get(line.get('idVat')))
        .attach('measurementUnit', units.get(line.get('idMeasurementUnit')))
        .attach('priceSchedule', schedules.get(line.get('idPriceSchedule')));
    }
  }
}
