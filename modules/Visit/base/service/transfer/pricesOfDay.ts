import type { Services } from 'orvane/manager/ServiceManager';
import type Visit from 'visit/base/entity/Visit';
import { worksFrom } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';

/** Before its works go into a later visit: each costs there what a new one of its kind would. */
export default async function takePricesOfDay(
  { 'visit/visit-info-service': graph }: Pick<Services, 'visit/visit-info-service'>,
  home: VisitEstate,
  into: Visit,
): Promise<void> {
  for (const work of worksFrom(home)) {
    const line = await graph.findPresentLine(work, into.get('id'));
    if (line) work.set('priceScheduleLine', line);
  }
}
