import { formatDate } from 'platform/toolkit/date';
import { among } from 'orvane/db/condition';
import { required } from 'orvane/db/MissingRowError';
import type { Values } from 'orvane/db/schema';
import type { Services } from 'orvane/manager/ServiceManager';
import List from 'observer/List';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type { VisitWorkType } from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import type Article from 'work/model/entity/Article';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import type { Location } from './WorkLocationService';
import type WorkService from './WorkService';

/** A work hangs on the first that it names. */
const PLACES = ['idVisitRoom', 'idVisitRoomComponent', 'idVisitRoomBuildingTrade'] as const;

const EXTRAS = ['comments', 'withdrawalOrder', 'changed', 'deterioration'] as const;

type PlaceName = (typeof PLACES)[number];
type Place = Partial<Record<PlaceName, number | null>>;
/** What a host may add to a new work. */
type Extras = Partial<Pick<Values<VisitWork['schema']>, (typeof EXTRAS)[number]>>;
type Saved = (work: VisitWork) => void;

export type PanelNeeds = Pick<
  Services,
  | 'db'
  | 'buildingTrade-store'
  | 'priceSchedule-store'
  | 'priceScheduleLine-store'
  | 'visitWork-store'
  | 'visit-info-service'
  | 'workLocation-service'
>;

/** What a panel of works submits: a share, be it 0, asks for a tenant repair, and a line for a works order. */
export interface WorkData extends Readonly<Extras> {
  readonly idArticle: number | null;
  readonly quantity: number | null;
  readonly tenantPart?: number | null;
  readonly idPriceScheduleLine?: number | null;
}

export interface LineSummary {
  priceScheduleLine: PriceScheduleLine;
  priceSchedule: PriceSchedule | null;
  /** With tax, not rounded. */
  cost: number;
}

export interface WorkDetails {
  visitWork: VisitWork;
  article: Article;
  location: Location;
  priceSchedule: PriceSchedule | null;
  priceScheduleLine: PriceScheduleLine;
}

/** The repair and the order of one article on one element, by a key that names both: "article12-idVisitRoom5". */
export type GroupedWorks = Record<string, Partial<Record<VisitWorkType, WorkDetails>>>;

/**
 * Serves `work/widget/list/WorkCreationPanel`, which no screen shows. The screens' graph is not told of what is saved
 * here.
 */
export default class PanelWorks {
  readonly #stores: PanelNeeds;
  readonly #works: WorkService;

  constructor(stores: PanelNeeds, works: WorkService) {
    this.#stores = stores;
    this.#works = works;
  }

