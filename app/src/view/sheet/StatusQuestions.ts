/*
 * Turns taps on the bottom bar into events of the view, with a question before a visit is finished
 * or cancelled. Finishing takes two passes: the tap emits 'before-visit-validated', and the
 * listener answers by calling `refuse` or `validate`, which emits 'visit-validated' after consent.
 * The status is not changed here; `show` only sets the bar to match the one it is given.
 */
import { markup, type Content } from 'platform/toolkit/markup';
import Button from 'core/widget/Button';
import { unlessClosed } from 'core/widget/popup/closed';
import { ignoreDoubleTap } from 'core/widget/pressed';
import type { Prints } from 'edition/widget/popup/ConfirmationDetailPopup';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import type Visit from 'visit/base/entity/Visit';
import type MeetingDetailView from '../MeetingDetailView';

export interface StatusEvents {
  /** The controller looks at the prices, and answers with a refusal or with the question. */
  'before-visit-validated': [visit: Visit];
  'visit-validated': [visit: Visit];
  'visit-cancelled': [visit: Visit];
  'visit-toReschedule': [visit: Visit, onSuccess: () => void];
  'visit-inProgress': [visit: Visit];
}

const UNFINISHED =
  "Vous ne pouvez pas terminer la visite. Des éléments constituants l'EDL n'ont pas été validés";

/** The bottom bar of the sheet, and what is asked before a visit is finished, cancelled or put off. */
export default class StatusQuestions {
  readonly #view: MeetingDetailView;

  constructor(view: MeetingDetailView) {
    this.#view = view;
    const { m_validationBar: bar, m_cancelConfirmationPopup: cancellation } = view;
    // Added once, here, because the same popup serves every cancellation.
    cancellation.addActionButtonRight({
      label: 'A replanifier',
      color: Button.COLOR.GREY,
      signal: 'to-reschedule',
    });
    // `view.visit` is read at the tap, so the view may be given another visit after this object is
    // built.
    view.connect(bar, 'validate', () => view.emit('before-visit-validated', view.visit));
    view.connect(bar, 'cancel', () => this.#cancel());
    view.connect(bar, 'restore', () => {
      // The same button is about to read "Terminer" or "Annuler". Messages look for the bar itself.
      for (const each of bar.domNode.querySelectorAll('button')) ignoreDoubleTap(each);
      view.emit('visit-inProgress', view.visit);
    });
    // The popup is hidden by the callback and not by the click, so it stays open until the
    // listener reports success.
    view.connect(cancellation, 'to-reschedule', () =>
      view.emit('visit-toReschedule', view.visit, () => cancellation.hide()),
    );
  }

  /**
   * A visit put off counts as cancelled for the bar. Any status other than these and VALIDATED,
   * null included, sets `validate` to false.
   */
  show(status: string | null): void {
    const bar = this.#view.m_validationBar;
    if (status === VISIT_STATUS.CANCELLED || status === VISIT_STATUS.TORESCHEDULE) bar.cancel = true;
    else bar.validate = status === VISIT_STATUS.VALIDATED;
  }

  /**
   * Obsolete works take precedence: with `wrongWorks` at 1 the reason reads "1 bordereau
   * obsolète", and only at 0 is it the general one. `lacks` is listed in both cases.
   */
  refuse(wrongWorks: number, lacks: readonly string[]): void {
    const s = wrongWorks > 1 ? 's' : '';
    const [title, reason] = wrongWorks
      ? ['Impossible de valider la visite', `Vous avez ${wrongWorks} bordereau${s} obsolète${s}`]
      : ['Attention', UNFINISHED];
    const list = lacks.map((lack) => markup`<li>${lack}</li>`);
    void this.#view.showMessage(title, markup`<p>${reason}</p><ul class="lacks" tabindex="0">${list}</ul>`);
  }

  /**
   * Called once nothing forbids finishing. Obsolete prices only change the question, and consent
   * is still enough.
   */
  async validate(codes: Omit<Prints, 'visitFichiers'>, obsoletePrices: number): Promise<void> {
    const view = this.#view;
    const answer = view.m_confirmationDetailPopup.show({
      title: 'Validation de la visite',
      message: validationQuestion(obsoletePrices),
      visitFichiers: view.visit.get('visitIF.visitFichiers') ?? [],
      ...codes,
    });
    // What the popup answers with is not used here. It is turned into true, so that an empty
    // answer does not pass for a closed popup.
    if (await unlessClosed(answer.then(() => true))) view.emit('visit-validated', view.visit);
  }

  async #cancel(): Promise<void> {
    const view = this.#view;
    const { m_cancelConfirmationPopup: question } = view;
    const answer = question.show('Annulation de la visite', 'Voulez-vous annuler la visite ?');
    // Beside a button that only puts the visit off.
    question.m_confirm.color = Button.COLOR.RED;
    // Closing the question emits nothing, and the visit stays as it is.
    if (await unlessClosed(answer)) view.emit('visit-cancelled', view.visit);
  }
}

/**
 * With 0 it is the plain question; 1 gives "1 réparation locative" and 3 gives "3 réparations
 * locatives".
 */
function validationQuestion(obsoletePrices: number): Content {
  if (obsoletePrices === 0) return 'Voulez-vous terminer la visite?';
  const s = obsoletePrices > 1 ? 's' : '';
  return markup`Attention, vous avez <strong>${obsoletePrices} réparation${s} locative${s}</strong> avec des tarifs obsolètes.<br>Voulez-vous tout de même valider la visite?`;
}
