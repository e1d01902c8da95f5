import type Visit from 'visit/base/entity/Visit';
import type AbstractVisitController from 'visit/screen/AbstractVisitController';
import Drafts, { type Place } from './Drafts';
import type HalfWrittenNotice from './HalfWrittenNotice';

/** Whoever has more to finish is told of the first ones. */
const MOST_NAMED = 3;

/**
 * Has a notice name the observations that the inspector has begun and not validated, in one visit or in all, and lead to
 * the first of them, whose popup opens. Indexes that are not saved come last.
 */
export default async function tellHalfWritten(
  screen: Pick<AbstractVisitController, 'get' | 'redirect'>,
  notice: HalfWrittenNotice,
  visit?: Visit,
): Promise<void> {
  const drafts = await screen.get('auth-session', (session) => Drafts.of(session));
  const places = drafts.listPlaces(visit);
  const [first] = places;
  notice.text = first ? write(places, !visit) : '';
  notice.m_resume.label = first?.isMeters ? 'Ouvrir les compteurs' : 'Ouvrir l’observation';
  notice.resume = () => {
    if (!first) return;
    drafts.offer(first);
    const ofObservation = first.isHome ? 'MeetingDetail' : 'RoomDetail';
    screen.redirect(first.isMeters ? 'visit-meter' : ofObservation, { idVisit: first.idVisit });
  };
}

/** "Observations non enregistrées : Cuisine, Murs ; Entrée." */
function write(places: readonly Place[], namesVisit: boolean): string {
  const name = ({ label, element }: Place) => (namesVisit ? `${element} (EDL n°${label})` : element);
  const [s, more] = [places.length > 1 ? 's' : '', places.length - MOST_NAMED];
  const subject = places.some(({ isMeters }) => isMeters) ? 'Saisie' : 'Observation';
  const names = places.slice(0, MOST_NAMED).map(name).join('\u00a0; ');
  return `${subject}${s} non enregistrée${s}\u00a0: ${names}${more > 0 ? `, et ${more} de plus` : ''}.`;
}
