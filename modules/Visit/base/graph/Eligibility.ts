/*
 * Works out, for a room, trade or component, the schedules that may price its works and the
 * articles these offer on the day of the visit. An element leads to its visit and home; the home's
 * company gives the parameters, and its levels give the attached schedules. The ordered list of
 * schedules is kept by home, and the articles drawn from their tariffs by home and day. Finding
 * them also writes to shared entities: levels and schedules are linked to each other, and articles
 * on the schedule for reports are marked.
 */
import Cache from 'orvane/base/Cache';
import SharedLoad from 'orvane/base/SharedLoad';
import { among } from 'orvane/db/condition';
import Index from 'orvane/db/Index';
import type Estate from 'estate/model/entity/Estate';
import type Visit from 'visit/base/entity/Visit';
import { visitOf, type VisitChildElement } from 'visit/estate/elements';
import TENANT_WORK_MODE from 'visit/work/const/TENANT_WORK_MODE';
import type VisitWork from 'visit/work/entity/VisitWork';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type Article from 'work/model/entity/Article';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import { findReportSchedule, isForReports, isSameTariff } from 'work/reportSchedule';
import type Estates from './Estates';
import { levelsOf } from './Estates';
import type { Needs } from './needs';
import { byLabel } from './orders';
import type Prices from './Prices';

