import { keepDraft, readDrafts } from 'platform/database/drafts';
import SharedLoad from 'orvane/base/SharedLoad';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import { isMadeOnDevice } from 'orvane/db/AbstractSqlStore';
import type AuthSession from 'orvane/security/AuthSession';
import type { UnsavedIndex } from 'invOfFix/widget/list/VisitMeterDetailList';
import type Visit from 'visit/base/entity/Visit';
import {
  isChildElement,
  levelOf,
  pathTo,
  visitOf,
  type VisitChildElement,
  type VisitElement,
} from 'visit/estate/elements';
import type { inspected } from 'visit/estate/entity/inspected';
import Photo from 'visit/invOfFix/entity/Photo';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import labelOf from './labelOf';

/** What the popup opens with in the place of what is stored. */
export interface Draft {
  readonly text?: string | null;
  readonly picture?: Photo | null;
}

/** A picture of some megabytes has an entry of its own: it is written once, and not with each letter. */
const PICTURE = ' picture';

/** Where a draft waits, in words that outlast the rows. */
export interface Place {
  readonly idVisit: number;
  /** The number on the visit's card. */
  readonly label: string;
  /** "Cuisine, Robinet" */
  readonly element: string;
  readonly isHome: boolean;
  /** Of indexes, in place of an observation. */
  readonly isMeters?: boolean;
}

interface TypedIndex {
  readonly meter: string | number | null;
  readonly index: string;
  /** What it was to replace. */
  readonly stored: number | null;
}

interface Entry extends Draft {
  /** Earlier versions did not keep it. */
  readonly place: Place | undefined;
  readonly indexes?: readonly TypedIndex[];
  /** Its popup stood open when the page died, or is to open with the next screen. */
  isInterrupted?: boolean;
}

interface Stored {
  readonly text?: string | null;
  readonly place?: Place;
  readonly indexes?: readonly TypedIndex[];
  readonly isOpen: boolean;
}

/** To be opened one after another. Whoever leaves one is led no further. */
let offered = new Set<Entry>();

/**
 * The observations and indexes that an inspector has begun and not validated, on disk a moment after each stroke. One
 * waits for its row and its inspector, whatever number an import gives the row, until one of them settles it.
 */
export default class Drafts {
  readonly #owner: string;
  readonly #entries: Map<string, Entry>;

  constructor(owner: string, entries: Map<string, Entry>) {
    this.#owner = owner;
    this.#entries = entries;
  }

  static async of(session: AuthSession): Promise<Drafts> {
    return new Drafts(`${session.get('id')} `, await kept.get());
  }

  get(element: VisitElement): Draft | undefined {
    return this.#entries.get(this.#nameOf(element));
  }

  /** Without a text, that of the observation stands. */
  keep(element: VisitElement, { text, picture = null }: Draft, isOpen: boolean): void {
    const name = this.#nameOf(element);
    const before = this.#entries.get(name);
    const place = placeOf(element);
    if (!isOpen) offered.clear();
    this.#entries.set(name, { text, picture, place });
    keepDraft(name, { text, place, isOpen } satisfies Stored);
    if (picture !== (before?.picture ?? null)) keepDraft(name + PICTURE, picture?.toArray());
  }

  settle(element: VisitElement): void {
    this.#remove(this.#nameOf(element));
  }

  /** All that are typed for the meters of a visit; without any, nothing is kept of them. */
  keepIndexes(visit: Visit, typed: readonly UnsavedIndex[]): void {
    const name = this.#nameOfMeters(visit);
    if (typed.length === 0) return this.#remove(name);
    const place = { ...visitIn(visit), element: 'compteurs', isHome: false, isMeters: true };
    const indexes = typed.map(({ visitMeter, index }) => ({
      meter: keyOf(visitMeter),
      index,
      stored: visitMeter.get('currentValue'),
    }));
    this.#entries.set(name, { place, indexes });
    keepDraft(name, { place, indexes, isOpen: false } satisfies Stored);
  }

