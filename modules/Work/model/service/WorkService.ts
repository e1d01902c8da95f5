import type { Services } from 'orvane/manager/ServiceManager';
import { WHOLE_SHARE } from 'dilapidation/const/wear';
import type Lease from 'rental/model/entity/Lease';
import INFO from 'visit/base/const/INFO';
import VISIT_WORK_TYPE from 'visit/work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';

type Needs = Pick<
  Services,
  | 'article-store'
  | 'buildingTrade-store'
  | 'vat-store'
  | 'measurementUnit-store'
  | 'priceSchedule-store'
  | 'dilapidation/service/DilapidationService'
>;

/** Keeps the amounts of works in step with today's prices and wear, and completes works for printing. */
export default class WorkService {
  readonly INFO = INFO;
  readonly VISIT_WORK_TYPE = VISIT_WORK_TYPE;
  readonly #services: Needs;

  constructor(services: Needs) {
    this.#services = services;
  }

  /**
   * Links the line, and saves the work when its total has changed or wear has lowered its share; wear counts for a
   * linked component alone. A work that is not saved goes on showing what is stored: so does one whose share the
   * inspector has decided, and one on a schedule that is switched off.
   */
  async refreshVisitWorkAmounts(
    work: VisitWork,
    line: PriceScheduleLine | null | undefined,
    lease?: Lease | null,
  ): Promise<void> {
    if (!line) return;
    const [total, share] = [work.get('totalAmount'), work.get('tenantPart')];
    work.set('priceScheduleLine', line).keepsStoredAmounts = true;
    const isDecided = [work.get('changed'), work.get('deterioration')].some((flag) => Number(flag) === 1);
    if (isDecided || line.get('priceSchedule')?.isInactive) return;

    const component = work.get('visitRoomComponent');
    const wear = this.#services['dilapidation/service/DilapidationService'];
    const due = component ? await wear.getTenantPart(component, lease) : WHOLE_SHARE;
    const isLowered = due < Number(share);
    if (isLowered) work.set('tenantPart', due);
    work.keepsStoredAmounts = false;
    if (!isLowered && Number(work.get('totalAmount')) === Number(total)) return;
    try {
      await work.save();
    } catch (error) {
      work.set('tenantPart', share).keepsStoredAmounts = true;
      throw error;
    }
  }

  /** Links a line's article with its trade, its rate, its unit and its schedule, as far as they are known. */
  async getPriceScheduleLineInfo(line: PriceScheduleLine): Promise<PriceScheduleLine> {
    const [schedule] = await Promise.all([
      this.#services['priceSchedule-store'].get({ id: line.get('idPriceSchedule') }),
      this.#completeLines([line]),
    ]);
    return line.attach('priceSchedule', schedule);
  }

  async #completeLines(lines: readonly PriceScheduleLine[]): Promise<void> {
    const [articles, trades, rates, units] = await Promise.all([
      this.#services['article-store'].find(lines.map((line) => line.get('idArticle'))),
      this.#services['buildingTrade-store'].listAll('id'),
      this.#services['vat-store'].find(lines.map((line) => line.get('idVat'))),
      this.#services['measurementUnit-store'].find(lines.map((line) => line.get('idMeasurementUnit'))),
    ]);
    for (const line of lines) {
      const article = articles.get(line.get('idArticle'));
      const trade = trades[article?.get('idBuildingTrade') ?? ''];
      trade?.attach('buildingTradeParent', trades[trade.get('idBuildingTradeParent') ?? '']);
      line.attach('article', article?.attach('buildingTrade', trade));
      line
        .attach('vat', rates.get(line.get('idVat')))
        .attach('measurementUnit', units.get(line.get('idMeasurementUnit')));
    }
  }
}
