/*
 * Runs the inspection screen of a visit: it loads the visit and the company's settings, fills the
 * view, and stores what the inspector changes. During init the forms and the handlers are set up
 * before the view receives the visit, since that is what fills the screen. From then on the view's
 * events lead to small methods, and changes to existing elements go through one save that restores
 * an element when its write fails. The session context carries the room and the scroll position
 * over a detour to the works, and is cleared on any other way out.
 */
import Time from 'orvane/benchmark/Time';
import { required } from 'orvane/db/MissingRowError';
import { timeToRead } from 'orvane/widget/notification/Notification';
import type GeneralState from 'core/entity/GeneralState';
import type Localization from 'core/entity/Localization';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import type Visit from 'visit/base/entity/Visit';
import type VisitGraph from 'visit/base/service/VisitInfoService';
import CommentEditor from 'visit/comment/CommentEditor';
import {
  elementsFrom,
  kindOf,
  levelOf,
  roomOf,
  type Inspected,
  type VisitChildElement,
} from 'visit/estate/elements';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import { localizationOptions } from 'visit/estate/form/inputs';
import VisitBuildingTradeForm from 'visit/estate/form/VisitBuildingTradeForm';
import VisitComponentForm from 'visit/estate/form/VisitComponentForm';
import VisitRoomForm from 'visit/estate/form/VisitRoomForm';
import GeneralStateForm from 'visit/invOfFix/form/GeneralStateForm';
import AbstractVisitController, { FAILURE } from 'visit/screen/AbstractVisitController';
import { canPriceWorks } from 'visit/screen/rules';
import type RoomDetailView from 'app/view/RoomDetailView';
import Additions from './room/Additions';
import reasonOfLock from './room/reasonOfLock';

/** Where the inspector was, for the way back from the works: the room, and how far it was scrolled. */
const CONTEXT = { ROOM: 'idVisitRoom', POSITION: 'posY' } as const;

/** The inspection itself: states, ticks and observations of rooms, building trades and components. */
export default class RoomDetailController extends AbstractVisitController<'RoomDetail'> {
  readonly #time = new Time('RoomDetailController', true);
  /**
   * This field and the next two are filled during init, the comment editor last, in #initHandles.
   * A method that uses them must not run before that.
   */
  #view!: RoomDetailView;
  #graph!: VisitGraph;
  #comments!: CommentEditor;
  /** Whether an element is finished by being given a state. */
  #autoValidates = true;
  /** Whether the inspector is to find the same place again. */
  #returns = false;
  /**
   * Reasons whose message is still standing. Each is removed by its own timer in #tellOfLock.
   */
  readonly #toldReasons = new Set<string>();