  /** In the order of their first article, each with its `articles` and its pictogram. */
  async sortArticlesByBuildingTrade(articles: Iterable<Article>): Promise<List<BuildingTrade>> {
    const all = [...articles];
    const trades = await this.#stores['buildingTrade-store'].find(
      all.map((article) => article.get('idBuildingTrade')),
    );
    const sorted = new List<BuildingTrade>();
    for (const article of all) {
      const trade = trades.get(article.get('idBuildingTrade'));
      if (!trade) continue;
      const others = trade.get('articles');
      if (others) others.push(article);
      else {
        const { pictogram } = await this.#stores['visit-info-service'].getBuildingTradeInfo(trade);
        sorted.push(trade.fromArray({ articles: [article], pictogram }));
      }
    }
    return sorted;
  }

  async getPriceScheduleLinesByArticle(
    idArticle: number,
    idEstate: number,
    reference: string | null,
    visitDate?: string | null,
  ): Promise<List<PriceScheduleLine>> {
    const store = this.#stores['priceScheduleLine-store'];
    const lines = await store.listPriceScheduleLineByArticle(idArticle, idEstate, reference, visitDate);
    for (const line of lines) await this.#works.getPriceScheduleLineInfo(line);
    return new List(lines);
  }

  /** Of any day; null when there is none. */
  async listPriceScheduleLinesByArticle(
    idArticle: number,
    idEstate: number,
    reference: string | null,
  ): Promise<LineSummary[] | null> {
    const lines = await this.getPriceScheduleLinesByArticle(idArticle, idEstate, reference);
    const summaries = Array.from(lines, (priceScheduleLine) => ({
      priceScheduleLine,
      priceSchedule: priceScheduleLine.get('priceSchedule'),
      cost: priceScheduleLine.getUnitPrice(),
    }));
    return summaries.length ? summaries : null;
  }

  async getVisitWorkByIdArray(
    ids: readonly (number | string)[] | Readonly<Record<string, number | string>>,
  ): Promise<GroupedWorks> {
    return this.#group(await this.#find(ids));
  }

  async listVisitWork(
    attribute: PlaceName | 'idPriceScheduleLine' | 'type',
    value: number | string,
  ): Promise<GroupedWorks> {
    return this.#group(await this.#stores['visitWork-store'].list({ [attribute]: value }));
  }

  async listVisitWorkByVisitEstate(idVisitEstate: number): Promise<GroupedWorks> {
    return this.#group(await this.#stores['visitWork-store'].listVisitWorksByVisitEstate(idVisitEstate));
  }

  /** `reference` names the schedule that prices repairs. */
  async createVisitWork(
    data: WorkData,
    attribute: PlaceName,
    idElement: number,
    reference: string | null,
    saved?: Saved,
  ): Promise<void> {
    const extras = Object.fromEntries(
      EXTRAS.filter((name) => name in data).map((name) => [name, data[name]]),
    );
    await this.#write(data, { ...extras, [attribute]: idElement }, reference, [], saved);
  }

  /** Changes the repair and the order among these works, and makes the one that is missing on the same element. */
  async updateVisitWork(
    ids: readonly (number | string)[],
    reference: string | null,
    { setting }: { readonly setting: WorkData },
    saved?: Saved,
  ): Promise<void> {
    const works = await this.#find(ids);
    const first = required(works[0], 'Travaux');
    const place = Object.fromEntries(PLACES.map((name) => [name, first.get(name)]));
    await this.#write(setting, place, reference, works, saved);
  }

  #find(ids: Readonly<Record<string, number | string>> | readonly (number | string)[]): Promise<VisitWork[]> {
    const numbers = Object.values(ids).map((id) => Number.parseInt(String(id), 10));
    return this.#stores['visitWork-store'].list({ id: among(numbers) });
  }

  async #group(works: readonly VisitWork[]): Promise<GroupedWorks> {
    const groups: GroupedWorks = {};
    for (const work of works) {
      const details = await this.#describe(work);
      const [place, type] = [PLACES.find((name) => work.get(name)), work.get('type')];
      if (!details || !place) {
        console.warn(
          'Travail ou répération locative sur une ligne de bordereau inexistante (borne de date?)',
        );
        continue;
      }
      const key = `article${details.article.get('id')}-${place}${work.get(place)}`;
      groups[key] = { ...groups[key], [type as VisitWorkType]: details };
    }
    return groups;
  }

  async #describe(visitWork: VisitWork): Promise<WorkDetails | null> {
    const [location, priceScheduleLine] = await Promise.all([
      this.#stores['workLocation-service'].getLocation(visitWork),
      this.#stores['priceScheduleLine-store'].get({ id: among([visitWork.get('idPriceScheduleLine')]) }),
    ]);
    if (!priceScheduleLine) return null;
    const { article, priceSchedule } = (
      await this.#works.getPriceScheduleLineInfo(priceScheduleLine)
    ).toArray(true);
    return article && { visitWork, article, location, priceSchedule, priceScheduleLine };
  }

  /** Both or none: who is told of a failure will submit both again. */
  async #write(
    { idArticle, quantity, tenantPart = null, idPriceScheduleLine }: WorkData,
    more: Place & Extras,
    reference: string | null,
    present: readonly VisitWork[],
    saved: Saved = () => {},
  ): Promise<void> {
    const { TENANT, WORK } = this.#works.VISIT_WORK_TYPE;
    const presentOf = (type: VisitWorkType) => present.findLast((each) => each.get('type') === type);
    const fill = async (type: VisitWorkType, line: Promise<PriceScheduleLine>, share: number | null) => {
      const priceScheduleLine = await this.#works.getPriceScheduleLineInfo(await line);
      const work = presentOf(type) ?? this.#stores['visitWork-store'].create();
      return work.fromArray({ ...more, type, quantity, tenantPart: share, priceScheduleLine });
    };
    // An order that is changed gets no repair that costs the tenant nothing.
    const hasRepair = tenantPart !== null && Boolean(tenantPart || !present.length || presentOf(TENANT));
    const works = await Promise.all([
      ...(hasRepair ? [fill(TENANT, this.#repairLine(idArticle, reference), tenantPart)] : []),
      ...(idPriceScheduleLine ? [fill(WORK, this.#line(idPriceScheduleLine), null)] : []),
    ]);
    await this.#stores.db.transaction(async (within) => {
      for (const work of works) await work.save({ within });
    });
    for (const work of works) saved(work);
  }

  async #line(id: number): Promise<PriceScheduleLine> {
    return required(await this.#stores['priceScheduleLine-store'].get({ id }), 'Tarif');
  }

  /** An article has a line for each time that its price has changed: today's counts. */
  async #repairLine(idArticle: number | null, reference: string | null): Promise<PriceScheduleLine> {
    const lines = await this.#stores['priceScheduleLine-store'].list({ idArticle: among([idArticle]) });
    const schedules = await this.#stores['priceSchedule-store'].find(
      lines.map((line) => line.get('idPriceSchedule')),
    );
    // A company that names no schedule for its repairs means none, not one without a reference.
    const own = lines.filter(
      (line) => reference && schedules.get(line.get('idPriceSchedule'))?.get('reference') === reference,
    );
    const today = formatDate(new Date(), 'yyyy-MM-dd');
    return required(own.findLast((line) => line.isValidOn(today)) ?? own.at(-1), 'Tarif');
  }
}
