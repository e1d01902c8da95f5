import { getDate } from 'core/tool/day';
import { elementsFrom, type VisitChildElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

/**
 * What has been put into a home since an earlier visit. That visit has not seen it: it stays as the office has prepared
 * it, and what it has replaced is not carried over.
 */
export default class Renewal {
  readonly #new = new Set<VisitChildElement>();
  readonly #replaced = new Set<VisitChildElement>();

  constructor(source: VisitEstate, destination: VisitEstate, day: string | null) {
    if (!day) return;
    // A visit may come before the official day of what it has seen, as in a new building.
    const seen = new Set(elementsFrom(source).map(kindAndDay));
    for (const element of elementsFrom(destination))
      if (dayOf(element) > day && !seen.has(kindAndDay(element))) this.#new.add(element);
    if (this.#new.size) this.#findReplaced(source, destination);
  }

  isNew(element: VisitChildElement): boolean {
    return this.#new.has(element);
  }

  isReplaced(element: VisitChildElement): boolean {
    return this.#replaced.has(element);
  }

  #findReplaced(source: VisitEstate, destination: VisitEstate): void {
    for (const room of source.get('visitRooms') ?? []) {
      const now = [...(destination.get('visitRooms') ?? [])].filter(
        (other) => kindOf(other) === kindOf(room),
      );
      this.#compare(room, now, () => true);
      const components = now.flatMap(componentsOf);
      for (const component of componentsOf(room))
        this.#compare(component, components, (other) => isSameComponent(component, other));
    }
  }

  /** Replaced is what the home no longer has, but something new of its kind. */
  #compare<E extends VisitChildElement>(old: E, now: readonly E[], isSame: (other: E) => boolean): void {
    const isStill = now.some((other) => !this.isNew(other) && isSame(other));
    const hasNew = now.some((other) => this.isNew(other) && (isSame(other) || kindOf(other) === kindOf(old)));
    if (!isStill && hasNew) this.#replaced.add(old);
  }
}

/** Without the office's reference, one component of a kind can't be told from another. */
export function isSameComponent(one: VisitRoomComponent, other: VisitRoomComponent): boolean {
  return one.get('referenceEstateComponent') ? haveSameReference(one, other) : kindOf(one) === kindOf(other);
}

/** Whether two visits have inspected the very same component. An empty reference names none. */
export function haveSameReference(one: VisitRoomComponent, other: VisitRoomComponent): boolean {
  const reference = one.get('referenceEstateComponent');
  return Boolean(reference) && reference === other.get('referenceEstateComponent');
}

function componentsOf(room: VisitRoom): VisitRoomComponent[] {
  return elementsFrom(room).filter((element) => element instanceof VisitRoomComponent);
}

function kindOf(element: VisitChildElement): string {
  if (element instanceof VisitRoom) return `room ${element.get('idRoom')}`;
  return element instanceof VisitRoomComponent ? `component ${element.get('idComponent')}` : 'trade';
}

function kindAndDay(element: VisitChildElement): string {
  return `${kindOf(element)} ${dayOf(element)}`;
}

/** Since when it is in service; a building trade has no such day. */
function dayOf(element: VisitChildElement): string {
  if (element instanceof VisitRoom) return getDate(element.get('commissioningDate')) ?? '';
  return element instanceof VisitRoomComponent ? (getDate(element.get('commissioningDate')) ?? '') : '';
}