  /** All is read before the view is made, which a slow tablet would otherwise draw twice: empty, then full. */
  override async init(): Promise<void> {
    const [graph, validators] = await this.get(['visit/visit-info-service', 'validator-generator']);
    this.#graph = graph;
    this.#time.message('service loaded');
    const visit = await this.requireVisit(this.param('idVisit'));
    this.#time.message('recuperation data');
    // The visit's content has no name in the result, but it must be awaited here: the home that is
    // required further down comes with it.
    const [company, states, localizations] = await Promise.all([
      this.#readCompany(visit),
      graph.listGeneralStates(),
      graph.listLocalizations(),
      graph.getVisitContent(visit),
    ]);
    this.#time.message('data loaded');
    const view = (this.#view = await this.display(() => import('app/view/RoomDetailView')));
    this.#time.message('view loaded');
    this.#autoValidates = company.autoValidates;
    // This and the settings below are given before the visit, so that the view already knows them
    // when it fills itself.
    view.idVisitRoomContext = this.#readContext(CONTEXT.ROOM);
    view.worksButtonEnabled = company.pricesWorks;
    view.componentLocalizationShowed = company.showsLocalization;
    view.readOnlyMode = company.isConsulted;
    this.#initForms(validators, states, localizations);
    // Has to come before the search for an interrupted comment, because it creates the comment
    // editor.
    this.#initHandles();
    // A function, so the elements are listed when the editor asks for them and not fixed at this
    // point.
    const elements = () => elementsFrom(required(visit.get('visitEstate'), 'Logement'));
    const [interrupted] = await Promise.all([
      this.#comments.findInterrupted(elements),
      this.#offerAdditions(visit, company.defaultLocalization),
    ]);
    // Whoever has left meanwhile has no screen to fill.
    if (view.destroyed) return;
    // A comment that was cut short decides which room opens, ahead of the room kept in the
    // context.
    if (interrupted) view.idVisitRoomContext = roomOf(interrupted)?.get('id') ?? null;
    view.visit = visit;
    // Not awaited: init ends while the comment is taken up again.
    void this.#comments.resume(elements);
    const y = this.#readContext(CONTEXT.POSITION);
    // Scrolling must wait until the visit is in the view, as there is nothing to scroll before. A
    // position of 0 is read as null and needs no scrolling.
    if (y) view.scrollableViewPos = { y };
    this.#time.message('init finished');
  }

  /** The device's own way back ends here too: the next visit would open on a room that it doesn't have. */
  override uninitialize(): void {
    // The flag is set on the way to the works alone, so any other departure removes both the room
    // and the position.
    if (!this.#returns) for (const key of Object.values(CONTEXT)) this.removeContext(key);
  }

  #initForms(validators: ValidatorGenerator, states: GeneralState[], localizations: Localization[]): void {
    this.#time.message('form instantiation...');
    const places = localizationOptions(localizations);
    const forms = {
      visitRoomForm: new VisitRoomForm(validators),
      visitComponentForm: new VisitComponentForm(validators).set('idLocalization', 'options', places),
      visitBuildingTradeForm: new VisitBuildingTradeForm(validators),
      generalStateForm: new GeneralStateForm(validators),
    };
    // All four forms offer the same states, so a new form that is added to the object above gets
    // them as well.
    for (const form of Object.values(forms)) form.set('idGeneralState', 'states', states);
    this.#time.message('form instantiated');
    this.#view.m_forms.forms = forms;
    this.#view.m_selections.visitRoomForm = forms.visitRoomForm;
    this.#view.m_visitRoomDetail.generalStates = states;
    this.#time.message('form setted in view');
  }

  /** How the company wants its inspectors to work. */
  async #readCompany(visit: Visit) {
    const parameters = await this.get('visit/if/parameter-manager');
    // The names follow the order of the calls below; a new parameter must be put at the same place
    // in both lists.
    const [defaultLocalization, isConsulted, showsLocalization, autoValidates, mode, schedule] =
      await Promise.all([
        parameters.getDefaultLocalization(visit),
        parameters.isConsultationMode(visit),
        parameters.isComponentLocalizationShowed(visit),
        parameters.isObservationAutoValidationEnable(visit),
        parameters.getTenantWorkMode(visit),
        this.readPriceSchedule(visit),
      ]);
    // Works can be priced depending on both the company's schedule and its way of handling the
    // tenant's works, so neither is enough for the button.
    const pricesWorks = canPriceWorks(schedule.reference, mode);
    return { defaultLocalization, isConsulted, showsLocalization, autoValidates, pricesWorks };
  }

  async #offerAdditions(visit: Visit, defaultLocalization: Localization | null): Promise<void> {
    const [rooms, trades, components] = await this.get([
      'visitRoom-store',
      'visitRoomBuildingTrade-store',
      'visitRoomComponent-store',
    ]);
    // Needs the loaded content of the visit; without a home, required stops the start of the
    // screen here.
    const home = required(visit.get('visitEstate'), 'Logement');
    const needs = {
      graph: this.#graph,
      rooms,
      trades,
      components,
      home,
      defaultLocalization,
      time: this.#time,
    };
    new Additions(this, this.#view, needs).start();
  }

