import type Visit from 'visit/base/entity/Visit';
import type VisitGraph from 'visit/base/service/VisitInfoService';
import { worksFrom } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';

/** Before its works go into a later visit: by then another line may price them, be it that of next year's schedule. */
export default async function takePricesOfDay(
  graph: VisitGraph,
  home: VisitEstate,
  into: Visit,
): Promise<void> {
  const day = into.get('visitDate');
  for (const work of worksFrom(home)) {
    const line = work.get('priceScheduleLine');
    const article = line?.get('article');
    if (!article || work.keepsPrice || line?.isValidOn(day)) continue;
    const present = await graph.getVisitPriceScheduleLine(into, line?.get('priceSchedule'), article);
    if (present?.isValidOn(day)) work.set('priceScheduleLine', present);
  }
}
