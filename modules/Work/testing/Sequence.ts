import { clearCaches } from 'orvane/base/caches';
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import type Visit from 'visit/base/entity/Visit';
import {
  elementOf,
  elementsFrom,
  worksFrom,
  type Inspected,
  type VisitChildElement,
  type VisitElement,
} from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { homeOf } from 'visit/testing/openGraph';
import { openVisits, type Visits } from 'visit/testing/openVisits';
import { COMPANY, LINE, MOVE_IN as PRE_VISIT, MOVE_OUT, SCHEDULE } from 'visit/testing/smallAgency';
import type VisitWork from 'visit/work/entity/VisitWork';
import Reckoner, { cents, type Repair } from './Reckoner';

/** By their references, the same in both visits. */
const COMPONENTS = ['tap', 'sink', 'door'];
const PLACES = [...COMPONENTS, 'kitchen', 'hall', 'plumbing', 'joinery'];
/** The lines of next year's schedule for reports have the numbers of this year's, and this more. */
const A_YEAR = 20;
const OF_REPORTS: readonly number[] = [LINE.door, LINE.tap];
const OF_NEXT_YEAR = OF_REPORTS.map((line) => line + A_YEAR);
const LINES = [...Object.values(LINE), ...OF_NEXT_YEAR];
const SCHEDULES = [
  { id: SCHEDULE.reports, reference: 'EDL', lines: OF_REPORTS },
  { id: SCHEDULE.supplier, reference: 'ROUX', lines: [LINE.suppliersDoor] },
  { id: 3, reference: 'EDL', lines: OF_NEXT_YEAR },
];
const DAYS = ['2026-06-30', '2027-06-30'] as const;
/** The years after which wear counts as that of old things, and days on either side of them. At the pre-visit all is newer. */
const OLD = 10;
const INSTALLED = { old: '2012-01-01', newer: '2019-01-01' } as const;
const VAT = 1.2;

