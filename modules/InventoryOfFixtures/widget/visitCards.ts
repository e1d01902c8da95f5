import type Estate from 'estate/model/entity/Estate';
import VISIT_STATUS from 'visit/base/const/VISIT_STATUS';

/** What the card of the home screen and that of the sheet say alike of a visit. */

export const STATE = {
  FINISHED: 'finished',
  IN_PROGRESS: 'inprogress',
  CANCELED: 'canceled',
  TO_RESCHEDULE: 'toreschedule',
} as const;

export const STATE_TEXTS: Readonly<Record<string, string>> = {
  [STATE.IN_PROGRESS]: 'En cours',
  [STATE.FINISHED]: 'Terminé',
  [STATE.TO_RESCHEDULE]: 'A replanif.',
  [STATE.CANCELED]: 'Annulé',
};

const STATE_OF_STATUS: ReadonlyMap<string | null, string> = new Map([
  [VISIT_STATUS.CANCELLED, STATE.CANCELED],
  [VISIT_STATUS.VALIDATED, STATE.FINISHED],
  [VISIT_STATUS.TORESCHEDULE, STATE.TO_RESCHEDULE],
]);

export function stateOf(status: string | null): string {
  return STATE_OF_STATUS.get(status) ?? STATE.IN_PROGRESS;
}

/** The home's own address, else that of its entrance. */
export function addressLines(house: Estate | null | undefined): [street: string, town: string] {
  const address = house?.get('address') ?? house?.get('addressEstate.address');
  const line = (...parts: ('rue1' | 'rue2' | 'rue3' | 'codePostal' | 'ville')[]) =>
    parts.flatMap((part) => address?.get(part) || []).join(' ');
  return [line('rue1', 'rue2', 'rue3'), line('codePostal', 'ville')];
}
