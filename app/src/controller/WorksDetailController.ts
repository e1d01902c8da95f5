import Queue from 'orvane/base/Queue';
import Time from 'orvane/benchmark/Time';
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import type Visit from 'visit/base/entity/Visit';
import {
  CHILD_LEVELS,
  elementOf,
  visitOf,
  type VisitChildElement,
  type VisitElement,
} from 'visit/estate/elements';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import CommercialDiscountForm from 'visit/invOfFix/form/CommercialDiscountForm';
import AbstractVisitController, { FAILURE } from 'visit/screen/AbstractVisitController';
import { identifyHeader } from 'visit/screen/identification';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import VisitWorkCreationForm from 'visit/work/form/VisitWorkCreationForm';
import VisitWorkCreationSupplierPriceModeForm from 'visit/work/form/VisitWorkCreationSupplierPriceModeForm';
import type { WorkPair } from 'visit/work/service/VisitWorkCreationService';
import type { WorkEntry } from 'visit/work/widget/panel/AbstractVisitWorkCreation';
import type Article from 'work/model/entity/Article';
import { tellMissing } from 'work/reportSchedule';
import type WorksDetailView from 'app/view/WorksDetailView';
import { offerArticles, offerTargets } from './works/choices';

/** The tenant repairs and works orders of a visit, on the whole home or on one of its elements. */
export default class WorksDetailController extends AbstractVisitController<'WorksDetail'> {
  readonly #time = new Time('WorksDetailController', true, true);
  /** A panel must not open on works that are still being saved. */
  readonly #changes = new Queue();
  #view!: WorksDetailView;
  #visit!: Visit;
  #works!: Services['visit-work-creation-service'];
  #findWrongWorks!: () => Promise<VisitWork[]>;

  override async init(): Promise<void> {
    this.#view = await this.display(() => import('app/view/WorksDetailView'));
    this.#time.message('view loaded');
    this.#listen(this.#view);
    await this.#load(this.#view);
    this.#goTo(await this.#firstTarget());
    if (this.param('showVisitWorkCreationForm')) this.#view.showVisitWorkCreationForm();
    this.#time.message('init finished');
    void this.#readPrices();
  }

  /** The level of the element that the screen was opened for; none for the whole home. */
  getOrigin(): (typeof CHILD_LEVELS)[number] | undefined {
    return CHILD_LEVELS.find(({ id }) => this.param(id));
  }

