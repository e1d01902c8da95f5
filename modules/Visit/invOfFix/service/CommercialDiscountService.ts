/*
 * Hands the saving and deleting of repairs, and the deletion of rooms, building trades and
 * components, to the two services given to the constructor. Nothing is awaited, caught or computed
 * here: the caller gets the called service's own promise, with its result or its failure. No
 * amount is touched either, so the arithmetic of the discount has to be changed in
 * `DiscountKeeper`.
 */
import type VisitDeleteService from 'visit/base/service/VisitDeleteService';
import type VisitGraph from 'visit/base/service/VisitInfoService';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitWork from 'visit/work/entity/VisitWork';

/** What screens change repairs with. The discount follows whoever changes them: see `DiscountKeeper`. */
export default class CommercialDiscountService {
  readonly #deletion: VisitDeleteService;
  /**
   * Used for saving alone; the deletions go through `#deletion`.
   */
  readonly #graph: VisitGraph;

  constructor(deletion: VisitDeleteService, graph: VisitGraph) {
    this.#deletion = deletion;
    this.#graph = graph;
  }

  saveVisitWork(work: VisitWork): Promise<void> {
    return this.#graph.saveVisitWork(work);
  }

  deleteVisitWork(work: VisitWork): Promise<boolean> {
    return this.#deletion.deleteVisitWork(work);
  }

  deleteVisitRoom(room: VisitRoom): Promise<boolean> {
    return this.#deletion.deleteVisitRoom(room);
  }

  deleteVisitRoomBuildingTrade(trade: VisitRoomBuildingTrade): Promise<boolean> {
    return this.#deletion.deleteVisitRoomBuildingTrade(trade);
  }

  deleteVisitRoomComponent(component: VisitRoomComponent): Promise<boolean> {
    return this.#deletion.deleteVisitRoomComponent(component);
  }
}
