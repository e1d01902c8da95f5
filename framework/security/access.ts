import type { Route } from 'orvane/manager/config/RouteConfig';

/** The per-session key under which the stored session keeps whether an inspector is signed in. */
export const LOGGED_KEY = 'logged';

/** In memory only: a reload of the page closes the gate again. */
let administrator = false;

/** Remembers that the administrator gate let the person at the device through, or that this has ended. */
export function setAdministratorAccess(admitted: boolean): void {
  administrator = admitted;
}

/** Whether the person at the device may open a screen. */
export function mayOpen(route: Route): boolean {
  if (route.access === 'everyone') return true;
  if (route.access === 'administrator') return administrator;
  return sessionStorage.getItem(LOGGED_KEY) === 'true';
}