  #listen(view: WorksDetailView): void {
    this.connect(view, 'article-selection', (element) => this.#chooseArticle(element));
    this.connect(view, 'modify-visitWorks', (works) => this.#read(() => this.#modify(works)));
    this.connect(view, 'visitWorkCreation-submit', (entries) => this.#submit(entries));
    this.connect(view, 'delete-visitWorks', (works, type) => this.#delete(works, type));
    this.connect(view, 'visitWorkUpdated', (work) => view.refreshVisitWork(work));
    this.connect(view, 'commercialDiscount-update', (record) => this.#saveDiscount(record));
    this.connect(view, 'visitWork-validation', (finish) => this.#validate(finish));
    this.connect(view, 'internal-navigation', (element) => this.#goTo(element));
    // It comes in the middle of a save, before it has taken over the components of its sub-trades.
    this.connect(view, 'update-vistWorkTargetSelectionPopup', (trade) => this.#read(() => this.#goTo(trade)));
    this.connect(view, 'onBack', () =>
      this.redirect(this.getOrigin() ? 'RoomDetail' : 'MeetingDetail', { idVisit: this.param('idVisit') }),
    );
  }

  async #load(view: WorksDetailView): Promise<void> {
    const [graph, headers, parameters, check, works, validators] = await this.get([
      'visit/visit-info-service',
      'visitInventoryOfFixtures-service',
      'visit/if/parameter-manager',
      'visit/work/fix-visit-work-service',
      'visit-work-creation-service',
      'validator-generator',
    ]);
    this.#time.message('service loaded');
    const visit = await this.requireVisit(this.param('idVisit'));
    const [header, mode, forReports, isConsultation, isComponentFirst, hasDiscount] = await Promise.all([
      headers.getVisitHeaderById(visit.get('id')),
      parameters.getTenantWorkMode(visit),
      this.readPriceSchedule(visit),
      parameters.isConsultationMode(visit),
      parameters.isArticleComponentByDefault(visit),
      parameters.isCommercialDiscountVisible(visit),
      graph.getVisitContent(visit),
    ]);
    const { schedule } = forReports;
    this.#visit = visit;
    this.#works = works;
    this.#findWrongWorks = () => check.getWrongVisitWorks(visit, schedule, mode);

    view.forms = {
      commercialDiscountForm: new CommercialDiscountForm(validators),
      visitWorkCreationForm: new VisitWorkCreationForm(validators),
      visitWorkCreationSupplierModeForm: new VisitWorkCreationSupplierPriceModeForm(validators),
    };
    view.tenantWorkMode = mode;
    view.readOnlyMode = isConsultation;
    view.priceScheduleIF = schedule;
    view.missingPrices = tellMissing(forReports, mode);
    view.commercialDiscountVisible_byDefault = hasDiscount;
    view.setComponentArticleByDefault(isComponentFirst);
    view.createHeadBar(identifyHeader(header));
    view.visit = visit;
    view.setWrongVisitWorks(await this.#findWrongWorks());
  }

  async #firstTarget(): Promise<VisitElement> {
    return (await this.#findOrigin()) ?? required(this.#visit.get('visitEstate'), 'Logement');
  }

  /** Nothing for the whole home, nor for an element that has been deleted since. */
  async #findOrigin(): Promise<VisitElement | null> {
    const origin = this.getOrigin();
    if (!origin) return null;
    const graph = await this.get('visit/visit-info-service');
    const id = this.param(origin.id);
    const retrieve = {
      visitRoom: () => graph.retrieveVisitRoom(id),
      visitRoomBuildingTrade: () => graph.retrieveVisitRoomBuildingTrade(id),
      visitRoomComponent: () => graph.retrieveVisitRoomComponent(id),
    };
    const element = await retrieve[origin.link]();
    // One of another visit would be shown under this visit's name, and with its locks.
    return element && visitOf(element) === this.#visit ? element : null;
  }

  /** Ahead of the first choice of an article, which tries again and tells when they can't be read. */
  async #readPrices(): Promise<void> {
    const room = this.#visit.get('visitEstate.visitRooms')?.get(0);
    if (!room || this.#visit.isClosed) return;
    try {
      await this.#works.listFilteredBuildingTradesWithArticles(room);
    } catch (error) {
      console.warn('The prices could not be read ahead', error);
    }
  }

  #goTo(target: VisitElement): void {
    this.#view.visitChildElement = target;
    offerTargets(this.#view.m_popupSequence, target, (chosen) => this.#goTo(chosen));
  }

  #chooseArticle(element: VisitChildElement): Promise<void> {
    offerArticles(this.#view.m_popupArticleSelection, this.#works, element, (article) =>
      this.#read(() => this.#create(element, article)),
    );
    return this.#view.displayArticleSelectionPopup(element);
  }

  async #create(element: VisitChildElement, article: Article): Promise<void> {
    const parameters = await this.get('visit/if/parameter-manager');
    const [data, isOrderWorkPresetted, isSupplierPriceScheduleFirst] = await Promise.all([
      this.#prepare(element, article),
      parameters.isOrderWorkPresetted(this.#visit),
      parameters.isSupplierPriceScheduleFirst(this.#visit),
    ]);
    this.#view.displayVisitWorkCreationPanel({ ...data, isOrderWorkPresetted, isSupplierPriceScheduleFirst });
  }

  /** Of a line whose works may have gone while this has waited for its turn. */
  async #modify(works: readonly VisitWork[]): Promise<void> {
    // The rest of a double tap would fill the panel anew, over what is being entered.
    if (this.#view.m_panels.visible) return;
    const repair = works.findLast((work) => work.get('type') === VISIT_WORK_TYPE.TENANT);
    const order = works.findLast((work) => work.get('type') === VISIT_WORK_TYPE.WORK);
    const saved = order ?? repair;
    if (!saved) return;
    const article = required(saved.get('priceScheduleLine.article'), 'Tarif');
    const data = await this.#prepare(required(elementOf(repair ?? saved), 'Élément'), article);
    const pair: WorkPair = {
      visitWorkTenant: repair ?? data.visitWorkTenant,
      visitWorkWork: order ?? data.visitWorkWork,
    };
    this.#view.displayVisitWorkCreationPanel({
      ...data,
      ...pair,
      tenantShare: repair?.get('tenantPart') ?? data.tenantShare,
      wearShare: data.tenantShare,
      // The panel writes one comment to both works: an empty one must not wipe the other.
      comments: order?.get('comments') || repair?.get('comments'),
    });
  }

  /** Two new works, with all that a panel needs to price them. */
  async #prepare(element: VisitChildElement, article: Article) {
    const pair = this.#works.prepareVisitWorks(element);
    const { priceScheduleIF, ...data } = await this.#works.getVisitWorksCreationData(element, article);
    return { ...data, ...pair, article, idPriceScheduleIF: priceScheduleIF?.get('id') };
  }

  /** One after another: a failure stops the rest, and what the panel has changed goes back to what is stored. */
  #submit(entries: readonly WorkEntry[]): Promise<void> {
    // What is dropped has not been changed, and may have no row to go back to.
    const restore = entries.filter(({ action }) => action !== 'remove').map(({ visitWork }) => visitWork);
    const write = async () => {
      for (const { visitWork, action } of entries) {
        if (action !== 'remove') await this.#works.saveVisitWork(visitWork);
        else if (visitWork.isSaved) await this.#works.deleteVisitWork(visitWork);
      }
    };
    return this.#change(() => this.attempt(write, { restore }));
  }

  /** Those of one type, or all. */
  #delete(works: readonly VisitWork[], type: string | null): Promise<void> {
    const remove = async () => {
      for (const work of works)
        if (!type || work.get('type') === type) await this.#works.deleteVisitWork(work);
    };
    return this.#change(() => this.attempt(remove, { failure: FAILURE.DELETE }));
  }

  #saveDiscount(record: VisitIF): Promise<unknown> {
    const save = () => this.get('visit/visit-info-service', (graph) => graph.saveVisitIF(record));
    return this.#changes.run(() => this.attempt(save, { restore: record }));
  }

  #validate(finish: boolean): Promise<unknown> {
    const step = finish ? 'finishWorkProcess' : 'unfinishWorkProcess';
    const save = async () => {
      if (!finish) await this.takeUp(this.#visit);
      await this.get('visit/if/visit-process-service', (process) => process[step](this.#visit));
    };
    return this.#changes.run(() => this.attempt(save, { corrects: !finish }));
  }

  /** However it ends, other works may be wrong afterwards. */
  #change(attempt: () => Promise<boolean>): Promise<void> {
    return this.#changes.run(async () => {
      await attempt();
      this.#view.setWrongVisitWorks(await this.#findWrongWorks());
    });
  }

  /** What is shown waits for the changes before it. */
  #read(show: () => unknown): Promise<unknown> {
    const unlessLeft = () => this.#view.destroyed || show();
    return this.#changes.run(() => this.attempt(unlessLeft, { failure: FAILURE.READ }));
  }
}
