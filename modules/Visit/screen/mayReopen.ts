import { unlessClosed } from 'core/widget/popup/closed';
import type ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import type Visit from 'visit/base/entity/Visit';

/** Asks before a part of a closed visit is taken up, since the visit goes with it. An open one needs no question. */
export default async function mayReopen(
  popup: ConfirmationPopup,
  visit: Visit | undefined,
): Promise<boolean> {
  if (!visit?.isClosed) return true;
  const state = visit.get('status') === VISIT_STATUS.VALIDATED ? 'terminée' : 'annulée';
  const message = `Cette visite est ${state}. La reprendre la remet en cours et recalcule ses réparations aux tarifs du jour.`;
  return (await unlessClosed(popup.show('Reprise de la visite', message, 'Reprendre la visite'))) ?? false;
}