  /** Where another index has been saved since, that one counts. */
  getIndexes(visit: Visit, visitMeters: readonly VisitMeter[]): UnsavedIndex[] {
    const typed = this.#entries.get(this.#nameOfMeters(visit))?.indexes ?? [];
    return visitMeters.flatMap((visitMeter) => {
      const [meter, stored] = [keyOf(visitMeter), visitMeter.get('currentValue')];
      const own = typed.find((each) => each.meter === meter && each.stored === stored);
      return own ? { visitMeter, index: own.index } : [];
    });
  }

  /** The inspector signs out. */
  settleAll(): void {
    for (const [name] of this.#own) this.#remove(name);
  }

  /** Where there is something half-written, in one visit or in all: observations first. */
  listPlaces(visit?: Visit): Place[] {
    return this.#entriesIn(visit).flatMap(({ place }) => place ?? []);
  }

  offer(visit?: Visit): void {
    offered = new Set(this.#entriesIn(visit));
  }

  /** The next of those that are offered. Its popup opens as soon as a screen shows the element. */
  takeOffered(): Place | undefined {
    const next = this.#entriesIn().find((entry) => offered.delete(entry));
    if (next) next.isInterrupted = true;
    return next?.place;
  }

  findInterrupted<E extends VisitElement>(elements: () => Iterable<E>): E | undefined {
    // As a rule there is none, and a home has hundreds of elements.
    if (!this.#own.some(([, entry]) => entry.isInterrupted)) return undefined;
    return [...elements()].find((element) => this.#entries.get(this.#nameOf(element))?.isInterrupted);
  }

  get #own(): [name: string, entry: Entry][] {
    return [...this.#entries].filter(([name]) => name.startsWith(this.#owner));
  }

  #entriesIn(visit?: Visit): Entry[] {
    const entries = this.#own
      .map(([, entry]) => entry)
      .filter(({ place }) => place && (!visit || place.idVisit === visit.get('id')));
    return [...entries.filter(({ indexes }) => !indexes), ...entries.filter(({ indexes }) => indexes)];
  }

  #remove(name: string): void {
    const entry = this.#entries.get(name);
    if (!entry) return;
    this.#entries.delete(name);
    keepDraft(name, undefined);
    if (entry.picture) keepDraft(name + PICTURE, undefined);
  }

  #nameOf(element: VisitElement): string {
    return `${this.#owner}${levelOf(element).link} ${keyOf(element as VisitChildElement)}`;
  }

  #nameOfMeters(visit: Visit): string {
    return `${this.#owner}visitMeters ${visit.get('id')}`;
  }
}

/** An import gives the rows that a device has made other numbers; their references stay. */
function keyOf(row: AbstractEntity<Pick<typeof inspected, 'id' | 'reference'>>): string | number | null {
  const reference = row.get('reference');
  return isMadeOnDevice(reference) ? reference : row.get('id');
}

function visitIn(visit: Visit | null): Pick<Place, 'idVisit' | 'label'> {
  return { idVisit: Number(visit?.get('id')), label: visit?.get('label') ?? '' };
}

function placeOf(element: VisitElement): Place {
  const path = isChildElement(element) ? pathTo(element) : [];
  const ends = new Set([...path.slice(0, 1), ...path.slice(-1)]);
  return {
    ...visitIn(visitOf(element)),
    element: Array.from(ends, labelOf).join(', ') || 'logement',
    isHome: path.length === 0,
  };
}

/** Read once, and followed from then on. */
const kept = new SharedLoad(async () => {
  const stored = await readDrafts().catch((error: unknown) => {
    console.error('Drafts can’t be read', error);
    return new Map<string, unknown>();
  });
  const entries = new Map<string, Entry>();
  for (const [name, draft] of stored) {
    if (name.endsWith(PICTURE)) continue;
    const picture = stored.get(name + PICTURE) as Parameters<Photo['fromArray']>[0] | undefined;
    const { text, place, indexes, isOpen } = draft as Stored;
    entries.set(name, {
      text,
      place,
      indexes,
      picture: picture ? new Photo().fromArray(picture) : null,
      isInterrupted: isOpen,
    });
  }
  return entries;
});
