import { getRuntime } from 'orvane/runtime';
import type Visit from 'visit/base/entity/Visit';
import { FAILURE, type default as AbstractVisitController } from 'visit/screen/AbstractVisitController';
import Drafts, { type Place } from './Drafts';
import type HalfWrittenNotice from './HalfWrittenNotice';

/** Whoever has more to finish is told of the first ones. */
const MOST_NAMED = 3;

const WAITING = 'Touchez « Reprendre » pour retrouver votre saisie\u00a0:';

type Screen = Pick<
  AbstractVisitController,
  'attempt' | 'get' | 'pushNotification' | 'redirect' | 'requireVisit'
>;

/**
 * Has a notice name the observations that the inspector has begun and not validated, in one visit or in all, and lead to
 * them. Indexes that are not saved come last.
 */
export default async function tellHalfWritten(
  screen: Screen,
  notice: HalfWrittenNotice,
  visit?: Visit,
): Promise<void> {
  const places = (await draftsOf(screen)).listPlaces(visit);
  notice.text = places.length > 0 ? write(places, !visit) : '';
  notice.m_resume.label = places[0]?.isMeters ? 'Ouvrir les compteurs' : 'Ouvrir l’observation';
  notice.resume = () => void openHalfWritten(screen, visit);
}

/** The popup of the first opens, and once that is settled, the next one follows. */
export async function openHalfWritten(screen: Screen, visit?: Visit): Promise<void> {
  (await draftsOf(screen)).offer(visit);
  await openNext(screen);
}

/** In a closed visit, it waits on the sheet until the visit is taken up. One that can't be opened gives way to the next. */
export async function openNext(screen: Screen): Promise<void> {
  const next = (await draftsOf(screen)).takeOffered();
  if (!next) return;
  const { idVisit, element, isHome, isMeters } = next;
  const open = async () => {
    const { isClosed } = await screen.requireVisit(idVisit);
    if (isClosed) screen.pushNotification(`${WAITING} ${element}.`, 'WARNING');
    const ofElement = isMeters ? 'visit-meter' : 'RoomDetail';
    const route = isClosed || isHome ? 'MeetingDetail' : ofElement;
    // A screen that opens anew keeps its place in the history.
    const replace = getRuntime().routeManager.getCurrentRoute() === route;
    screen.redirect({ route, replace }, { idVisit });
  };
  if (!(await screen.attempt(open, { failure: FAILURE.READ }))) await openNext(screen);
}

function draftsOf(screen: Screen): Promise<Drafts> {
  return screen.get('auth-session', (session) => Drafts.of(session));
}

/** "Observations non enregistrées : Cuisine, Murs ; Entrée." */
function write(places: readonly Place[], namesVisit: boolean): string {
  const name = ({ label, element }: Place) => (namesVisit ? `${element} (EDL n°${label})` : element);
  const [s, more] = [places.length > 1 ? 's' : '', places.length - MOST_NAMED];
  const subject = places.some(({ isMeters }) => isMeters) ? 'Saisie' : 'Observation';
  const names = places.slice(0, MOST_NAMED).map(name).join('\u00a0; ');
  return `${subject}${s} non enregistrée${s}\u00a0: ${names}${more > 0 ? `, et ${more} de plus` : ''}.`;
}
