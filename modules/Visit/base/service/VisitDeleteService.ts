import type Queue from 'orvane/base/Queue';
import repeat from 'orvane/base/repeat';
import type { Services } from 'orvane/manager/ServiceManager';
import type Fichier from 'core/entity/Fichier';
import { recordOf, worksFrom, type VisitChildElement } from 'visit/estate/elements';
import type VisitEquipment from 'visit/estate/entity/VisitEquipment';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import type Photo from 'visit/invOfFix/entity/Photo';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type VisitWork from 'visit/work/entity/VisitWork';
import Remover, { on, removeRow, type DeletionNeeds, type Row } from './deletion/Remover';

type Trade = VisitRoomBuildingTrade;

/**
 * Deletes an element of a visit with all that hangs on it: row by row, children first. The first row that stays ends the
 * operation with a `PlainError`, and everything above it stays too. An operation resolves with false when its element had
 * no row to delete.
 */
export default class VisitDeleteService {
  readonly #stores: DeletionNeeds;
  readonly #discount: Services['visit/discount-keeper'];
  readonly #remover: Remover;
  /** A deletion must see what is still being saved, or it would leave that behind. */
  readonly #writes: Queue;

  constructor(services: DeletionNeeds & Pick<Services, 'visit/discount-keeper' | 'visit/write-queue'>) {
    this.#stores = services;
    this.#discount = services['visit/discount-keeper'];
    this.#remover = new Remover(services);
    this.#writes = services['visit/write-queue'];
  }

  /** Leaves nothing of the room behind, whatever its lists hold. */
  deleteVisitRoom(room: VisitRoom): Promise<boolean> {
    return this.#deleteElement(room, () => this.#deleteRoom(room));
  }

