import { among } from 'orvane/db/condition';
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import sortFactory from 'cache/factory/sortFactory';
import type MeterDetail from 'invOfFix/model/entity/MeterDetail';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';

type Needs = Pick<
  Services,
  | 'visit-info-service'
  | 'visitIF-store'
  | 'visitEstate-store'
  | 'visitWork-store'
  | 'meterDetail-store'
  | 'meterPricing-store'
  | 'visit/if/parameter-manager'
>;

export interface StatementLine {
  readonly label: string;
  readonly credit: number;
  readonly debit: number;
}

const KEYS_AND_METERS = INFO.VISIT_KEY | INFO.KEY | INFO.VISIT_METER | INFO.METER;
const byDate = sortFactory<MeterDetail>('date');

/** A move-out's account in seven lines, worked out from the rows. `FinalStatementService` has taken its place. */
export default class FinalStatementEdition {
  readonly #services: Needs;

  constructor(services: Needs) {
    this.#services = services;
  }

  async getFinalStatementInfos(visit: Visit): Promise<StatementLine[]> {
    const idVisit = visit.get('id');
    const home = required(
      await this.#services['visitEstate-store'].first({ idVisit: among([idVisit]) }),
      'Logement',
    );
    await this.#services['visit-info-service'].getVisitEstateInfo(home, KEYS_AND_METERS);
    const [chargesKeys, repairs, meters] = await Promise.all([
      this.#chargesKeys(visit),
      this.#services['visitWork-store'].listTenantWorks(home.get('idVisit')),
      Promise.all(
        Array.from(home.get('visitMeters') ?? [], (reading) =>
          this.#consumptionOf(reading, home.get('idPatrimoine')),
        ),
      ),
    ]);
    const keys = chargesKeys ? Array.from(home.get('visitKeys') ?? [], missingPriceOf) : [];
    return [
      // The office sends none of these four amounts.
      line('Estimation loyer'),
      line('Solde compte locataire'),
      line('Remboursement dépot de garantie'),
      line('Décompte intermédiaire'),
      line('Clés', keys),
      line(
        'Réparation locatives',
        repairs.map((work) => work.getTenantAmount()),
      ),
      line('Décompte fluides', meters),
    ];
  }

  /** Not where they are charged among the repairs, nor those that a new tenant has just received. */
  async #chargesKeys(visit: Visit): Promise<boolean> {
    const record = await this.#services['visitIF-store'].get({ id: among([visit.get('id')]) });
    const parameters = this.#services['visit/if/parameter-manager'];
    return !record?.isIngoing && !(await parameters.isKeyTenantWorkManagement(visit));
  }

  /**
   * Each stretch between two readings at its own price, and the last one at today's. A meter that has not been read
   * costs nothing: as 0, it would credit the tenant with all that it has ever counted.
   */
  async #consumptionOf(reading: VisitMeter, idEstate: number | null): Promise<number> {
    const [meter, current] = [reading.get('meter'), reading.get('currentValue')];
    const [idMeter, idType] = [meter?.get('id'), meter?.get('idMeterType')];
    if (!idMeter || current === null) return 0;
    const details = this.#services['meterDetail-store'];
    const last = await details.getLastHistorized(idMeter);
    const next = await details.listNextMeterDetails(idMeter, last.get('date'));
    const pricing =
      idType && idEstate
        ? await this.#services['meterPricing-store'].getCurrentPricing(idType, idEstate)
        : null;
    let [index, amount] = [Number(last.get('index')), 0];
    for (const detail of next.toSorted(byDate)) {
      amount += (Number(detail.get('index')) - index) * Number(detail.get('unitPrice'));
      index = Number(detail.get('index'));
    }
    return amount + (current - index) * Number(pricing?.get('unitPrice') ?? 0);
  }
}

/** Keys returned beyond those given lower the sum. */
function missingPriceOf(key: VisitKey): number {
  return (
    (Number(key.get('givenQuantity')) - Number(key.get('returnedQuantity'))) * Number(key.get('key.price'))
  );
}

function line(label: string, amounts: readonly number[] = []): StatementLine {
  return { label, credit: amounts.reduce((sum, amount) => sum + amount, 0), debit: 0 };
}