const NEEDS = [
  'visit/visit-info-service',
  'visit-work-creation-service',
  'visit-copy-service',
  'visit/if/visit-process-service',
  'visit/work/fix-visit-work-service',
  'visit-work-service',
  'article-store',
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
  /** Lines whose schedule is gone: nothing tells what would price the same. */
  readonly #gone = new Set<number>();
  #isNextYear = false;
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

  /** The repairs whose price can't be trusted, as the screens find them and by the rules. */
  async countWrong(): Promise<{ found: number; expected: number }> {
    const services = this.#services;
    const forReports = await services['visit-work-service'].getPriceScheduleIF(COMPANY);
    const check = services['visit/work/fix-visit-work-service'];
    const { repairs, idle } = this.reckoner;
    const isWrong = ({ line }: Repair) =>
      idle.has(line) || line === LINE.suppliersDoor || line !== this.#lineOfDay(line);
    await this.home();
    const found = await check.getWrongVisitWorks(await this.visit(), forReports, 'NORMAL');
    return { found: found.length, expected: repairs.filter(isWrong).length };
  }

  /** One more of the steps that are possible now; the usual ones more often. What the office does has come by an import. */
  async play(): Promise<{ isByOffice: boolean }> {
    const { isClosed, repairs } = this.reckoner;
    const add = () => this.#add();
    const [change, remove, correct] = [() => this.#change(), () => this.#delete(), () => this.#correctDate()];
    const byOffice = [
      () => this.#setPrice(),
      () => this.#switchSchedule(),
      () => this.#wear(),
      () => this.#turnYear(),
      ...(repairs.length ? [() => this.#halveShare()] : []),
    ];
    const byInspector = [
      () => this.#closeOrTakeUp(),
      ...(isClosed ? [] : [add, add, add, () => this.#transfer()]),
      ...(isClosed || !repairs.length
        ? []
        : [change, change, remove, correct, correct, () => this.#grantDiscount()]),
    ];
    const step = this.#pick([...byOffice, ...byInspector]);
    this.steps.push(await step());
    return { isByOffice: byOffice.includes(step) };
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
      QN_DILAPIDATION_SCALE_LINES: [0, OLD].map((START_YEAR) => ({
        ID_DILAPIDATION_SCALE: 1,
        START_YEAR,
        END_YEAR: START_YEAR ? null : OLD,
        IMPUTATION_PERCENTAGE: 100,
        END_IMPUTATION_PERCENTAGE: 100,
      })),
      QN_PRICE_SCHEDULES: SCHEDULES.map(({ id, reference }) => ({
        ID: id,
        ID_SOCIETE: COMPANY,
        REFERENCE: reference,
        ACTIVE: 1,
      })),
      QN_PRICE_SCHEDULE_LINES: OF_NEXT_YEAR.map((ID) => ({
        ID,
        ID_ARTICLE: ID - A_YEAR,
        ID_PRICE_SCHEDULE: 3,
        ID_VAT: 1,
        START_DATE: '2027-01-01',
      })),
    });
    await this.#import(
      'DELETE FROM QN_VISIT_WORKS',
      'UPDATE QN_COMPONENTS SET ID_COMPONENT_CATEGORY = 1',
      `UPDATE QN_VISIT_ROOM_COMPONENTS SET COMMISSIONING_DATE = '${INSTALLED.old}'`,
      `UPDATE QN_PRICE_SCHEDULE_LINES SET END_DATE = '2026-12-31' WHERE ID IN (${OF_REPORTS.join()})`,
      `UPDATE QN_VISITS SET STATUS = 'E'`,
    );
    for (const line of LINES) await this.#setPrice(line);
    for (const age of ['old', 'newer'] as const) await this.#wear(age);
    this.#setAges('newer');
    for (let left = 3; left > 0; left--) {
      const repair = this.#drawNew(this.#found);
      if (!repair) continue;
      await this.#save(repair, PRE_VISIT);
      this.#found.push(repair);
    }
    this.#setAges('old');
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
    const { id, reference, lines } = this.#pick(SCHEDULES);
    const state = this.#pick(['on', 'on', 'off', 'gone']);
    const isOn = state === 'on';
    await this.#import(
      `REPLACE INTO QN_PRICE_SCHEDULES (ID, ID_SOCIETE, REFERENCE, ACTIVE)
        VALUES (${id}, ${COMPANY}, '${reference}', ${Number(isOn)})`,
      `DELETE FROM QN_PRICE_SCHEDULES WHERE ID = ${id} AND ${state === 'gone'}`,
    );
    for (const line of lines) {
      this.reckoner.idle[isOn ? 'delete' : 'add'](line);
      this.#gone[state === 'gone' ? 'add' : 'delete'](line);
    }
    return `schedule ${id} is ${state}`;
  }

  async #wear(age = this.#pick(['old', 'newer'] as const)): Promise<string> {
    const left = this.#draw(101);
    await this.#import(
      `UPDATE QN_DILAPIDATION_SCALE_LINES SET IMPUTATION_PERCENTAGE = ${left}, END_IMPUTATION_PERCENTAGE = ${left}
        WHERE START_YEAR = ${age === 'old' ? OLD : 0}`,
    );
    this.reckoner.worn[age] = left;
    return `wear leaves ${left} % of what is ${age}`;
  }

  /** The visit is put off for a year, or back to its first day. */
  async #turnYear(): Promise<string> {
    this.#isNextYear = !this.#isNextYear;
    const day = DAYS[Number(this.#isNextYear)];
    await this.#import(`UPDATE QN_VISITS SET VISIT_DATE = '${day}' WHERE ID = ${MOVE_OUT}`);
    return `the visit takes place on ${day}`;
  }

  /** The amount stays what it was. */
  async #halveShare(): Promise<string> {
    const { reckoner } = this;
    const repair = this.#pick(reckoner.repairs);
    const share = repair.share / 2;
    const id = (await this.#find(repair))?.get('id');
    await this.#import(`UPDATE QN_VISIT_WORKS SET TENANT_PART = ${share} WHERE ID = ${id}`);
    reckoner.repairs = reckoner.repairs.map((each) => (each === repair ? { ...each, share } : each));
    return `halve the share of ${tell(repair)}`;
  }

  async #correctDate(): Promise<string> {
    const { ages, repairs } = this.reckoner;
    const repaired = repairs.flatMap(({ place }) => (ages.has(place) ? place : []));
    const place = this.#pick(repaired.length ? repaired : COMPONENTS);
    const age = ages.get(place) === 'old' ? 'newer' : 'old';
    const component = await this.#elementAt(place);
    if (!(component instanceof VisitRoomComponent)) throw new Error(`The ${place} is no component`);
    await this.#services['visit/visit-info-service'].saveVisitRoomComponent(
      component.set('commissioningDate', INSTALLED[age]),
    );
    this.reckoner.correctAge(place, age);
    return `the ${place} is ${age}`;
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
    const present = this.#liveLineOfDay(line);
    const changed = reckoner.idle.has(line) ? repair : this.#drawRepair(place, present, quantity + 1);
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
    this.#setAges('old');
    this.reckoner.takeOver(this.#found.map((each) => this.#priceAnew(each)));
    return `take over ${this.#found.map(tell).join(', ')}`;
  }

  /** As a new one of its kind on the day of the visit, which is on the schedule for reports, where that has a price. */
  #priceAnew(repair: Repair): Repair {
    const { idle } = this.reckoner;
    const present = this.#lineOfDay(articleOf(repair.line));
    const line = idle.has(present) || this.#gone.has(repair.line) ? repair.line : present;
    return idle.has(line) ? repair : this.reckoner.price(repair.place, line, repair);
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
    const element = await this.#elementAt(repair.place, idVisit);
    const work = (await this.#find(repair, idVisit)) ?? works.prepareVisitWorks(element).visitWorkTenant;
    const { quantity, share: tenantPart, isDecided } = repair;
    const idPriceScheduleLine = this.reckoner.idle.has(repair.line)
      ? repair.line
      : await this.#askLine(element, repair.line);
    const changed = Number(isDecided);
    await works.saveVisitWork(work.fromArray({ idPriceScheduleLine, quantity, tenantPart, changed }));
  }

  /** The screens propose the line of the schedule for reports; that of a supplier is chosen. */
  async #askLine(element: VisitChildElement, line: number): Promise<number | null | undefined> {
    if (line === LINE.suppliersDoor) return line;
    const article = required(await this.#services['article-store'].get({ id: articleOf(line) }), 'Article');
    const works = this.#services['visit-work-creation-service'];
    return (await works.getVisitWorksCreationData(element, article)).priceScheduleLineIF?.get('id');
  }

  async #elementAt(place: string, idVisit?: number): Promise<VisitChildElement> {
    return required(
      elementsFrom(await this.home(idVisit)).find((each) => nameOf(each) === place),
      place,
    );
  }

  async #find({ place, line }: Repair, idVisit?: number): Promise<VisitWork | undefined> {
    return worksFrom(await this.home(idVisit)).find(
      (work) =>
        articleOf(Number(work.get('idPriceScheduleLine'))) === articleOf(line) &&
        nameOf(elementOf(work)) === place,
    );
  }

  /** The one that prices the same on the day of the visit. */
  #lineOfDay(line: number): number {
    if (line === LINE.suppliersDoor) return line;
    return (line % A_YEAR) + (this.#isNextYear ? A_YEAR : 0);
  }

  /** Where there is none, a repair stays on its own. */
  #liveLineOfDay(line: number): number {
    const present = this.#lineOfDay(line);
    return this.reckoner.idle.has(present) ? line : present;
  }

  /** None when its place has such a repair already, or when nothing prices it. */
  #drawNew(present: readonly Repair[]): Repair | undefined {
    const [place, line] = [this.#pick(PLACES), this.#lineOfDay(this.#pick(Object.values(LINE)))];
    const isTaken = present.some(
      (repair) => repair.place === place && articleOf(repair.line) === articleOf(line),
    );
    return isTaken || this.reckoner.idle.has(line) ? undefined : this.#drawRepair(place, line);
  }

  #drawRepair(place: string, line: number, quantity = 1 + this.#draw(12) / 2): Repair {
    const isDecided = this.#draw(3) === 0;
    const share = isDecided ? this.#draw(101) : this.reckoner.wornAt(place);
    return this.reckoner.price(place, line, { quantity, share, isDecided });
  }

  #setAges(age: keyof typeof INSTALLED): void {
    for (const place of COMPONENTS) this.reckoner.ages.set(place, age);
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

/** Articles have the numbers of their lines in this year's schedule for reports. */
function articleOf(line: number): number {
  return line === LINE.suppliersDoor ? LINE.door : line % A_YEAR;
}

function nameOf(element: VisitElement | null): string | null {
  return (element as Inspected | null)?.get('reference') ?? null;
}

function tell({ place, line, quantity, share, isDecided }: Repair): string {
  return `${quantity} × line ${line} on the ${place} at ${share} %${isDecided ? ', as decided' : ''}`;
}
