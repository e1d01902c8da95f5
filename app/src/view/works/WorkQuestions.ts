/*
 * Puts the works screen's questions into popups and turns the answers into plain values for the
 * caller. Nothing is deleted or saved here: one method tells which type of work to drop, the other
 * gives an amount. The popups are the template's own widgets, and deletionTitle is read at each
 * question, so it has to be set before one is asked.
 */
import NumberTextBoxInput from 'core/widget/form/input/NumberTextBoxInput';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import PopupForm from 'core/widget/popup/PopupForm';
import YesNoPopup from 'core/widget/popup/YesNoPopup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { CommercialDiscountValues } from 'visit/invOfFix/form/CommercialDiscountForm';
import { shareOf, toCents } from 'work/amounts';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import template from './template/WorkQuestions.html?raw';

const [REPAIR, ORDER] = ['la réparation locative', 'la demande de travaux'];

/** What the works screen asks before it deletes, and the discount. */
export default class WorkQuestions extends AbstractWidget {
  override templateString = template;
  override widgets = { ConfirmationPopup, PopupForm, YesNoPopup };
  m_confirmationPopup!: ConfirmationPopup;
  m_yesNoPopup!: YesNoPopup;
  m_popupCommercialDiscount!: PopupForm<CommercialDiscountValues>;

  deletionTitle = '';

  /** The type to delete of a line's works, null for all of them; nothing when the popup is closed. */
  async askDeletion(count: number, code: string, typeShown: string): Promise<string | null | undefined> {
    // The work on show is named first, so the question starts from what the user is looking at.
    const [shown, other] = typeShown === VISIT_WORK_TYPE.TENANT ? [REPAIR, ORDER] : [ORDER, REPAIR];
    const both = `Vous êtes sur le point de supprimer ${shown} ${code}, voulez-vous également supprimer ${other} associée ?`;
    const deletesAll = await unlessClosed<boolean>(
      count > 1
        ? this.m_yesNoPopup.showDeletion(this.deletionTitle, both)
        : this.m_confirmationPopup.showDeletion(
            this.deletionTitle,
            `Voulez-vous supprimer ${shown} ${code} ?`,
          ),
    );
    // Closing has to be told apart before the test below, where undefined would count as a "no".
    // With a count of 2, "yes" gives null for both works and "no" gives typeShown alone.
    if (deletesAll === undefined) return undefined;
    return deletesAll ? null : typeShown;
  }

  /** The new amount. Closing the popup leaves the promise open. */
  async askDiscount(commercialDiscount: number, totalTenantAmount: number): Promise<number> {
    const popup = this.m_popupCommercialDiscount;
    const percentage = popup.formWidget?.find('commercialDiscountPercentage', NumberTextBoxInput);
    percentage?.setOptions({ addon: '%' });
    const commercialDiscountPercentage = shareOf(commercialDiscount, totalTenantAmount) ?? 0;
    const values = await popup.show({ totalTenantAmount, commercialDiscount, commercialDiscountPercentage });
    // Of the form's values the amount alone goes back; the percentage stays behind.
    return toCents(values.commercialDiscount);
  }
}
