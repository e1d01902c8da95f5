/*
 * Turns whatever locks an element into a French sentence that says how to lift the lock, or
 * undefined when nothing does.
 */
import Visit from 'visit/base/entity/Visit';
import { levelOf, type VisitChildElement } from 'visit/estate/elements';
import { lockOf } from 'visit/view/helper/VisitReadOnlyHelper';

const FINISHED = {
  visitRoom: 'Pièce terminée : retirez sa coche dans la liste des pièces pour la modifier.',
  visitRoomBuildingTrade: 'Corps d’état terminé : retirez sa coche pour le modifier.',
  visitRoomComponent: 'Composant terminé : retirez sa coche pour le modifier.',
} as const;

/** Why an element can't be changed, and how it can again. */
export default function reasonOfLock(element: VisitChildElement): string | undefined {
  // The visit is tested first, since it has no entry in FINISHED; the other locks are looked up by
  // their level's link.
  const lock = lockOf(element);
  if (lock instanceof Visit)
    return 'État des lieux clos : touchez « Reprendre » sur sa fiche pour le modifier.';
  return lock && FINISHED[levelOf(lock).link];
}
