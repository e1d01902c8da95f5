import { among } from 'orvane/db/condition';
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type Estate from 'estate/model/entity/Estate';
import MeterType from 'invOfFix/model/entity/MeterType';
import type Visit from 'visit/base/entity/Visit';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';

export type ReaderNeeds = Pick<
  Services,
  'visit-info-service' | 'visit-store' | 'estate-store' | 'estate-service' | 'estate/logo-service'
>;

/** Reads what every document begins with: a copy of the visit, and its company with the logo. */
export default class VisitReader {
  readonly #services: ReaderNeeds;

  constructor(services: ReaderNeeds) {
    this.#services = services;
  }

  /** As deep as the flags of `INFO` ask. Fails for a visit without a home. */
  async readVisit(idVisit: number | string | null | undefined, flags: number): Promise<Visit> {
    const visit = required(await this.#services['visit-store'].get({ id: among([idVisit]) }), 'Visite');
    await this.#services['visit-info-service'].getVisitInfo(visit, flags);
    const home = required(visit.get('visitEstate'), 'Logement');
    // Those of the tenant's other homes are none of this one's papers.
    visit.get('visitIF.agreement')?.set('leases', null);
    // A key that the catalogue has lost has no price yet, and a stylesheet can't add up an empty one.
    for (const key of home.get('visitKeys') ?? []) key._calculateTotalPrice();
    for (const reading of home.get('visitMeters') ?? []) settleType(reading);
    return visit;
  }

  async readCompany(visit: Visit): Promise<Estate> {
    const housing = required(visit.get('visitEstate.estate'), 'Logement');
    const company = await this.#services['estate-store'].getEstate(housing, ESTATE_TYPE.COMPANY);
    return this.#services['estate-service'].getEstateAddress(required(company, 'Société'));
  }

  /** One that can't be read keeps no document from being printed. */
  async readLogo(company: Estate): Promise<string | null> {
    try {
      return await this.#services['estate/logo-service'].getLogoBase64(company);
    } catch (error) {
      console.error('The logo could not be read', error);
      return null;
    }
  }
}

/**
 * A reading without a type of its own is of its meter's: no document leaves it out. The types are shared with the
 * screens, which hang the prices of all estates on them.
 */
function settleType(reading: VisitMeter): void {
  const bare = (type: MeterType | null) =>
    type && new MeterType().fromArray(type.toArray()).attach('meterTypeNature', type.get('meterTypeNature'));
  const meter = reading.get('meter');
  reading.attach('meterType', bare(reading.get('meterType') ?? meter?.get('meterType') ?? null));
  meter?.attach('meterType', bare(meter.get('meterType')));
}