  /**
   * Joins the events of the view and of its questions to the methods below. Events from the
   * questions arrive once the inspector has answered, so their handlers save, spread or delete
   * without asking again.
   */
  #initHandles(): void {
    const [view, questions] = [this.#view, this.#view.m_confirmations];
    const comments = (this.#comments = new CommentEditor(this, view.m_commentDialogs));
    // Leaves without setting #returns, so the room and the position are forgotten.
    this.connect(view, 'view-back', () => this.redirect('MeetingDetail', { idVisit: this.param('idVisit') }));
    this.connect(view, 'visitRoom-selected', (room) => this.#show(room));
    this.connect(view, 'visitRoomChild-details', (element) => this.#goToWorks(element));

    this.connect(view, 'visitRoom-validation', (room) => this.#saveTick(room));
    this.connect(view, 'visitRoom-update', (room) => this.#save(room));
    this.connect(view, 'visitRoomComponent-update', (component) => this.#save(component));
    this.connect(view, 'visitRoomChild-validation', (element) => this.#saveTick(element));
    // Comes from a locked element: nothing is saved, the inspector is just told why.
    this.connect(view, 'visitRoomChild-refused', (element) => this.#tellOfLock(element));
    this.connect(view, 'generalState-update', (element, labelled) =>
      this.#askState(element, labelled?.get('label')),
    );
    this.connect(questions, 'visitRoom-state', (room) => this.#save(room));
    this.connect(questions, 'initializeGeneralState', (holder, all) => this.#spreadState(holder, all));
    this.connect(questions, 'visitRoomChild-delete', (element) => this.#delete(element));

    this.connect(view, 'visitComments-show', (element) => comments.edit(element));
    this.connect(view, 'oldVisitComment-show', (element) => comments.showOld(element));
    this.connect(view, 'photo-requestQuickAccess', (room) => comments.photograph(room));
  }

  /**
   * Tells whether the write succeeded, which #saveTick and #spreadState need to know before they
   * go on. The element is handed over as the one to restore if it failed.
   */
  #save(element: VisitChildElement): Promise<boolean> {
    return this.attempt(() => this.#graph.saveVisitChildElement(element), { restore: element });
  }

  /** A tick on a trade or a component without a state says that nothing has changed since the visit before. */
  async #saveTick(element: VisitChildElement): Promise<void> {
    const inspected: Inspected = element;
    const previous = inspected.get('prevGeneralState');
    // A door without a state but with previous state 1 is stored with state 1 and its tick. A
    // state given during this visit is never replaced, and a room is left without one.
    if (previous && !inspected.get('idGeneralState') && !(element instanceof VisitRoom))
      inspected.set('generalState', previous);
    // Gaps are told only after a tick that was stored, not when one is taken back or when the
    // write failed.
    if ((await this.#save(element)) && inspected.get('finished')) this.#tellOfGaps(element);
  }

  /** What lies under a tick is not ticked with it, and without a state nothing of it is printed. */
  #tellOfGaps(holder: VisitChildElement): void {
    // The list from elementsFrom includes the holder itself, which must not count as a gap below
    // its own tick.
    const isBare = (element: Inspected) => element !== holder && !element.get('idGeneralState');
    const count = elementsFrom(holder).filter(isBare).length;
    const gap = count > 1 ? `${count} éléments n’ont pas d’état.` : '1 élément n’a pas d’état.';
    // A kitchen whose plumbing and tap have no state gives "Cuisine : 2 éléments n’ont pas
    // d’état." With a count of 0 nothing is said.
    if (count > 0) this.pushNotification(`${kindOf(holder).label} : ${gap}`, 'WARNING');
  }

  /** Once for as long as the message stands, however often the lock is touched. */
  #tellOfLock(element: VisitChildElement): void {
    const reason = reasonOfLock(element);
    if (!reason || this.#toldReasons.has(reason)) return;
    this.#toldReasons.add(reason);
    // Frees the reason when the time to read it is over, so that a later touch tells it again.
    setTimeout(() => this.#toldReasons.delete(reason), timeToRead(reason));
    this.pushNotification(reason);
  }

  async #askState(element: VisitChildElement, title: string | null = null): Promise<void> {
    const inspected: Inspected = await this.#view.m_forms.displayGeneralStateSelectionPopup(element, title);
    // With automatic validation, state 1 gives 1 and no state gives 0. Without it the result is 0
    // in both cases, so changing the state of a ticked element also removes its tick.
    inspected.set('finished', Number(this.#autoValidates && Boolean(inspected.get('idGeneralState'))));
    // It shows before it is saved; a failure puts it back.
    inspected.attach('generalState', await this.#graph.getGeneralState(inspected.get('idGeneralState')));
    // Draws the new state and tick before the write, which may take a moment.
    element.refresh();
    await this.#save(element);
  }

  /** Each trade before its components, up to the first that fails. A room keeps its own state, and all keep their ticks. */
  async #spreadState(holder: VisitRoom | VisitRoomBuildingTrade, all: boolean): Promise<void> {
    const source: Inspected = holder;
    // A kitchen without a state of its own but with a previous 2 spreads 2.
    const state = source.get('generalState') ?? source.get('prevGeneralState');
    void this.showProgressIndicator();
    for (const element of elementsFrom(holder)) {
      const inspected: Inspected = element;
      // The room is in its own list and is skipped here. Unless all are wanted, so is whatever
      // already has a state.
      if (element instanceof VisitRoom || (!all && inspected.get('idGeneralState'))) continue;
      inspected.set('generalState', state);
      // Saved one after the other, so a failure leaves those before it stored and those after it
      // untouched. The break still reaches the line that hides the indicator.
      if (!(await this.#save(element))) break;
    }
    this.hideProgressIndicator();
  }

  /** With its works and all else that hangs on it; only a room holds enough to keep the inspector waiting. */
  async #delete(element: VisitChildElement): Promise<void> {
    // Listed before the deletion, while all that hangs on the element can still be found from it.
    const deleted = elementsFrom(element);
    const remove = () =>
      this.get('visit/invOfFix/CommercialDiscountService', (service) => {
        if (element instanceof VisitRoom) return service.deleteVisitRoom(element);
        if (element instanceof VisitRoomBuildingTrade) return service.deleteVisitRoomBuildingTrade(element);
        return service.deleteVisitRoomComponent(element);
      });
    const options = { failure: FAILURE.DELETE, covered: element instanceof VisitRoom };
    // The comments are dropped only once the deletion has succeeded; after a failure the elements
    // are still there and keep theirs.
    if (await this.attempt(remove, options)) this.#comments.forget(deleted);
  }

  #show(room: VisitRoom): void {
    const time = new Time('visitRoom selection');
    // Kept at every change of room, so the way back from the works finds the room shown last.
    this.setContext(CONTEXT.ROOM, Number(room.get('id')));
    this.#view.visitRoomSelected = room;
    time.message('end');
  }

  #goToWorks(element: VisitChildElement): void {
    // Must be set before the redirect, because uninitialize looks at it to decide whether the
    // place is kept.
    this.#returns = true;
    this.setContext(CONTEXT.POSITION, this.#view.scrollableViewPos.y);
    // The name of the second parameter depends on the level: for a tap it is idVisitRoomComponent,
    // with the id of that row.
    this.redirect('WorksDetail', {
      idVisit: this.param('idVisit'),
      [levelOf(element).id]: (element as Inspected).get('id'),
      showVisitWorkCreationForm: true,
    });
  }

  #readContext(key: string): number | null {
    // A missing or unreadable value gives NaN, which becomes null, and so does 0. The text "36"
    // gives 36.
    return Number.parseInt(this.getContext(key) ?? '', 10) || null;
  }
}
