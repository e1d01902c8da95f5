import repeat from 'orvane/base/repeat';
import type { Services } from 'orvane/manager/ServiceManager';
import {
  childrenOf,
  elementsFrom,
  levelOf,
  type ChildLevel,
  type Inspected,
  type VisitChildElement,
  type VisitElement,
} from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { changeEntity, removeUnmatched, writeEach } from './counterparts';
import Details, { type DetailNeeds } from './Details';
import type Renewal from './Renewal';
import { haveSameReference, isSameComponent } from './Renewal';
import type { Settings } from './rules';

export type ElementNeeds = DetailNeeds &
  Pick<Services, 'visitRoom-store' | 'visitRoomBuildingTrade-store' | 'visitRoomComponent-store'>;

/** All that differs between rooms, building trades and components. */
interface Ways<E = VisitChildElement, Parent = VisitElement> {
  matches(source: E, destination: E): boolean;
  create(): E;
  remove(element: E): Promise<unknown>;
  hang(copy: E, parent: Parent, source: E): void;
}

type Judgement = Pick<ReturnType<Inspected['toArray']>, 'idGeneralState' | 'idPrevGeneralState' | 'finished'>;

/** Makes the rooms, building trades and components under one element those under another. */
export default class ElementTransfer {
  readonly #ways: Readonly<Record<ChildLevel['link'], Ways>>;
  readonly #details: Details;
  readonly #settings: Settings;
  readonly #renewal: Renewal | undefined;

  constructor(services: ElementNeeds, settings: Settings, renewal?: Renewal) {
    this.#ways = waysOfLevels(services, settings);
    this.#details = new Details(services, settings);
    this.#settings = settings;
    this.#renewal = renewal;
  }

  /**
   * Removes what the source lacks, at every depth, but for what is new and for levels of which it has nothing. A trade that
   * stands in for a missing one has no row, and counts as nothing.
   */
  removeUnder(
    source: VisitElement,
    destination: VisitElement,
    seen = new Set(elementsFrom(source).flatMap((element) => (element.get('id') ? levelOf(element) : []))),
  ): Promise<void> {
    return removeUnmatched(
      childrenOf(source),
      this.#inSight(destination),
      (from, into) => this.#waysOf(from).matches(from, into),
      (element) => this.#remove(element, seen),
      async (from, into) => {
        await this.#details.removeComments(from, into);
        await this.#details.removeWorks(from, into);
        await this.removeUnder(from, into, seen);
      },
    );
  }

  copyUnder(source: VisitElement, destination: VisitElement): Promise<void> {
    return writeEach(
      childrenOf(source).filter((element) => !this.#renewal?.isReplaced(element)),
      this.#inSight(destination),
      (from, into) => this.#waysOf(from).matches(from, into),
      (from, counterpart) => this.copy(from, destination, counterpart),
    );
  }

  /** Writes an element onto its counterpart or as a new one, then its observations, its works and what it holds. */
  async copy<E extends VisitChildElement>(source: E, parent: VisitElement, counterpart?: E): Promise<E> {
    const ways = this.#waysOf(source);
    const known = judgementOf(counterpart);
    const copy =
      counterpart && this.#settings.addsOnly
        ? counterpart
        : changeEntity<VisitChildElement>(source, counterpart ?? ways.create());
    ways.hang(copy, parent, source);
    await copy.fromArray(this.#judge(judgementOf(source), known)).save();
    await this.#details.copyComments(source, copy);
    await this.#details.copyWorks(source, copy);
    await this.copyUnder(source, copy);
    return copy as E;
  }

  /** What a transfer may change under an element. */
  #inSight(destination: VisitElement): VisitChildElement[] {
    return childrenOf(destination).filter((element) => !this.#renewal?.isNew(element));
  }

  /** What the source has not seen stays, and so does what holds something new, each without the rest that it holds. */
  async #remove(element: VisitChildElement, seen: ReadonlySet<ChildLevel>): Promise<void> {
    if (!seen.has(levelOf(element)) || elementsFrom(element).some((each) => this.#renewal?.isNew(each)))
      await repeat(this.#inSight(element), (each) => this.#remove(each, seen));
    else await this.#waysOf(element).remove(element);
  }

  /** What the copy bears. A state that is known there outlives a visit that has not judged the element. */
  #judge(found: Judgement, known: Judgement): Judgement {
    const { replaceGeneralStateValues, deletePrevGeneralState, keepValidation, addsOnly } = this.#settings;
    const [state, before] = [found.idGeneralState, found.idPrevGeneralState];
    if (addsOnly)
      return {
        idGeneralState: state || known.idGeneralState,
        idPrevGeneralState: known.idPrevGeneralState || before,
        finished: found.finished || known.finished,
      };
    const previous = replaceGeneralStateValues
      ? state || known.idPrevGeneralState || before
      : before || known.idPrevGeneralState;
    return {
      idGeneralState: replaceGeneralStateValues ? null : state,
      idPrevGeneralState: deletePrevGeneralState ? null : previous,
      finished: keepValidation ? found.finished : 0,
    };
  }

  #waysOf(element: VisitChildElement): Ways {
    return this.#ways[levelOf(element).link];
  }
}

function judgementOf(element?: Inspected): Judgement {
  return {
    idGeneralState: element?.get('idGeneralState') ?? null,
    idPrevGeneralState: element?.get('idPrevGeneralState') ?? null,
    finished: element?.get('finished') ?? 0,
  };
}

function waysOfLevels(services: ElementNeeds, { addsOnly }: Settings) {
  const deletion = services['visit/visit-delete-service'];
  const visitRoom: Ways<VisitRoom, VisitEstate> = {
    matches: (source, destination) => source.get('idRoom') === destination.get('idRoom'),
    create: () => services['visitRoom-store'].create(),
    remove: (room) => deletion.deleteVisitRoom(room),
    hang: (room, home) => room.set('idVisitEstate', home.get('id')),
  };
  const visitRoomBuildingTrade: Ways<VisitRoomBuildingTrade, VisitRoom> = {
    matches: (source, destination) => mainTradeId(source) === destination.get('idBuildingTrade'),
    create: () => services['visitRoomBuildingTrade-store'].create(),
    remove: (trade) => deletion.deleteVisitRoomBuildingTrade(trade),
    hang: (trade, room, source) =>
      trade.set('idVisitRoom', room.get('id')).set('idBuildingTrade', mainTradeId(source)),
  };
  const visitRoomComponent: Ways<VisitRoomComponent, VisitRoomBuildingTrade> = {
    matches: addsOnly ? isSameComponent : haveSameReference,
    create: () => services['visitRoomComponent-store'].create(),
    remove: (component) => deletion.deleteVisitRoomComponent(component),
    hang: (component, trade) => component.set('idVisitRoom', trade.get('idVisitRoom')),
  };
  return { visitRoom, visitRoomBuildingTrade, visitRoomComponent };
}

/** A sub-trade that stands in for its main trade is written as that. */
function mainTradeId(trade: VisitRoomBuildingTrade): number | null {
  return trade.get('buildingTrade')?.main.get('id') ?? trade.get('idBuildingTrade');
}
