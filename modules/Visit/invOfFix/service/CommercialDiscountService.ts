import Queue from 'orvane/base/Queue';
import type VisitDeleteService from 'visit/base/service/VisitDeleteService';
import type VisitGraph from 'visit/base/service/VisitInfoService';
import { elementOf, visitOf, worksFrom, type VisitChildElement } from 'visit/estate/elements';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { tenantAmountOf, toCents } from 'work/amounts';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';

/**
 * The discount is stored as an amount, and meant as a percentage of what the tenant owes for repairs. Screens therefore
 * save and delete works, and delete what works hang on, through this service: it keeps the percentage.
 */
export default class CommercialDiscountService {
  readonly #deletion: VisitDeleteService;
  readonly #graph: VisitGraph;
  /** Each change starts from the discount that the one before has left. */
  readonly #changes = new Queue();

  constructor(deletion: VisitDeleteService, graph: VisitGraph) {
    this.#deletion = deletion;
    this.#graph = graph;
  }

  saveVisitWork(work: VisitWork): Promise<unknown> {
    return this.#changes.run(async () => {
      const before = storedDue(work);
      await this.#graph.saveVisitWork(work);
      return this.#rescale(work, before, storedDue(work));
    });
  }

  deleteVisitWork(work: VisitWork): Promise<unknown> {
    return this.#changes.run(() => this.#deleteWork(work));
  }

  deleteVisitRoom(room: VisitRoom): Promise<boolean> {
    return this.#deleteElement(room, () => this.#deletion.deleteVisitRoom(room));
  }

  deleteVisitRoomBuildingTrade(trade: VisitRoomBuildingTrade): Promise<boolean> {
    return this.#deleteElement(trade, () => this.#deletion.deleteVisitRoomBuildingTrade(trade));
  }

  deleteVisitRoomComponent(component: VisitRoomComponent): Promise<boolean> {
    return this.#deleteElement(component, () => this.#deletion.deleteVisitRoomComponent(component));
  }

  #deleteElement(element: VisitChildElement, remove: () => Promise<boolean>): Promise<boolean> {
    return this.#changes.run(async () => {
      for (const work of worksFrom(element)) await this.#deleteWork(work);
      return remove();
    });
  }

  /** A second tap finds no row, and takes nothing more off. */
  async #deleteWork(work: VisitWork): Promise<unknown> {
    return (await this.#deletion.deleteVisitWork(work)) ? this.#rescale(work, storedDue(work), 0) : undefined;
  }

  /** After one work's part of the total has changed. A discount that could not be saved is put back. */
  async #rescale(work: VisitWork, before: number, after: number): Promise<unknown> {
    const element = elementOf(work);
    const visit = element && visitOf(element);
    const [record, home] = [visit?.get('visitIF'), visit?.get('visitEstate')];
    if (!isRepair(work) || !record || !home) return undefined;

    const others = worksFrom(home).filter((other) => isRepair(other) && other.get('id') !== work.get('id'));
    const rest = others.reduce((sum, other) => sum + storedDue(other), 0);
    const discount = record.get('commercialDiscount');
    const percentage = rest + before > 0 ? (Number(discount) * 100) / (rest + before) : 0;
    try {
      return await this.#graph.saveVisitIF(
        record.set('commercialDiscount', toCents((percentage * (rest + after)) / 100)),
      );
    } catch (error) {
      record.set('commercialDiscount', discount);
      throw error;
    }
  }
}

function isRepair(work: VisitWork): boolean {
  return work.get('type') === VISIT_WORK_TYPE.TENANT;
}

/** By the row, not by the object: a panel changes its works before it saves them, one after another. */
function storedDue({ stored }: VisitWork): number {
  return stored ? Number(stored.tenantAmount ?? tenantAmountOf(stored.totalAmount, stored.tenantPart)) : 0;
}
