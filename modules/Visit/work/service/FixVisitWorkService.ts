import type Visit from 'visit/base/entity/Visit';
import { elementsFrom, type Inspected } from 'visit/estate/elements';
import TENANT_WORK_MODE from 'visit/work/const/TENANT_WORK_MODE';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import { isForReports } from 'work/reportSchedule';

type Schedule = PriceSchedule | null | undefined;

/** Finds the works of a loaded visit whose price can't be trusted: it is not validated while it has any. */
export default class FixVisitWorkService {
  /** `forReports` is the company's schedule for condition reports. The works are the graph's own. */
  getWrongVisitWorks(
    visit: Visit,
    forReports: Schedule,
    mode: string | null | undefined,
  ): Promise<VisitWork[]> {
    const home = visit.get('visitEstate');
    const worksByElement = (home ? elementsFrom(home) : []).map((element: Inspected) => [
      ...(element.get('visitWorks') ?? []),
    ]);
    const isNormal = mode === TENANT_WORK_MODE.NORMAL;
    const isOnWrongSchedule = isNormal ? isRepairElsewhere : isOnReportPrice;
    const mismatches = new Map(
      isNormal
        ? []
        : worksByElement.flatMap((works) =>
            findMismatches(works.filter((work) => !isOnReportPrice(work, forReports))),
          ),
    );
    const wrong = worksByElement
      .flat()
      .filter(
        (work) => isOnWrongSchedule(work, forReports) || mismatches.has(work) || isObsolete(work, visit),
      );
    return Promise.resolve([...new Set([...wrong, ...mismatches.values()])]);
  }
}

/** Tenant repairs are priced on the schedule for condition reports… */
function isRepairElsewhere(work: VisitWork, forReports: Schedule): boolean {
  const schedule = work.get('priceScheduleLine.priceSchedule');
  const isElsewhere = forReports ? !isForReports(schedule, forReports) : Boolean(schedule?.get('reference'));
  return work.get('type') === VISIT_WORK_TYPE.TENANT && isElsewhere;
}

/** …unless the company charges the supplier's price: then no work is. */
function isOnReportPrice(work: VisitWork, forReports: Schedule): boolean {
  return isForReports(work.get('priceScheduleLine.priceSchedule'), forReports);
}

/** Of one element's works, those that price an article on another line than the first does, each with that first. */
function findMismatches(works: readonly VisitWork[]): [later: VisitWork, first: VisitWork][] {
  return works.flatMap((work) => {
    const article = work.get('priceScheduleLine.idArticle');
    const first = works.find((other) => other.get('priceScheduleLine.idArticle') === article) ?? work;
    return first.get('priceScheduleLine.id') === work.get('priceScheduleLine.id') ? [] : [[work, first]];
  });
}

function isObsolete(work: VisitWork, visit: Visit): boolean {
  const line = work.get('priceScheduleLine');
  if (!line) console.warn('no price schedule line for visitWork', work);
  return !line || Boolean(line.get('priceSchedule')?.isInactive) || !line.isValidOn(visit.get('visitDate'));
}
