/*
 * Deletes rooms, building trades, components and comments of a visit, and empties a home, with one
 * shared routine for the elements that have works. A public method looks up the children of its
 * element, starts their deletion and hands the promises to `#deleteAfter`, which adds the
 * element's works and comments and removes its row once all have resolved. The stores give the
 * rows of a room or home; the `Remover` finds works, comments and the components of a trade.
 */
import repeat from 'orvane/base/repeat';
import type { VisitChildElement, VisitElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import Remover, { on, removeRow, type DeletionNeeds } from './deletion/Remover';

/**
 * The older deletion: it goes by the database alone, so no loaded list hears of the children, and deletes all kinds of
 * them at once. An element goes last, and stays when one of them does. Screens use `VisitDeleteService`.
 */
export default class DeleteService {
  readonly #stores: DeletionNeeds;
  readonly #remover: Remover;

  constructor(stores: DeletionNeeds) {
    this.#stores = stores;
    this.#remover = new Remover(stores);
  }

  /**
   * The room deletes its components itself, so its trades are told to leave theirs out; otherwise
   * a component under a trade would be deleted twice.
   */
  async deleteVisitRoom(room: VisitRoom): Promise<boolean> {
    const inRoom = on(room);
    return this.#deleteAfter(room, [
      this.#deleteComponents(this.#stores['visitRoomComponent-store'].list(inRoom)),
      atOnce(this.#stores['visitRoomBuildingTrade-store'].list(inRoom), (trade) =>
        this.deleteVisitBuildingTrade(trade, true),
      ),
      atOnce(this.#stores['visitRoomMeter-store'].list(inRoom), removeRow),
    ]);
  }

  /** Its sub-trades stay. */
  deleteVisitBuildingTrade(trade: VisitRoomBuildingTrade, withoutComponents = false): Promise<boolean> {
    return this.#deleteAfter(
      trade,
      withoutComponents ? [] : [this.#deleteComponents(this.#remover.componentsOf(trade))],
    );
  }

  deleteVisitComponent(component: VisitRoomComponent): Promise<boolean> {
    return this.#deleteAfter(component, []);
  }

  deleteVisitComment(comment: VisitComment): Promise<boolean> {
    return this.#remover.removeComment(comment);
  }

  /** The home's keys, rooms and observations; its own row stays. */
  async deleteVisitEstateContent(home: VisitEstate): Promise<unknown[]> {
    const inHome = on(home);
    return Promise.all([
      inTurn(this.#stores['visitKey-store'].list(inHome), removeRow),
      inTurn(this.#stores['visitRoom-store'].list(inHome), (room) => this.deleteVisitRoom(room)),
      this.#deleteComments(home),
    ]);
  }

  /**
   * The children's deletions are already running when they come in. A rejection among them ends
   * the wait before the element's own row is touched, though the others run on.
   */
  async #deleteAfter(element: VisitChildElement, children: readonly Promise<unknown>[]): Promise<boolean> {
    const works = atOnce(this.#remover.worksOn(element), removeRow);
    await Promise.all([works, this.#deleteComments(element), ...children]);
    return removeRow(element);
  }

  #deleteComponents(components: Promise<VisitRoomComponent[]>): Promise<unknown> {
    return atOnce(components, (component) => this.deleteVisitComponent(component));
  }

  #deleteComments(element: VisitElement): Promise<unknown> {
    return inTurn(this.#remover.commentsOn(element), (comment) => this.deleteVisitComment(comment));
  }
}

/**
 * `map` starts a deletion for each row without waiting for the one before. One rejection rejects
 * the whole, and an empty list resolves.
 */
async function atOnce<T>(rows: Promise<T[]>, remove: (row: T) => Promise<boolean>): Promise<unknown> {
  return Promise.all((await rows).map(remove));
}

async function inTurn<T>(rows: Promise<T[]>, remove: (row: T) => Promise<boolean>): Promise<unknown> {
  return repeat(await rows, remove);
}