  /**
   * The sub-trades that are shown under it go with it. A component that was added while the deletion waited for its turn
   * hangs on the room, and is written after it: so it looks once more.
   */
  async deleteVisitRoomBuildingTrade(trade: Trade): Promise<boolean> {
    const isDeleted = await this.#deleteElement(trade, () => this.#deleteShownTrade(trade));
    await this.#writes.run(() =>
      this.#discount.keep(recordOf(trade), () => this.#deleteComponentsWithout(trade)),
    );
    return isDeleted;
  }

  deleteVisitRoomComponent(component: VisitRoomComponent): Promise<boolean> {
    return this.#deleteElement(component, () => this.#deleteComponent(component));
  }

  deleteVisitComment(comment: VisitComment): Promise<boolean> {
    return this.#writes.run(() => this.#remover.removeComment(comment));
  }

  /** The home's keys and observations, and the rooms' own observations and works. The rooms stay, with all they hold. */
  deleteVisitEstateContent(home: VisitEstate): Promise<void> {
    return this.#writes.run(() => this.#discount.keep(recordOf(home), () => this.#empty(home)));
  }

  deleteVisitWork(work: VisitWork): Promise<boolean> {
    return this.#writes.run(() => this.#deleteWork(work));
  }

  deleteVisitCommentPhoto(photo: Photo | Fichier): Promise<boolean> {
    return this.#deleteRow(photo);
  }

  deleteVisitRoomMeter(measure: VisitRoomMeter): Promise<boolean> {
    return this.#deleteRow(measure);
  }

  deleteVisitEquipment(equipment: VisitEquipment): Promise<boolean> {
    return this.#deleteRow(equipment);
  }

  deleteVisitKey(key: VisitKey): Promise<boolean> {
    return this.#deleteRow(key);
  }

  deleteVisitMeter(reading: VisitMeter): Promise<boolean> {
    return this.#deleteRow(reading);
  }

  /** Its works go first, each with its part of the discount; then the rest, with the works that no list shows. */
  #deleteElement(element: VisitChildElement, remove: () => Promise<boolean>): Promise<boolean> {
    return this.#writes.run(async () => {
      await repeat(worksFrom(element), (work) => this.#deleteWork(work));
      return this.#discount.keep(recordOf(element), remove);
    });
  }

  #deleteWork(work: VisitWork): Promise<boolean> {
    return this.#discount.keep(recordOf(work), () => removeRow(work));
  }

  #deleteRow(row: Row): Promise<boolean> {
    return this.#writes.run(() => removeRow(row));
  }

  async #empty(home: VisitEstate): Promise<void> {
    const inHome = on(home);
    await repeat(held(home, home.get('visitKeys')), removeRow);
    await repeat(await this.#stores['visitKey-store'].list(inHome), removeRow);
    await this.#remover.removeComments(held(home, home.get('visitComments')));
    await this.#remover.removeComments(await this.#remover.commentsOn(home));
    const rooms = home.get('visitRooms') ?? (await this.#stores['visitRoom-store'].list(inHome));
    await repeat(held(home, rooms), (room) => this.#deleteDetails(room));
  }

  async #deleteRoom(room: VisitRoom): Promise<boolean> {
    const inRoom = on(room);
    await repeat(held(room, room.get('visitRoomMeters')), removeRow);
    await repeat(await this.#stores['visitRoomMeter-store'].list(inRoom), removeRow);
    await this.#deleteDetails(room);
    const shown = held(room, room.get('visitRoomBuildingTrades'));
    await repeat(shown, (trade) => this.#deleteShownTrade(trade));
    const others = await this.#stores['visitRoomBuildingTrade-store'].list(inRoom);
    await repeat(others, (trade) => this.#deleteTrade(trade, []));
    await this.#deleteComponents(await this.#stores['visitRoomComponent-store'].list(inRoom));
    return removeRow(room);
  }

  async #deleteShownTrade(trade: Trade): Promise<boolean> {
    return this.#deleteTrade(trade, await this.#foldedUnder(trade));
  }

  async #deleteTrade(trade: Trade, folded: readonly Trade[]): Promise<boolean> {
    const components = trade.get('visitRoomComponents') ?? (await this.#remover.componentsOf(trade));
    await this.#deleteComponents(held(trade, components));
    await this.#deleteDetails(trade);
    await repeat(folded, (subTrade) => this.#deleteTrade(subTrade, []));
    return removeRow(trade);
  }

  /** A trade of the graph, which knows its room, knows them too. The deep loader keeps no trace of what it has folded. */
  async #foldedUnder(trade: Trade): Promise<Trade[]> {
    const known = trade.get('visitRoomBuildingTradeChildren');
    if (known || trade.get('visitRoom')) return held(trade, known).filter((other) => other !== trade);
    return this.#stores['visitRoomBuildingTrade-store'].listFoldedUnder(trade.get('id'));
  }

  /** No screen shows a component whose trade is gone. */
  async #deleteComponentsWithout(trade: Trade): Promise<void> {
    const { idVisitRoom, idBuildingTrade } = trade.toArray();
    const store = this.#stores['visitRoomComponent-store'];
    await this.#deleteComponents(await store.listWithoutTrade(idVisitRoom, idBuildingTrade));
  }

  async #deleteComponents(components: readonly VisitRoomComponent[]): Promise<void> {
    await repeat(components, (component) => this.#deleteComponent(component));
  }

  async #deleteComponent(component: VisitRoomComponent): Promise<boolean> {
    await this.#deleteDetails(component);
    return removeRow(component);
  }

  /** Always from the database: the lists of an element may not have been filled. */
  async #deleteDetails(element: VisitChildElement): Promise<void> {
    await this.#remover.removeComments(await this.#remover.commentsOn(element));
    await repeat(await this.#remover.worksOn(element), removeRow);
  }
}

/** The objects that an element holds are deleted themselves, so that they leave the page. */
function held<T>(parent: { hasIdentity(): boolean }, list: Iterable<T> | null): T[] {
  return parent.hasIdentity() ? [...(list ?? [])] : [];
}
