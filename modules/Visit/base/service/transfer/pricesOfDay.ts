import type { Services } from 'orvane/manager/ServiceManager';
import type Visit from 'visit/base/entity/Visit';
import { worksFrom } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';

/** Before its works go into a later visit: by then another line may price them, be it that of next year's schedule. */
export default async function takePricesOfDay(
  services: Pick<Services, 'visit/visit-info-service' | 'work-service'>,
  home: VisitEstate,
  into: Visit,
): Promise<void> {
  const { 'visit/visit-info-service': graph, 'work-service': prices } = services;
  const day = into.get('visitDate');
  for (const work of worksFrom(home)) {
    const line = work.get('priceScheduleLine');
    if (!line || work.keepsPrice || line.isValidOn(day)) continue;
    const { article, priceSchedule } = (await prices.getPriceScheduleLineInfo(line)).toArray(true);
    const present = article && (await graph.getVisitPriceScheduleLine(into, priceSchedule, article));
    if (present?.isValidOn(day)) work.set('priceScheduleLine', present);
  }
}
