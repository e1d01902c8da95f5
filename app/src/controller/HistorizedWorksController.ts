/*
 * Shows the view and connects its way back before reading, so the user can leave even when the
 * reading fails. Loading then fills the head bar and the list in turn, and an error in either is
 * handled by the attempt around it.
 */
import Time from 'orvane/benchmark/Time';
import AbstractVisitController, { FAILURE } from 'visit/screen/AbstractVisitController';
import type HistorizedWorksView from 'app/view/HistorizedWorksView';

/** What has been done in the home in past years, as the office knows it. */
export default class HistorizedWorksController extends AbstractVisitController<'HistorizedWorks'> {
  readonly #time = new Time('controller');

  override async init(): Promise<void> {
    this.#time.message('starting init view');
    const view = await this.display(() => import('app/view/HistorizedWorksView'));
    this.#time.message('init view finished');
    this.connect(view, 'view-back', () => this.#back());
    await this.attempt(() => this.#load(view), { failure: FAILURE.READ });
  }

  async #load(view: HistorizedWorksView): Promise<void> {
    const idVisit = this.param('idVisit');
    const [headers, history, homes] = await this.get([
      'visitInventoryOfFixtures-service',
      'visit-historized-work-service',
      'visitEstate-store',
    ]);
    view.initHeadBar(await headers.getVisitHeaderById(idVisit));
    const home = await homes.first({ idVisit });
    // No home gives an empty list, while a failed reading throws past this line and leaves the
    // list unset.
    view.visitHistorizedWorks = home ? await history.getHistorizedWorkList(home) : [];
    this.#time.message('loaded');
  }

  /** The room screen starts anew. */
  #back(): void {
    this.removeContext('idVisitRoom');
    this.redirect('MeetingDetail', { idVisit: this.param('idVisit') });
  }
}
