import type AbstractController from 'orvane/mvc/AbstractController';

type Context = Pick<AbstractController, 'getContext' | 'setContext' | 'removeContext'>;

/** The visit whose sheet was shown last, and how far it was scrolled down. */
const PLACE = 'sheetPlace';

/** For the way back from the sections of that visit. */
export function keepPlace(screen: Context, idVisit: number, place: number): void {
  screen.setContext(PLACE, `${idVisit} ${Math.round(place)}`);
}

export function placeOf(screen: Context, idVisit: number): number {
  const [id, place] = (screen.getContext(PLACE) ?? '').split(' ').map(Number);
  return id === idVisit && place ? place : 0;
}

/** Whoever comes from the home screen begins at the head of the sheet. */
export function forgetPlace(screen: Context): void {
  screen.removeContext(PLACE);
}
