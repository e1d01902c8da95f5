import { required } from 'orvane/db/MissingRowError';
import { WHOLE_SHARE } from 'dilapidation/const/wear';
import type DilapidationService from 'dilapidation/service/DilapidationService';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import { lacksParent } from 'visit/base/graph/search';
import type VisitGraph from 'visit/base/service/VisitInfoService';
import {
  levelOf,
  roomOf,
  visitOf,
  worksFrom,
  type Inspected,
  type VisitChildElement,
  type VisitElement,
} from 'visit/estate/elements';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import type CommercialDiscountService from 'visit/invOfFix/service/CommercialDiscountService';
import VISIT_WORK_TYPE, { type VisitWorkType } from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import type VisitWorkStore from 'visit/work/store/VisitWorkStore';
import type Article from 'work/model/entity/Article';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import { isSameTariff } from 'work/reportSchedule';

/** What an element may have for one article: a tenant repair and a works order. */
export interface WorkPair {
  visitWorkTenant: VisitWork;
  visitWorkWork: VisitWork;
}

/** What a creation panel needs to know about an article on an element. */
export interface CreationData {
  visitRoom: VisitRoom;
  /** For condition reports: of the company's, the one that prices the article on the day of the visit. */
  priceScheduleIF: PriceSchedule | undefined;
  priceScheduleLineIF: PriceScheduleLine | undefined;
  /** The article's prices on the day of the visit. */
  priceScheduleLines: PriceScheduleLine[];
  visitRoomMeters: Iterable<VisitRoomMeter>;
  /** As proposed, in percent. */
  tenantShare: number;
}

export interface ArticleFilters {
  keywords?: string | null;
  /** Only articles that the schedule for condition reports prices… */
  priceScheduleIF?: boolean;
  /** …or only those that it does not. */
  noPriceScheduleIF?: boolean;
  /** Only articles that apply to the element's component. */
  componentArticle?: boolean;
}

/** Prepares works on an element of the graph, and saves them so that the discount follows. */
export default class VisitWorkCreationService {
  readonly #discount: CommercialDiscountService;
  readonly #graph: VisitGraph;
  readonly #wear: DilapidationService;
  readonly #works: VisitWorkStore;

  constructor(
    discount: CommercialDiscountService,
    graph: VisitGraph,
    wear: DilapidationService,
    works: VisitWorkStore,
  ) {
    this.#discount = discount;
    this.#graph = graph;
    this.#wear = wear;
    this.#works = works;
  }

  saveVisitWork(work: VisitWork): Promise<unknown> {
    return this.#discount.saveVisitWork(work);
  }

  deleteVisitWork(work: VisitWork): Promise<unknown> {
    return this.#discount.deleteVisitWork(work);
  }

  /** New works, not saved: both, or the one of the given type. */
  prepareVisitWorks(element: VisitChildElement): WorkPair;
  prepareVisitWorks(element: VisitChildElement, command?: VisitWorkType): Partial<WorkPair>;
  prepareVisitWorks(element: VisitChildElement, command?: VisitWorkType): Partial<WorkPair> {
    // By the link they find their place on the screen even after the graph has been cleared.
    const place = { [levelOf(element).link]: element };
    const create = (type: VisitWorkType) =>
      this.#works.create().fromArray({ ...place, withdrawalOrder: 0, type });
    return {
      ...(command !== VISIT_WORK_TYPE.WORK && { visitWorkTenant: create(VISIT_WORK_TYPE.TENANT) }),
      ...(command !== VISIT_WORK_TYPE.TENANT && { visitWorkWork: create(VISIT_WORK_TYPE.WORK) }),
    };
  }

  async getVisitWorksCreationData(element: VisitChildElement, article: Article): Promise<CreationData> {
    const visitRoom = required(roomOf(element), 'Pièce');
    const visit = required(visitOf(element), 'Visite');
    const [forReports, lines, tenantShare] = await Promise.all([
      this.#graph.getIFPriceSchedule(visit.get('visitEstate.estate.companyEstate')),
      this.listFilteredPriceScheduleLines(element, article),
      element instanceof VisitRoomComponent ? this.#wear.getTenantPart(element) : WHOLE_SHARE,
    ]);
    const priceScheduleLineIF = await this.#graph.getVisitPriceScheduleLine(visit, forReports, article);
    const priceScheduleIF = priceScheduleLineIF?.get('priceSchedule') ?? forReports;
    const isOvertaken = (schedule: PriceSchedule | null) =>
      schedule !== priceScheduleIF && isSameTariff(schedule, priceScheduleIF);
    return {
      visitRoom,
      priceScheduleIF,
      priceScheduleLineIF,
      priceScheduleLines: lines.filter((line) => !isOvertaken(line.get('priceSchedule'))),
      visitRoomMeters: visitRoom.get('visitRoomMeters') ?? [],
      tenantShare,
    };
  }

  /** The article's lines that are valid on the day of the visit, in the order of the schedules that apply. */
  async listFilteredPriceScheduleLines(
    element: VisitChildElement,
    article: Article,
  ): Promise<PriceScheduleLine[]> {
    const day = visitOf(element)?.get('visitDate') ?? null;
    const lines = await this.#graph.listElligiblePriceScheduleLines(element, article);
    return lines.flat().filter((line) => line.isValidOn(day));
  }

  listFilteredBuildingTradesWithArticles(
    element: VisitChildElement,
    filters?: ArticleFilters | null,
  ): Promise<BuildingTrade[]> {
    return this.#graph.listBuildingTradeWithArticles(element, filters?.keywords, exclusion(element, filters));
  }

  /** Those of a main trade and of its sub-trades. */
  listFilteredArticles(
    element: VisitChildElement,
    mainTrade: BuildingTrade,
    filters?: ArticleFilters | null,
  ): Promise<Article[]> {
    const isLeftOut = exclusion(element, filters);
    return this.#graph.listElligibleArticles(
      element,
      filters?.keywords,
      (article) => !belongsTo(article, mainTrade) || isLeftOut(article),
    );
  }

  extractVisitWorks(element: VisitElement): VisitWork[] {
    return worksFrom(element);
  }
}

/** What the filters leave out, and what the element has works for already. */
function exclusion(
  element: VisitChildElement,
  filters?: ArticleFilters | null,
): (article: Article) => boolean {
  const works = (element as Inspected).get('visitWorks') ?? [];
  const taken = new Set(Array.from(works, (work) => work.get('priceScheduleLine.idArticle')));
  const idComponent =
    filters?.componentArticle && element instanceof VisitRoomComponent && element.get('component.id');
  return (article) =>
    Boolean(article.get('IFPriceScheduleLinked') ? filters?.noPriceScheduleIF : filters?.priceScheduleIF) ||
    (Boolean(idComponent) && !article.get('components')?.some((each) => each.get('id') === idComponent)) ||
    taken.has(article.get('id'));
}

function belongsTo(article: Article, mainTrade: BuildingTrade): boolean {
  const trade = article.get('buildingTrade');
  return trade !== null && !lacksParent(trade) && trade.main.get('id') === mainTrade.get('id');
}
