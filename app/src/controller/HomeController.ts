import { subscribe } from 'platform/toolkit/hub';
import Queue from 'orvane/base/Queue';
import Time from 'orvane/benchmark/Time';
import { currentGeneration } from 'orvane/db/generation';
import { openLayer } from 'orvane/manager/layers';
import type { PlainRoute } from 'orvane/manager/routes';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import type Visit from 'visit/base/entity/Visit';
import Drafts from 'visit/comment/Drafts';
import tellHalfWritten from 'visit/comment/halfWritten';
import AbstractVisitController, { FAILURE } from 'visit/screen/AbstractVisitController';
import { awaitsTransfer, isTransferWanted, transfer } from 'visit/screen/transfer';
import type HomeView from 'app/view/HomeView';
import { forgetPlace } from './sheet/place';

/** The day of the visit that was opened last. */
const VISIT_DATE = 'visitDate';

/** The inspector's planner, and the way into every visit. */
export default class HomeController extends AbstractVisitController<'Home'> {
  readonly #time = new Time('HomeController', true);
  /** One after another: the last one counts. */
  readonly #loads = new Queue();
  /** To which the visits on display belong. */
  #generation = currentGeneration();
  #isOpening = false;

  override async init(): Promise<void> {
    const view = await this.display(() => import('app/view/HomeView'));
    this.#time.message('view loaded');
    view.visitDateContext = this.getContext(VISIT_DATE);
    forgetPlace(this);
    this.connect(view, 'visit-open', (visit) => this.#open(view, visit));
    this.connect(view, 'synchro', () => this.#leave('synchro'));
    this.connect(view, 'disconnect-asked', async () => {
      await tellHalfWritten(this, view.m_halfWritten);
      await view.askToSignOut();
    });
    this.connect(view, 'disconnect', () => this.#signOut());
    // The sign-in lies behind the day, and forgets who was there.
    this.own(
      openLayer(
        () => view.emit('disconnect-asked'),
        (goesBack) => goesBack,
      ),
    );
    for (const topic of ['sync-service/logout', 'sync-service/finished', 'sync-service/error'] as const)
      this.own(subscribe(topic, () => void this.#followRun(view)));
    await this.#load(view);
    this.#time.message('init finished');
  }

  /** A synchronisation goes on beside this screen, up to its end: no visit of before its import may stay. */
  async #followRun(view: HomeView): Promise<void> {
    const manager = await this.get('sync-manager');
    if (manager.isErrorOnImportData()) return this.redirect('synchro');
    view.lastSynchronizationDate = manager.getLastSuccessDate();
    if (this.#generation !== currentGeneration()) await this.#load(view);
  }

  #load(view: HomeView): Promise<void> {
    return this.#loads.run(() => this.#read(view));
  }

  async #read(view: HomeView): Promise<void> {
    this.#generation = currentGeneration();
    const [session, manager, graph] = await this.get([
      'auth-session',
      'sync-manager',
      'visit/visit-info-service',
    ]);
    this.#time.message('services loaded');
    session.load();
    view.fullname = [session.get('firstname'), session.get('lastname')].filter(Boolean).join(' ');
    view.lastSynchronizationDate = manager.getLastSuccessDate();
    try {
      view.calendar = await graph.listCoworkerVisits(session.get('id'));
      this.#time.message('data loaded');
    } catch (error) {
      // A device that has never been synchronised has no tables to read.
      if (!manager.getLastSynchronizationDate()) return;
      console.error('Error while loading visits', error);
      view.error = error;
    }
  }

  async #open(view: HomeView, visit: Visit): Promise<void> {
    if (this.#isOpening) return;
    this.#isOpening = true;
    // A transfer writes before the visit's own screen opens.
    const instead = await this.get('synchro/visit-guard', (guard) => guard.instead());
    if (instead) return this.redirect(instead);
    if (awaitsTransfer(visit) && !(await this.#carryOver(view, visit))) {
      this.hideProgressIndicator();
      this.#isOpening = false;
      return;
    }
    this.setContext(VISIT_DATE, visit.get('visitDate') ?? '');
    this.redirect('MeetingDetail', { idVisit: Number(visit.get('id')) });
  }

  /** Whether the visit can be opened: after its transfer, or without one that the inspector has refused. */
  async #carryOver(view: HomeView, visit: Visit): Promise<boolean> {
    let previous: Visit | null = null;
    let isWanted: boolean | undefined;
    const decide = async () => {
      void this.showProgressIndicator();
      // One between the two may have been begun since the day was listed.
      await this.get('visit/visit-info-service', (graph) => graph.followVisitStatus(visit));
      previous = visit.get('previousVisit');
      isWanted = previous !== null && (await this.#isWanted(view, previous, visit));
    };
    await this.attempt(decide, { failure: FAILURE.READ });
    if (!previous || !isWanted) return isWanted === false;
    if (await transfer(this, previous, visit, 'Transfert de la visite précédente…')) return true;
    // What it has written is read with the rest.
    await this.#load(view);
    return false;
  }

  /** A visit that is validated is carried unasked into one without work. */
  #isWanted(view: HomeView, previous: Visit, visit: Visit): Promise<boolean> {
    return isTransferWanted(this, visit, ({ replacesWork, failedBefore }) => {
      const isValidated = previous.get('status') === VISIT_STATUS.VALIDATED;
      if (isValidated && !replacesWork && !failedBefore) return true;
      this.hideProgressIndicator();
      return view.displayVisitCopyConfirmationPopup(previous, replacesWork, failedBefore);
    });
  }

  /** What the inspector has begun to write and left there goes with them. */
  async #signOut(): Promise<void> {
    (await this.get('auth-session', (session) => Drafts.of(session))).settleAll();
    return this.#leave('auth');
  }

  /** Whoever comes back may be someone else, or find other data. */
  async #leave(route: PlainRoute): Promise<void> {
    const [graph, readings] = await this.get(['visit/visit-info-service', 'VisitIFSpecific-service']);
    graph.clearCache();
    readings.clearMeterCache();
    this.redirect(route);
  }
}
