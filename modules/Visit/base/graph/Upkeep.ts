import { getDate } from 'core/tool/day';
import type Visit from 'visit/base/entity/Visit';
import { visitOf } from 'visit/estate/elements';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitWork from 'visit/work/entity/VisitWork';
import type Graph from './Graph';

/** Brings works of the graph up to date, in a turn of the write queue: the discount follows in the same turn. */
export default class Upkeep {
  readonly #graph: Graph;

  constructor(graph: Graph) {
    this.#graph = graph;
  }

  /** By today's prices and the wear of the linked components. What can't be saved keeps its stored amounts. */
  async works(works: readonly VisitWork[], visit: Visit, shareBefore?: number): Promise<void> {
    const { services, prices } = this.#graph;
    const refresh = async (work: VisitWork) => {
      try {
        const line = prices.lines.get(work.get('idPriceScheduleLine'));
        await services['work-service'].refreshVisitWorkAmounts(work, line, visit, shareBefore);
      } catch (error) {
        console.error(`Work ${work.get('id')} keeps its stored amounts`, error);
      }
    };
    await services['visit/discount-keeper'].keep(visit.get('visitIF'), () => Promise.all(works.map(refresh)));
  }

  /** Saves a component. Where its date is corrected, its repairs cost what they would have cost by that date. */
  async component(
    component: VisitRoomComponent,
    save: () => Promise<VisitRoomComponent | undefined>,
  ): Promise<VisitRoomComponent | undefined> {
    const shareBefore = await this.#shareBefore(component);
    const shown = await save();
    const [works, visit] = [shown?.get('visitWorks'), shown && visitOf(shown)];
    if (shareBefore !== undefined && works && visit) await this.works([...works], visit, shareBefore);
    return shown;
  }

  /** What wear has left of its repairs by the stored date. Nothing when that stays, or when there are none. */
  async #shareBefore(component: VisitRoomComponent): Promise<number | undefined> {
    const { services } = this.#graph;
    const id = component.get('id');
    if (!id || !component.get('visitWorks')?.length) return undefined;
    const stored = (await services['visitRoomComponent-store'].find([id])).get(id);
    const [before, now] = [stored, component].map((each) => getDate(each?.get('commissioningDate')));
    if (!stored || before === now) return undefined;
    stored.attach('component', component.get('component'));
    return services['dilapidation/service/DilapidationService'].getTenantPart(stored, visitOf(component));
  }
}