/** Which schedules and articles may price the works in a home. */
export default class Eligibility {
  readonly #services: Needs;
  readonly #estates: Estates;
  readonly #prices: Prices;
  /**
   * Fields are set up before the constructor's body runs, so #services is still undefined here. It
   * may only be read inside the function, once the load is asked for.
   */
  readonly #parameters = new SharedLoad(
    async () => new Index(await this.#services['param-store'].listAll(), 'idCompany'),
  );
  /** Asked of the database: the estates that a schedule is attached to need not be among those that are loaded. */
  readonly #attached = new SharedLoad(() =>
    this.#services['estatePriceSchedule-store'].findAttachedSchedules(),
  );
  readonly #schedulesByHome = new Cache((idHome: number) => this.#findSchedules(idHome));
  /** By home and day. */
  readonly #articles = new Map<string, SharedLoad<Article[]>>();

  constructor(services: Needs, estates: Estates, prices: Prices) {
    this.#services = services;
    this.#estates = estates;
    this.#prices = prices;
  }

  /** The company's schedule for condition reports. */
  async reportScheduleOf(company: Estate | null | undefined): Promise<PriceSchedule | undefined> {
    const [reference, schedules] = await Promise.all([
      this.#referenceOf(company),
      this.#prices.schedules.load(),
    ]);
    // Undefined when no schedule fits the reference, and callers then put none first.
    return findReportSchedule(schedules, reference, company?.get('id'));
  }

  /** On which a visit prices a work that an earlier one has priced on the given schedule. */
  async successorOf(
    schedule: PriceSchedule | null | undefined,
    work: VisitWork,
    visit: Visit,
  ): Promise<PriceSchedule | null | undefined> {
    const company = visit.get('visitEstate.estate.companyEstate');
    const [forReports, mode, schedules] = await Promise.all([
      this.reportScheduleOf(company),
      this.#parameter(company, 'TENANT_WORK_MODE'),
      this.#prices.schedules.load(),
    ]);
    const isRepair = work.get('type') === VISIT_WORK_TYPE.TENANT;
    // Only a tenant's work moves to the schedule for reports, and not where the company charges
    // these at the supplier's price.
    if (forReports && isRepair && mode !== TENANT_WORK_MODE.SUPPLIER_PRICE) return forReports;
    // Any other work stays with its tariff: the lookup by reference and company serves here for
    // the schedule's own reference, and the given schedule remains when nothing is found.
    return findReportSchedule(schedules, schedule?.get('reference'), schedule?.get('idCompany')) ?? schedule;
  }

  /** A schedule that applies for two reasons is there twice. */
  async schedulesFor(element: VisitChildElement): Promise<PriceSchedule[]> {
    // A copy, so that a caller who sorts or filters in place does not change the list kept for the
    // home.
    return [...((await this.#schedulesByHome.get(homeOf(element)?.get('id'))) ?? [])];
  }

  /** Those with a price on the day of the visit, by label. Each key of a search asks again, so they are kept. */
  articlesFor(element: VisitChildElement): Promise<readonly Article[]> {
    // Rooms, trades and components of one home on one day share an entry, whichever of them asks
    // first. Nothing is awaited between the lookup and the set, so overlapping calls find the same
    // load.
    const key = `${homeOf(element)?.get('id')} ${visitOf(element)?.get('visitDate')}`;
    const load = this.#articles.get(key) ?? new SharedLoad(() => this.#findArticles(element));
    this.#articles.set(key, load);
    return load.get();
  }

  /** On the way, all that the schedule for reports prices are marked. */
  async #findArticles(element: VisitChildElement): Promise<Article[]> {
    const day = visitOf(element)?.get('visitDate') ?? null;
    const [schedules, forReports] = await Promise.all([
      this.schedulesFor(element),
      this.reportScheduleOf(homeOf(element)?.get('companyEstate')),
    ]);
    // A schedule that is there twice is read once. The tariffs come back in this same order, which
    // lets rank pair each with its schedule below.
    const offered = [...new Set(schedules)];
    const tariffs = await Promise.all(offered.map((schedule) => this.#prices.tariffOf(schedule)));
    const articles = new Set<Article>();
    for (const [rank, { lines }] of tariffs.entries()) {
      const isReportPrice = isSameTariff(offered[rank], forReports);
      for (const line of lines) {
        const article = line.get('article');
        // Comes before the check of the day: an article whose line has expired is marked all the
        // same, though that line does not get it offered.
        if (isReportPrice) {
          if (article) article.set('IFPriceScheduleLinked', true);
          else console.log('article manquant', line);
        }
        // An article without a trade is left out, as is a line whose article is not loaded. The
        // set keeps an article once, even when several lines or schedules price it.
        if (article?.get('buildingTrade') && line.isValidOn(day)) articles.add(article);
      }
    }
    return [...articles].sort(byLabel);
  }

  /** The one for reports, then those attached to the home's levels from the top down, then those for any home. */
  async #findSchedules(idHome: number): Promise<PriceSchedule[]> {
    // Must be awaited first, as getHome answers from what is loaded.
    await this.#estates.load([idHome]);
    const home = this.#estates.getHome(idHome);
    if (!home) return [];
    const company = home.get('companyEstate');
    const levels = levelsOf(home);
    const [reference, mode, forReports, ofLevels, forAnyHome] = await Promise.all([
      this.#referenceOf(company),
      this.#parameter(company, 'TENANT_WORK_MODE'),
      this.reportScheduleOf(company),
      this.#attachedTo(levels),
      this.#unattachedOf(company),
    ]);
    // With no reference set, nothing goes first, and schedules that lack a reference themselves
    // are let in.
    if (!reference) return [...ofLevels, ...forAnyHome];
    // The schedule for reports loses its place at the front and among those for any home, but
    // stays where it is attached to a level.
    if (mode === TENANT_WORK_MODE.SUPPLIER_PRICE)
      return [...ofLevels, ...forAnyHome.filter((schedule) => !isForReports(schedule, forReports))];
    // Taken out here because it already leads the list. Attached levels are not filtered, so one
    // for reports that also hangs on the home gives reports, reports, supplier.
    const others = forAnyHome.filter((schedule) => schedule !== forReports && schedule.get('reference'));
    return [...(forReports ? [forReports] : []), ...ofLevels, ...others];
  }

  async #attachedTo(levels: readonly Estate[]): Promise<PriceSchedule[]> {
    const { schedules } = this.#prices;
    // The schedules are loaded alongside for their effect alone: the lookup by id below needs them
    // in place.
    const [attachments] = await Promise.all([
      this.#services['estatePriceSchedule-store'].list({
        idEstate: among(levels.map((level) => level.get('id'))),
      }),
      schedules.load(),
    ]);
    const attachmentsOf = new Index(attachments, 'idEstate');
    // Keeps the order of the levels. Neither company nor activity is checked, so an attachment
    // brings in even an inactive schedule of another company; one whose schedule is not found is
    // dropped.
    return levels.flatMap((level) => {
      const own = attachmentsOf
        .all(level.get('id'))
        .flatMap((each) => schedules.get(each.get('idPriceSchedule')) ?? []);
      level.set('priceSchedules', own);
      // The set keeps a level from being listed twice on a schedule that is attached to it more
      // than once.
      for (const schedule of own) schedule.set('estates', [...new Set(schedule.get('estates')).add(level)]);
      return own;
    });
  }

  async #unattachedOf(company: Estate | null): Promise<PriceSchedule[]> {
    const [schedules, attached] = await Promise.all([this.#prices.schedules.load(), this.#attached.get()]);
    // Without a company the right side is NaN, which equals nothing, so the list is empty. Number
    // lets ids match whether they come as text or as numbers.
    return schedules.filter(
      (schedule) =>
        !attached.get(schedule.get('id')) &&
        !schedule.isInactive &&
        Number(schedule.get('idCompany')) === Number(company?.get('id')),
    );
  }

  #referenceOf(company: Estate | null | undefined): Promise<string | undefined> {
    return this.#parameter(company, 'BORDEREAU_EDL');
  }

  /**
   * The first row with the key wins. An empty value counts as not set, so callers need only test
   * for undefined.
   */
  async #parameter(company: Estate | null | undefined, key: string): Promise<string | undefined> {
    const parameters = (await this.#parameters.get()).all(company?.get('id'));
    return parameters.find((parameter) => parameter.get('key') === key)?.get('value') || undefined;
  }
}

/**
 * Goes through the visit, so an element that leads to no visit has no home, and its list of
 * schedules is empty.
 */
function homeOf(element: VisitChildElement): Estate | null | undefined {
  return visitOf(element)?.get('visitEstate.estate');
}
