import { clearCaches } from 'orvane/base/caches';
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import type Visit from 'visit/base/entity/Visit';
import { elementOf, elementsFrom, worksFrom, type Inspected, type VisitElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { homeOf } from 'visit/testing/openGraph';
import { openVisits, type Visits } from 'visit/testing/openVisits';
import { LINE, MOVE_IN as PRE_VISIT, MOVE_OUT, SCHEDULE } from 'visit/testing/smallAgency';
import type VisitWork from 'visit/work/entity/VisitWork';
import Reckoner, { cents, type Repair } from './Reckoner';

/** By their references, the same in both visits. */
const COMPONENTS = ['tap', 'sink', 'door'];
const PLACES = [...COMPONENTS, 'kitchen', 'hall', 'plumbing', 'joinery'];
const LINES = Object.values(LINE);
const SCHEDULES = [
  { id: SCHEDULE.reports, lines: [LINE.door, LINE.tap] },
  { id: SCHEDULE.supplier, lines: [LINE.suppliersDoor] },
];
const VAT = 1.2;

const NEEDS = [
  'visit/visit-info-service',
  'visit-work-creation-service',
  'visit-copy-service',
  'visit/if/visit-process-service',
] as const;
type Needs = Pick<Services, (typeof NEEDS)[number]>;

/**
 * For tests: an inspector who records what the tenant of the small agency's move-out owes for repairs, and an office that
 * changes its data meanwhile. What they do is drawn, always the same for a seed, and a reckoner keeps the account.
 */
export default class Sequence {
  readonly reckoner = new Reckoner(COMPONENTS);
  /** What has been done, in a few words each. */
  readonly steps: string[] = [];
  readonly device: Visits;
  readonly #services: Needs;
  /** By the pre-visit. */
  readonly #found: Repair[] = [];
  #state: number;

  private constructor(device: Visits, services: Needs, seed: number) {
    this.device = device;
    this.#services = services;
    this.#state = seed * 7919;
  }

  static async open(seed: number): Promise<Sequence> {
    const device = await openVisits(inspectedHome(PRE_VISIT));
    const services = await Promise.all(NEEDS.map((name) => device.services.get(name)));
    const sequence = new Sequence(
      device,
      Object.fromEntries(NEEDS.map((name, rank) => [name, services[rank]])) as Needs,
      seed,
    );
    await sequence.#prepare();
    return sequence;
  }

  async visit(id = MOVE_OUT): Promise<Visit> {
    return required(await this.#services['visit/visit-info-service'].retrieveVisit(id), 'Visite');
  }

  async home(id?: number): Promise<VisitEstate> {
    return homeOf(await this.#services['visit/visit-info-service'].getVisitContent(await this.visit(id)));
  }

  /** One more of the steps that are possible now; the usual ones more often. */
  async play(): Promise<void> {
    const { isClosed, repairs } = this.reckoner;
    const byOffice = [
      () => this.#setPrice(),
      () => this.#switchSchedule(),
      () => this.#wear(),
      () => this.#closeOrTakeUp(),
    ];
    const add = () => this.#add();
    const byInspector = [add, add, add, () => this.#transfer()];
    const [change, remove] = [() => this.#change(), () => this.#delete()];
    const onRepairs = repairs.length ? [change, change, remove, remove, () => this.#grantDiscount()] : [];
    const step = this.#pick(isClosed ? byOffice : [...byOffice, ...byInspector, ...onRepairs]);
    this.steps.push(await step());
  }

  /** Both visits hold the same elements; the first has found some repairs and is closed. */
  async #prepare(): Promise<void> {
    await this.device.add(inspectedHome(MOVE_OUT));
    await this.device.add({
      QN_VISITS_IF: [
        { ID: PRE_VISIT, TYPE: 'PO', ID_CONTRAT: 1 },
        { ID: MOVE_OUT, TYPE: 'O', ID_CONTRAT: 1 },
      ],
      QN_COMPONENT_CATEGORIES: [{ ID: 1, ID_DILAPIDATION: 1 }],
      QN_DILAPIDATION_SCALES: [{ ID: 1, ID_DILAPIDATION: 1, TYPE: 'T', MIN_TENANT_RANK: 1 }],
      QN_DILAPIDATION_SCALE_LINES: [{ ID_DILAPIDATION_SCALE: 1, START_YEAR: 0, IMPUTATION_PERCENTAGE: 100 }],
    });
    await this.#import(
      'DELETE FROM QN_VISIT_WORKS',
      'UPDATE QN_COMPONENTS SET ID_COMPONENT_CATEGORY = 1',
      `UPDATE QN_VISIT_ROOM_COMPONENTS SET COMMISSIONING_DATE = '2010-01-01'`,
      `UPDATE QN_VISITS SET STATUS = 'E'`,
    );
    for (const line of LINES) await this.#setPrice(line);
    for (let left = 3; left > 0; left--) {
      const repair = this.#drawNew(this.#found);
      if (!repair) continue;
      await this.#save(repair, PRE_VISIT);
      this.#found.push(repair);
    }
    await this.#import(`UPDATE QN_VISITS SET STATUS = 'V' WHERE ID = ${PRE_VISIT}`);
    await this.#finishSections();
  }

  async #setPrice(line = this.#pick(LINES)): Promise<string> {
    const cost = 10 + this.#draw(20_000) / 100;
    await this.#import(`UPDATE QN_PRICE_SCHEDULE_LINES SET SUPPLY_COST = ${cost} WHERE ID = ${line}`);
    this.reckoner.prices.set(line, cost * VAT);
    return `line ${line} costs ${cost} before tax`;
  }

  async #switchSchedule(): Promise<string> {
    const [{ id, lines }, state] = [this.#pick(SCHEDULES), this.#pick(['on', 'on', 'off', 'gone'])];
    const isOn = state === 'on';
    await this.#import(
      `REPLACE INTO QN_PRICE_SCHEDULES (ID, ID_SOCIETE, ACTIVE) VALUES (${id}, 1, ${Number(isOn)})`,
      `DELETE FROM QN_PRICE_SCHEDULES WHERE ID = ${id} AND ${state === 'gone'}`,
    );
    for (const line of lines) this.reckoner.idle[isOn ? 'delete' : 'add'](line);
    return `schedule ${id} is ${state}`;
  }

  async #wear(): Promise<string> {
    const left = this.#draw(101);
    await this.#import(`UPDATE QN_DILAPIDATION_SCALE_LINES SET IMPUTATION_PERCENTAGE = ${left}`);
    this.reckoner.worn = left;
    return `wear leaves ${left} %`;
  }

  async #closeOrTakeUp(): Promise<string> {
    const { reckoner } = this;
    const process = this.#services['visit/if/visit-process-service'];
    await process[reckoner.isClosed ? 'unfinishVisitProcess' : 'finishVisitProcess'](await this.visit());
    reckoner.isClosed = !reckoner.isClosed;
    return reckoner.isClosed ? 'finish' : 'take up';
  }

  async #add(): Promise<string> {
    const { reckoner } = this;
    const repair = this.#drawNew(reckoner.repairs);
    if (!repair) return 'nothing to add';
    await this.#save(repair);
    reckoner.change([...reckoner.repairs, repair]);
    return `add ${tell(repair)}`;
  }

  /** Without a price of today, a repair can only be saved as it is. */
  async #change(): Promise<string> {
    const { reckoner } = this;
    const repair = this.#pick(reckoner.repairs);
    const { place, line, quantity } = repair;
    const changed = reckoner.idle.has(line) ? repair : this.#drawRepair(place, line, quantity + 1);
    await this.#save(changed);
    reckoner.change(reckoner.repairs.map((each) => (each === repair ? changed : each)));
    return `change ${tell(repair)} to ${tell(changed)}`;
  }

  async #delete(): Promise<string> {
    const { reckoner } = this;
    const repair = this.#pick(reckoner.repairs);
    const work = required(await this.#find(repair), tell(repair));
    await this.#services['visit-work-creation-service'].deleteVisitWork(work);
    reckoner.change(reckoner.repairs.filter((each) => each !== repair));
    return `delete ${tell(repair)}`;
  }

  async #grantDiscount(): Promise<string> {
    const percentage = 1 + this.#draw(100);
    const amount = cents((this.reckoner.due * percentage) / 100);
    const record = required((await this.visit()).get('visitIF'), 'État des lieux');
    await this.#services['visit/visit-info-service'].saveVisitIF(record.set('commercialDiscount', amount));
    this.reckoner.discount = amount;
    return `grant ${percentage} %`;
  }

  async #transfer(): Promise<string> {
    await this.#services['visit-copy-service'].copyVisit(await this.visit(PRE_VISIT), await this.visit());
    this.#services['visit/visit-info-service'].clearCache();
    await this.#finishSections();
    this.reckoner.takeOver(this.#found);
    return `take over ${this.#found.map(tell).join(', ')}`;
  }

  /** The statement is drawn up once they are. */
  async #finishSections(): Promise<void> {
    const process = this.#services['visit/if/visit-process-service'];
    for (const finish of ['finishKeyProcess', 'finishMeterProcess', 'finishWorkProcess'] as const)
      await process[finish](await this.visit());
  }

  /** Changes rows as the office's data do when they arrive. */
  async #import(...changes: string[]): Promise<void> {
    for (const change of changes) await this.device.db.query(change);
    clearCaches();
  }

  async #save(repair: Repair, idVisit?: number): Promise<void> {
    const works = this.#services['visit-work-creation-service'];
    const element = elementsFrom(await this.home(idVisit)).find((each) => nameOf(each) === repair.place);
    const work =
      (await this.#find(repair, idVisit)) ??
      works.prepareVisitWorks(required(element, repair.place)).visitWorkTenant;
    const { line: idPriceScheduleLine, quantity, share: tenantPart, isDecided } = repair;
    const changed = Number(isDecided);
    await works.saveVisitWork(work.fromArray({ idPriceScheduleLine, quantity, tenantPart, changed }));
  }

  async #find({ place, line }: Repair, idVisit?: number): Promise<VisitWork | undefined> {
    return worksFrom(await this.home(idVisit)).find(
      (work) => work.get('idPriceScheduleLine') === line && nameOf(elementOf(work)) === place,
    );
  }

  /** None when its place has such a repair already, or when nothing prices it. */
  #drawNew(present: readonly Repair[]): Repair | undefined {
    const [place, line] = [this.#pick(PLACES), this.#pick(LINES)];
    const isTaken = present.some((repair) => repair.place === place && repair.line === line);
    return isTaken || this.reckoner.idle.has(line) ? undefined : this.#drawRepair(place, line);
  }

  #drawRepair(place: string, line: number, quantity = 1 + this.#draw(12) / 2): Repair {
    const isDecided = this.#draw(3) === 0;
    const share = isDecided ? this.#draw(101) : this.reckoner.wornAt(place);
    return this.reckoner.price(place, line, { quantity, share, isDecided });
  }

  #pick<T>(choices: readonly T[]): T {
    return choices[this.#draw(choices.length)] as T;
  }

  /** A whole number below the bound. */
  #draw(bound: number): number {
    this.#state = (this.#state * 48_271) % 2_147_483_647;
    return Math.floor((this.#state / 2_147_483_647) * bound);
  }
}

function nameOf(element: VisitElement | null): string | null {
  return (element as Inspected | null)?.get('reference') ?? null;
}

function tell({ place, line, quantity, share, isDecided }: Repair): string {
  return `${quantity} × line ${line} on the ${place} at ${share} %${isDecided ? ', as decided' : ''}`;
}
