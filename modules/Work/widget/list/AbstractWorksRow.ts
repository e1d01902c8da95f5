/*
 * Draws a repair and an order into the nodes of one list row, and redraws either when it tells of
 * an update. Data enters through `data`, which hands a copy to `apply`; the setters of the two
 * works keep the work, follow it and draw it at once. Drawing goes back through the row's other
 * setters, which also put the classes `tenant` and `work` on the row. Both works write to the same
 * comments, code and label, so the one drawn last is seen.
 */
import { Connected } from 'platform/toolkit/Connected';
import type { Events } from 'platform/toolkit/Evented';
import type VisitWork from 'visit/work/entity/VisitWork';
import { inEuros } from 'work/amounts';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import AbstractWorkItem from './AbstractWorkItem';
import scheduleName from './scheduleName';

/**
 * Gives the type its keys and nothing more. The order on screen is the key order of the location
 * object.
 */
const PLACES = ['room', 'buildingTrade', 'component'] as const;

type Text = string | number | null | undefined;

/** The names of an element and of what holds it. The last key is the element's own. */
export type WorksLocation = Partial<Record<(typeof PLACES)[number], string | null>>;

/** What a row can be given. The order counts: the schedule for reports names the order's only when it comes first. */
export interface WorksData {
  priceScheduleIF?: PriceSchedule | null;
  tenantVisitWork?: VisitWork | null;
  workVisitWork?: VisitWork | null;
  location?: WorksLocation | null;
  code?: Text;
  label?: Text;
  works?: Text;
  slips?: Text;
  photo?: Text;
  comments?: string | null;
  repairCost?: Text;
  tenantShare?: Text;
  tenantSharePercent?: Text;
  withdrawalOrder?: unknown;
}

/** The repair and the order of one article on one element, either of which may be absent. It follows both. */
export default abstract class AbstractWorksRow<E extends Events> extends AbstractWorkItem<E> {
  /** The company's schedule for condition reports. */
  priceScheduleIF: PriceSchedule | null | undefined;
  #repair: VisitWork | null = null;
  #order: VisitWork | null = null;
  #location: WorksLocation = {};
  /**
   * Separate from the order's connections, so that replacing the repair leaves the order followed.
   */
  readonly #ofRepair = new Connected().endWith(this);
  readonly #ofOrder = new Connected().endWith(this);

  protected override _initDefault(): void {
    this.location = null;
  }

  set data(data: WorksData) {
    this.apply({ ...data });
  }

  /** The repair comes first. */
  get visitWorks(): VisitWork[] {
    return [this.#repair, this.#order].filter((work) => work !== null);
  }

  get tenantVisitWork(): VisitWork | null {
    return this.#repair;
  }

  set tenantVisitWork(work: VisitWork | null) {
    this.#repair = work;
    follow(this.#ofRepair, work, (repair) => this.#drawRepair(repair));
  }

  get workVisitWork(): VisitWork | null {
    return this.#order;
  }

  /**
   * Draws at once, with `priceScheduleIF` as it stands at that moment. Setting that field later
   * does not redraw the row.
   */
  set workVisitWork(work: VisitWork | null) {
    this.#order = work;
    follow(this.#ofOrder, work, (order) => this.#drawOrder(order));
  }

  set location(location: WorksLocation | null) {
    this.#location = { ...location };
    this.#drawLocation();
  }

  set room(name: string | null) {
    this.#rename('room', name);
  }

  set buildingTrade(name: string | null) {
    this.#rename('buildingTrade', name);
  }

  set component(name: string | null) {
    this.#rename('component', name);
  }

  set code(code: Text) {
    this.i_code.textContent = String(code ?? '');
  }

  set label(label: Text) {
    this.i_label.textContent = String(label ?? '');
  }

  /** The name of the order's schedule. */
  set slips(name: Text) {
    this.domNode.classList.add('work');
    this.i_workSchedule.textContent = String(name ?? '');
  }

  set repairCost(amount: Text) {
    this.#showAmount(this.i_totalAmount, inEuros(amount));
  }

  set tenantShare(amount: Text) {
    this.#showAmount(this.i_tenantAmount, inEuros(amount));
  }

  set tenantSharePercent(share: Text) {
    this.#showAmount(this.i_tenantPart, `(${share ?? 0}%)`);
  }

  /** A card has no room for this. */
  set works(_text: Text) {}

  /** The same for the number of photos. */
  set photo(_count: Text) {}

  #showAmount(node: HTMLElement, text: string): void {
    this.domNode.classList.add('tenant');
    node.textContent = text;
  }

  /**
   * Without a price line the repair shows no amounts and the row does not get the class `tenant`.
   * With 3 m² at 12.00 € and a share of 60, the row reads 36.00 €, (60%) and 21.60 €.
   */
  #drawRepair(repair: VisitWork): void {
    this.#drawWork(repair);
    if (!repair.get('priceScheduleLine')) return;
    this.tenantSharePercent = repair.get('tenantPart') ?? 0;
    this.tenantShare = repair.get('tenantAmount');
    this.repairCost = repair.get('totalAmount');
  }

  #drawOrder(order: VisitWork): void {
    this.#drawWork(order);
    if (!order.get('priceScheduleLine')) return;
    this.slips = scheduleName(order.get('priceScheduleLine.priceSchedule'), this.priceScheduleIF);
    this.withdrawalOrder = order.get('withdrawalOrder');
  }

  #drawWork(work: VisitWork): void {
    this.comments = work.get('comments');
    const line = work.get('priceScheduleLine');
    if (!line?.get('article')) return;
    // A null part drops out together with its space: 3 and "m²" give "(3 m²)", a null quantity
    // gives "(m²)".
    const amount = [work.get('quantity'), line.get('measurementUnit.code')].filter((part) => part !== null);
    this.code = line.get('article.code');
    this.label = `${line.get('article.shortLabel') ?? ''} (${amount.join(' ')})`;
  }

  /**
   * A known place keeps its position, but a new one goes to the end. Names set one by one on an
   * empty location must therefore start with the room.
   */
  #rename(place: keyof WorksLocation, name: string | null): void {
    this.#location[place] = name;
    this.#drawLocation();
  }

  #drawLocation(): void {
    // Null and empty names drop out, so the last name left is the one that counts, even if it is
    // the room.
    const names = Object.values(this.#location).filter((name) => name);
    this.showPlace(names as string[]);
    this.domNode.classList.toggle('placeless', names.length === 0);
  }
}

/**
 * Releases the former work first, or its updates would still be drawn into this row. The
 * connection tells of later updates only, hence the first drawing here. Null ends the following
 * and draws nothing.
 */
function follow(connections: Connected, work: VisitWork | null, draw: (work: VisitWork) => void): void {
  connections.release();
  if (!work) return;
  connections.connect(work, 'update', () => draw(work));
  draw(work);
}
