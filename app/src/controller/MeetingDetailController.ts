/*
 * Runs the sheet of one visit and leads from it to the sections. On start it displays the view,
 * connects its events, then loads visit, company settings and form choices together before filling
 * the view. The works are examined only after that, and examine repeats the check on request.
 * Giving a general state passes through a question if noted states would be lost, then writes to
 * the elements of a freshly read home.
 */
import { handle } from 'platform/toolkit/Handle';
import Time from 'orvane/benchmark/Time';
import type GeneralState from 'core/entity/GeneralState';
import { PREVIOUS } from 'invOfFix/tools/generalState';
import type Visit from 'visit/base/entity/Visit';
import CommentEditor from 'visit/comment/CommentEditor';
import { elementsFrom, levelOf, type Inspected, type VisitChildElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import InitVisitGeneralStateForm, {
  type GeneralStateReach,
} from 'visit/estate/form/InitVisitGeneralStateForm';
import TenantInfosForm from 'visit/invOfFix/form/TenantInfosForm';
import AbstractVisitController, { FAILURE } from 'visit/screen/AbstractVisitController';
import { tellMissing } from 'work/reportSchedule';
import type MeetingDetailView from 'app/view/MeetingDetailView';
import { readCompany, type Company } from './sheet/company';
import { keepPlace, placeOf } from './sheet/place';
import StatusChanges from './sheet/StatusChanges';
import TenantChanges from './sheet/TenantChanges';
import { findLacks, needsAddress, needsWorks } from './sheet/validation';

/**
 * Pairs of a view event and the route it leads to. Each route gets the id of the current visit.
 */
const SECTIONS = [
  ['visit-observations', 'RoomDetail'],
  ['visit-keys', 'KeyDetail'],
  ['visit-meters', 'visit-meter'],
  ['visit-works', 'WorksDetail'],
  ['visit-comments', 'CommentDetail'],
  ['visit-print', 'print-selection'],
  ['visit-historizedWorks', 'HistorizedWorks'],
  ['visit-finalStatement', 'final-statement'],
] as const;

/**
 * Ordered from the outside in: #mayReplace compares positions in this list, so reordering it would
 * change which elements count as reached. The values name the flags in the INFO of the bulk
 * service.
 */
const LEVELS = {
  visitRoom: 'VISIT_ROOM',
  visitRoomBuildingTrade: 'VISIT_ROOM_BUILDING_TRADE',
  visitRoomComponent: 'VISIT_ROOM_COMPONENT',
} as const;

const STATE_NOT_GIVEN = 'L’état n’a pas pu être attribué à tous les éléments.';

/** The hub of a visit: every section is reached from its sheet, and leads back to it. */
export default class MeetingDetailController extends AbstractVisitController<'MeetingDetail'> {
  readonly #time = new Time('MeetingDetailController', true);
  #view!: MeetingDetailView;
  #company!: Company;
  #comments!: CommentEditor;

  override async init(): Promise<void> {
    // The field is set before the loading starts, because #offerChoices writes the states and
    // forms into it.
    const view = (this.#view = await this.display(() => import('app/view/MeetingDetailView')));
    this.#time.message('view loaded');
    this.#listen(view);
    // The four run side by side, and the first to fail makes init fail. Only the first two results
    // are used; the others work by what they do.
    const [visit, company] = await Promise.all([
      this.#readVisit(),
      this.requireVisit(this.param('idVisit')).then((visit) => readCompany(this, visit)),
      this.#offerChoices(),
      this.#keepUntouched(),
    ]);
    this.#time.message('data loaded');
    this.#company = company;
    view.displayTemporaryExitReceipt = company.drawsUpStatement;
    view.toogleConcatenedPrintButtonVisibility(company.printsAllInOne);
    view.referencePriceScheduleIF = [company.schedule, company.tenantWorkMode, needsWorks(visit, company)];
    view.newTenantAddressValidationBoxVisible = needsAddress(visit, company.demands);
    view.emailValidationBoxVisible = company.demands.email;
    view.visit = visit;
    this.#keepPlace(view);
    this.#warnOfPrices(visit);
    // A visit without a home gives an empty list rather than a null entry.
    void this.#comments.resume(() => [visit.get('visitEstate')].filter((home) => home !== null));
    this.#time.message('init finished');
  }

  /** Once the graph has been cleared, the sheet would otherwise change entities that no other screen has. */
  async readAgain(): Promise<void> {
    const graph = await this.get('visit/visit-info-service');
    try {
      this.#view.visit = await this.#readVisit();
    } catch (error) {
      // The sheet keeps its old entities: what it saves of them, the next screen must read anew.
      graph.clearCache();
      throw error;
    }
  }

  /** What keeps the visit from being finished, as it is now. */
  async examine(visit: Visit): Promise<{ wrongWorks: number; lacks: string[] }> {
    // Needs #company, which init sets after loading.
    const { schedule, tenantWorkMode, demands } = this.#company;
    const [graph, works] = await this.get(['visit/visit-info-service', 'visit/work/fix-visit-work-service']);
    // The content is loaded into the visit first, since both the check of the works and findLacks
    // are given that same entity.
    await graph.getVisitContent(visit);
    // A missing schedule is a lack only if there are wrong works. With none, missing is false and
    // adds nothing, so a visit without repairs can be finished without any schedule.
    const wrong = await works.getWrongVisitWorks(visit, schedule.schedule, tenantWorkMode);
    // Why they can't be priced anew.
    const missing = wrong.length > 0 && tellMissing(schedule, tenantWorkMode);
    const lacks = [...findLacks(visit, demands, wrong), ...(missing ? [missing] : [])];
    return { wrongWorks: wrong.length, lacks };
  }

  #listen(view: MeetingDetailView): void {
    this.connect(view, 'back', () => this.redirect('Home'));
    for (const [tile, route] of SECTIONS) {
      this.connect(view, tile, () => this.redirect(route, { idVisit: this.param('idVisit') }));
    }
    // The question comes before anything is written. onSuccess is called after a successful
    // attempt only, so a refusal or a failure does not let the view show the state as given.
    this.connect(view, 'generalState-selected', async (_visit, state, reach, onSuccess) => {
      const give = () => this.#giveState(state, reach);
      if (!(await this.#mayReplace(state, reach))) return;
      if (await this.attempt(give, { failure: STATE_NOT_GIVEN, covered: true })) onSuccess();
    });
    const comments = (this.#comments = new CommentEditor(this, view.m_commentDialogs));
    this.connect(view, 'visitComment', (home) => comments.edit(home));
    this.connect(view, 'oldVisitComment-show', (home) => comments.showOld(home));
    new StatusChanges(this, view);
    new TenantChanges(this, view);
  }

  /** Before the sheet is seen it is where it was left for a section, whichever way the inspector has come back. */
  #keepPlace(view: MeetingDetailView): void {
    // The id is read now and the scroll position later: the callback runs when the handle is
    // released and stores where the sheet stands at that moment. A place of 0 or none needs no
    // scrolling.
    const idVisit = this.param('idVisit');
    const place = placeOf(this, idVisit);
    if (place) view.scrollTop = place;
    this.own(handle(() => keepPlace(this, idVisit, view.scrollTop)));
  }

  /** Whatever changes once the sheet stands is work. A visit that can't be looked through opens all the same. */
  async #keepUntouched(): Promise<void> {
    const visits = await this.get('visit-store');
    // The catch covers the marking alone; if the store itself can't be had, init still fails.
    await visits.keepUntouched(this.param('idVisit')).catch((error: unknown) => console.error(error));
  }

  async #readVisit(): Promise<Visit> {
    const visit = await this.requireVisit(this.param('idVisit'));
    return this.get('visit/visit-info-service', (graph) => graph.getVisitDetails(visit));
  }

  async #offerChoices(): Promise<void> {
    const [graph, bulk, validators] = await this.get([
      'visit/visit-info-service',
      'visit-process-service',
      'validator-generator',
    ]);
    const [states, reasons] = await Promise.all([graph.listGeneralStates(), graph.listLeavingReasons()]);
    const choices = reasons.map((reason) => ({ label: reason.get('label'), value: reason.get('id') }));
    // The old state is no row of the list. It is added at the end as a prototype, so that it can
    // be picked like the others.
    this.#view.generalStates = [...states, bulk.getPrevStatePrototype()];
    this.#view.forms = {
      tenantInfosForm: new TenantInfosForm(validators).set('idLeavingReason', 'options', choices),
      initVisitGeneralStateForm: new InitVisitGeneralStateForm(validators),
    };
  }

  /** The sheet shows nothing else of what the rooms hold: that is read once it stands, and is then there for the next screen. */
  #warnOfPrices(visit: Visit): void {
    // The sheet may have been left before the delayed call comes, and then nothing is read for it.
    const warn = async () => {
      if (!this.#view.destroyed) this.#view.setNbWrongVisitWorks((await this.examine(visit)).wrongWorks);
    };
    // The timeout set within the frame callback starts the reading after that frame has had its
    // chance to be painted.
    requestAnimationFrame(() => setTimeout(() => void this.attempt(warn, { failure: FAILURE.READ })));
  }

  /** A state that is not the old one has been noted at this visit: it is not given up unasked. */
  async #mayReplace(state: GeneralState, { levelSelector, replacementSelector }: GeneralStateReach) {
    // Other states replace without a question, and so does the old state if it goes only to
    // elements without one.
    if (state.get('id') !== PREVIOUS.id || replacementSelector === 'withoutState') return true;
    const levels = Object.keys(LEVELS);
    const isReplaced = (element: VisitChildElement) => {
      const { idGeneralState, idPrevGeneralState } = (element as Inspected).toArray();
      // With "visitRoomBuildingTrade" (position 1), rooms (0) and trades (1) are reached and
      // components (2) are not. Of those reached, an element counts if it has a state that differs
      // from its old one; a missing old state differs too.
      const isReached = levels.indexOf(levelOf(element).link) <= levels.indexOf(levelSelector);
      return isReached && idGeneralState && idGeneralState !== idPrevGeneralState;
    };
    let count = 0;
    const look = async () => {
      const home = await this.#readHome();
      count = home ? elementsFrom(home).filter(isReplaced).length : 0;
    };
    // If the home can't be read, the number of losses is unknown and the state is not given.
    if (!(await this.attempt(look, { failure: FAILURE.READ }))) return false;
    return count === 0 || this.#view.askToReplace(count);
  }

  async #giveState(
    state: GeneralState,
    { levelSelector, replacementSelector }: GeneralStateReach,
  ): Promise<void> {
    const [home, bulk] = await Promise.all([this.#readHome(), this.get('visit-process-service')]);
    // Zero adds no flag to the level, and elements that already have a state are then overwritten
    // as well.
    const spared = replacementSelector === 'withoutState' ? bulk.INFO.WITHOUT_STATE : 0;
    if (home)
      await bulk.visitEstateChildsGeneralStateInit(home, state, bulk.INFO[LEVELS[levelSelector]] | spared);
  }

  /** With all that its rooms hold. */
  async #readHome(): Promise<VisitEstate | null> {
    // The content is loaded into this visit, so its home must be taken after the await. The result
    // is null for a visit without a home.
    const visit = await this.requireVisit(this.param('idVisit'));
    await this.get('visit/visit-info-service', (graph) => graph.getVisitContent(visit));
    return visit.get('visitEstate');
  }
}
