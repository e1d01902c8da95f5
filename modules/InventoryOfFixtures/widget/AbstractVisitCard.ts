/*
 * Gives visit cards their shared texts: the type of report, the kind of home, the address and the
 * way to the door. showWayTo reads them from an estate and assigns the setters, which write to the
 * template's slots through write. The four steps of the way differ: they are collected in #way and
 * rebuilt as one line at each change. Apart from that, stateOf turns a visit's status into the
 * state that a card shows.
 */
import type { Events } from 'platform/toolkit/Evented';
import { markup, setContent, type Content } from 'platform/toolkit/markup';
import AbstractWidget from 'read-only/AbstractWidget';
import type Estate from 'estate/model/entity/Estate';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import VisitType from 'invOfFix/const/VisitType';
import visitTypeLabel from 'invOfFix/const/visitTypeLabel';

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

/**
 * INGOING is left out on purpose of the lookup: it falls to the default in stateOf.
 */
const STATE_OF_STATUS: ReadonlyMap<string | null, string> = new Map([
  [VISIT_STATUS.CANCELLED, STATE.CANCELED],
  [VISIT_STATUS.VALIDATED, STATE.FINISHED],
  [VISIT_STATUS.TORESCHEDULE, STATE.TO_RESCHEDULE],
]);

export function stateOf(status: string | null): string {
  // A null or unknown status also counts as in progress: 'V' gives 'finished', 'E' and null give
  // 'inprogress'.
  return STATE_OF_STATUS.get(status) ?? STATE.IN_PROGRESS;
}

export type Text = string | null | undefined;

/** What the card of the home screen and that of the sheet say alike of a visit. Each text has its `data-slot`. */
export default abstract class AbstractVisitCard<E extends Events> extends AbstractWidget<E> {
  static readonly TYPE = VisitType;
  static readonly STATE = STATE;

  /**
   * The order of these keys is the order on the card. Assigning a key that exists keeps its place,
   * so the setters may run in any order.
   */
  readonly #way: Record<string, Content> = { Ensemble: '', Adresse: '', Etage: '', Porte: '' };

  set type(code: Text) {
    this.write('type', visitTypeLabel(code));
  }

  set houseTypeLabel(label: Text) {
    this.write('houseTypeLabel', label);
  }

  set digicode(code: Text) {
    this.write('digicode', code);
  }

  set address1(line: Text) {
    this.write('address1', line);
  }

  set address2(line: Text) {
    this.write('address2', line);
  }

  set building(code: Text) {
    this.#writeWay('Ensemble', code);
  }

  set stairs(code: Text) {
    this.#writeWay('Adresse', code);
  }

  set floor(code: Text) {
    // The helper hands over its formatter in a callback; whenever that runs, the line is rebuilt
    // with the steps known by then.
    void this.helper('floor', (write) => this.#writeWay('Etage', write(code)));
  }

  set location(door: Text) {
    this.#writeWay('Porte', door);
  }

  /**
   * Read back from the slots, so it is only of use once the address has been written.
   */
  protected get addressLines(): [street: string, town: string] {
    return [this.slot('address1').textContent, this.slot('address2').textContent];
  }

  /** What kind of home it is, and how to get there. Without an address of its own it has that of its entrance. */
  protected showWayTo(house: Estate | null): void {
    const entrance = house?.get('addressEstate');
    // Only a null or undefined address falls back to the entrance's; an address with blank fields
    // is kept.
    const address = house?.get('address') ?? entrance?.get('address');
    // Every field is assigned, even for a null house, so that nothing of an earlier home stays on
    // the card.
    this.houseTypeLabel = house?.houseDetail?.get('houseType.label');
    this.digicode = entrance?.addressDetail?.get('digicode');
    this.address1 = words(address?.get('rue1'), address?.get('rue2'), address?.get('rue3'));
    this.address2 = words(address?.get('codePostal'), address?.get('ville'));
    this.building = house?.get('buildingEstate.code');
    this.stairs = entrance?.get('code');
    this.floor = house?.get('floorEstate.code');
    this.location = house?.houseDetail?.get('location');
  }

  /** An optional line goes with its text. */
  protected write(name: string, content: Content): void {
    const slot = this.slot(name);
    setContent(slot, content);
    // This must follow setContent, since it judges by the text now in the slot. The slot itself
    // may be the optional element, or any ancestor.
    slot.closest('.optional')?.toggleAttribute('hidden', !slot.textContent);
  }

  protected slot(name: string): HTMLElement {
    // The cast hides a null: a template must have a slot for each name that is written, or write
    // fails.
    return this.domNode.querySelector(`[data-slot="${name}"]`) as HTMLElement;
  }

  /** Each step keeps the sign that parts it from the next, so that no line begins with one. */
  #writeWay(name: string, text: Content): void {
    this.#way[name] = text;
    // Drops null and empty steps but keeps a 0, because the test is made on the text: '0' is not
    // empty.
    const steps = Object.entries(this.#way).filter(([, known]) => String(known ?? ''));
    const sign = markup` <span aria-hidden="true">°</span>`;
    // The sign goes inside the span of the step before it, and the last step has none. With
    // building A and door 12 alone, the line reads "Ensemble A ° Porte 12".
    const line = steps.map(
      ([step, known], rank) =>
        markup`<span>${step} <b>${known}</b>${rank < steps.length - 1 ? sign : ''}</span> `,
    );
    this.write('way', markup`${line}`);
  }
}

/**
 * Skips missing parts, so they leave no double spaces: '3 rue Haute', null and 'Bloc B' give '3
 * rue Haute Bloc B'.
 */
function words(...parts: Text[]): string {
  return parts.filter(Boolean).join(' ');
}
