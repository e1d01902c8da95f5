/*
 * Words the question of a transfer for an earlier or a later visit, and turns the button touched
 * into a promised boolean. Both offers hand their warnings to `#offer`, which builds the message,
 * shows the popup and lets its own answer race with the refusal. The extra button settles that
 * refusal.
 */
import Button from 'core/widget/Button';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import Slot from 'core/widget/popup/Slot';
import { markup } from 'platform/toolkit/markup';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import type Visit from 'visit/base/entity/Visit';

const START = 'Lancer le transfert';

/** Asks whether a visit's content is to be carried into the next one. « Sans transfert » is an answer, the cross is none. */
export default class TransferPopup extends ConfirmationPopup<'popup-cancel'> {
  #refusal = new Slot<false>();

  protected override init(): void {
    super.init();
    this.addActionButtonLeft({ label: 'Sans transfert', color: Button.COLOR.WHITE, signal: 'popup-cancel' });
    this.on('popup-cancel', () => {
      this.hide();
      // Settles the slot of the question now open, since `#offer` replaces it each time.
      this.#refusal.resolve(false);
    });
  }

  /** Seen from the visit that would be filled. */
  offerFrom(previous: Visit, replacesWork: boolean, failedBefore = false): Promise<boolean> {
    const isValidated = previous.get('status') === VISIT_STATUS.VALIDATED;
    return this.#offer('précédente', previous, replacesWork, [
      !isValidated && 'Cette visite précédente n’est pas terminée.',
      failedBefore &&
        'Le transfert n’a pas abouti la dernière fois : sans transfert, la visite s’ouvre telle qu’elle est.',
      replacesWork && 'Ce qui a déjà été saisi dans la visite à ouvrir sera remplacé.',
    ]);
  }

  /** Seen from the visit that has just been validated. */
  offerInto(next: Visit, replacesWork: boolean): Promise<boolean> {
    return this.#offer('future', next, replacesWork, [
      replacesWork && 'Ce qui a déjà été saisi dans cette visite future sera remplacé.',
    ]);
  }

  #offer(when: string, other: Visit, replacesWork: boolean, warnings: (string | false)[]): Promise<boolean> {
    // Warnings that don't apply are false and drop out. For a validated visit with no earlier
    // failure and no work to replace, '' remains and the warning paragraph is left out.
    const warning = warnings.filter(Boolean).join(' ');
    const message = markup`<p>Il existe une visite ${when} sur ce logement (EDL N°${other.get('label')}), souhaitez-vous effectuer un transfert ?</p>
      ${warning && markup`<br><p class="ov-message warning"><span class="ov-icon" data-icon="warning"></span>${warning}</p>`}`;
    const answer = this.show('Transfert', message, START);
    if (replacesWork) this.m_confirm.color = Button.COLOR.RED;
    // A slot already resolved by an earlier refusal would answer the new question with false at
    // once.
    this.#refusal = new Slot();
    return Promise.race([answer, this.#refusal.promise]);
  }
}
