/*
 * Loads a visit, has its statement drawn up and hands the result to the view. Three things end in
 * a message instead: a step still open, which the view finds itself, figures older than the visit,
 * and an exception while the visit is loaded or worked out. The order in `#fill` matters, since
 * the warning and the balance are read from the visit that the generation has just brought up to
 * date.
 */
import { dayNumber, parseDay } from 'platform/toolkit/date';
import { markup, type Markup } from 'platform/toolkit/markup';
import plainReason from 'orvane/tool/plainReason';
import { statementOf } from 'statement/balance';
import { warnOfGaps } from 'statement/service/warnings';
import type FinalStatementView from 'statement/view/FinalStatementView';
import type Visit from 'visit/base/entity/Visit';
import AbstractVisitController from 'visit/screen/AbstractVisitController';

const FAILED = 'Le décompte de sortie n’a pas pu être établi.';

/** Works an open visit's statement out anew at each opening, unless it or the office's figures are not ready for that. */
export default class FinalStatementController extends AbstractVisitController<'final-statement'> {
  override async init(): Promise<void> {
    const view = await this.display(() => import('statement/view/FinalStatementView'));
    const idVisit = this.param('idVisit');
    this.connect(view, 'view-back', () => this.redirect('MeetingDetail', { idVisit }));
    try {
      await this.#fill(view, await this.requireVisit(idVisit));
    } catch (error) {
      console.error(FAILED, error);
      // The flag also hides the amounts. Without a plain reason, the general sentence stands
      // alone.
      view.setError(view.ERROR.FAILED, `${FAILED} ${plainReason(error) ?? ''}`);
    }
  }

  async #fill(view: FinalStatementView, visit: Visit): Promise<void> {
    const [statements, parameters, manager] = await this.get([
      'statement/final-statement-service',
      'visit/if/parameter-manager',
      'sync-manager',
    ]);
    // Assigning the visit clears all flags and raises the one for open steps, so it must come
    // before the flag for old figures.
    view.visit = visit;
    const warning = warnOfOldFigures(visit, manager.getLastSynchronizationDate());
    if (warning) view.setError(view.ERROR.SYNCHRO_TOO_OLD, warning);
    // One flag is enough to stop here, before a line is deleted or written.
    if (view.error) return;
    await statements.generateFinalStatement(visit);
    const isKeyTenantWorkManagement = await parameters.isKeyTenantWorkManagement(visit);
    view.warning = warnOfGaps(visit, isKeyTenantWorkManagement);
    view.finalStatement = statementOf(visit, isKeyTenantWorkManagement);
  }
}

/** The office's charges must be of the visit's day at least. */
function warnOfOldFigures(visit: Visit, synchronised: Date | null): Markup | undefined {
  const visitDay = parseDay(visit.get('visitDate') ?? '');
  if (!visitDay || (synchronised && synchronised >= visitDay)) return undefined;
  // Counted up to today, not to the visit: synchronised on the 28th and opened on the 30th gives
  // 2, hence "2 jours". Stays null when no synchronisation is known.
  const days = synchronised && dayNumber(new Date()) - dayNumber(synchronised);
  const age =
    days === null ? 'est de date inconnue' : `est vieille de ${days} ${days > 1 ? 'jours' : 'jour'}`;
  const advice = 'Il est conseillé de synchroniser afin de réactualiser le décompte.';
  return markup`<b>ATTENTION, la dernière synchronisation de la visite ${visit.get('label')} ${age}. ${advice}</b>`;
}
