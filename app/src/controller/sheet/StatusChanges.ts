import { PDF_STATUS, PDF_TYPE } from 'visit/base/const/files';
import type Visit from 'visit/base/entity/Visit';
import Drafts from 'visit/comment/Drafts';
import tellHalfWritten, { openHalfWritten } from 'visit/comment/halfWritten';
import { FAILURE } from 'visit/screen/AbstractVisitController';
import { canTakeOver, isTransferWanted, transfer } from 'visit/screen/transfer';
import type MeetingDetailView from 'app/view/MeetingDetailView';
import type MeetingDetailController from '../MeetingDetailController';

type Change = `${'finish' | 'unfinish' | 'cancel' | 'toReschedule'}VisitProcess`;

const NOT_CHANGED = 'Le statut de la visite n’a pas pu être enregistré.';
const NOT_OFFERED = 'Le transfert vers la visite suivante n’a pas pu être proposé.';

/** Finishes, cancels, puts off and takes up a visit. The view hears of the new status from the visit. */
export default class StatusChanges {
  readonly #screen: MeetingDetailController;
  readonly #view: MeetingDetailView;

  constructor(screen: MeetingDetailController, view: MeetingDetailView) {
    this.#screen = screen;
    this.#view = view;
    screen.connect(view, 'before-visit-validated', (visit) =>
      screen.attempt(() => this.#askToFinish(visit), { failure: FAILURE.READ, covered: true }),
    );
    screen.connect(view, 'visit-validated', async (visit) => {
      if (await this.#change(visit, 'finishVisitProcess')) await this.#handOn(visit);
    });
    screen.connect(view, 'visit-inProgress', async (visit) => {
      if (await this.#change(visit, 'unfinishVisitProcess')) await openHalfWritten(screen, visit);
    });
    screen.connect(view, 'visit-cancelled', (visit) => this.#change(visit, 'cancelVisitProcess'));
    screen.connect(view, 'visit-toReschedule', async (visit, onSuccess) => {
      if (await this.#change(visit, 'toRescheduleVisitProcess')) onSuccess();
    });
  }

  /** A status that could not be saved is put back by the service. */
  async #change(visit: Visit, change: Change): Promise<boolean> {
    const save = () =>
      this.#screen.get('visit/if/visit-process-service', (process) => process[change](visit));
    const follow = async () => {
      const [graph, session] = await this.#screen.get(['visit/visit-info-service', 'auth-session']);
      await graph.followVisitStatus(visit);
      // Whoever finishes a visit has been told of the indexes that are not saved. In one that is cancelled, they wait.
      if (change === 'finishVisitProcess') (await Drafts.of(session)).keepIndexes(visit, []);
    };
    // Its statement is brought up to date first: what is being closed must stay as it was agreed.
    const covered = change === 'finishVisitProcess';
    const corrects = change === 'unfinishVisitProcess';
    const isSaved = await this.#screen.attempt(save, { failure: NOT_CHANGED, covered, corrects });
    if (isSaved) await this.#screen.attempt(follow, { failure: FAILURE.READ });
    return isSaved;
  }

  async #askToFinish(visit: Visit): Promise<void> {
    const record = visit.get('visitIF');
    const [{ wrongWorks, lacks }] = await Promise.all([
      this.#screen.examine(visit),
      tellHalfWritten(this.#screen, this.#view.m_confirmationDetailPopup.m_halfWritten, visit),
      record && this.#screen.get('visit-file-service', (files) => files.findVisitFichier(record)),
    ]);
    if (lacks.length > 0) this.#view.refuseValidation(wrongWorks, lacks);
    else this.#view.showVisitConfimationDetailPopup(PDF_TYPE, PDF_STATUS);
  }

  /** Whatever becomes of the transfer, the visit is validated. A next one that has taken over before gets what was corrected. */
  async #handOn(visit: Visit): Promise<void> {
    const screen = this.#screen;
    const next = visit.get('nextVisit');
    if (!canTakeOver(next) || !(await this.#isTransferWanted(next))) return;
    await transfer(screen, visit, next, 'Transfert vers la visite suivante…');
    if (this.#view.destroyed) return;
    await screen.attempt(() => screen.readAgain(), { failure: FAILURE.READ });
    screen.hideProgressIndicator();
  }

  async #isTransferWanted(next: Visit): Promise<boolean> {
    let isWanted = false;
    const ask = async () => {
      isWanted = await isTransferWanted(
        this.#screen,
        next,
        ({ replacesWork }) =>
          !this.#view.destroyed && this.#view.displayVisitCopyConfirmationPopup(next, replacesWork),
      );
    };
    await this.#screen.attempt(ask, { failure: NOT_OFFERED, corrects: false });
    if (!isWanted) console.log('Transfer failed!');
    return isWanted;
  }
}
