/*
 * Adds up the tenant's share of the repairs and shows it with the visit's discount. Works come in
 * through the elements or one by one, and each addition, update or deletion computes the whole sum
 * again and hands it to `tenantAmount`, whose setter refreshes the amounts and the discount
 * button. The record of the visit is followed apart from the works. The widget saves nothing: it
 * emits events for the host to act on.
 */
import { Connected } from 'platform/toolkit/Connected';
import type { Handle } from 'platform/toolkit/Handle';
import AbstractWidget from 'read-only/AbstractWidget';
import type { Inspected, VisitChildElement } from 'visit/estate/elements';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import { discountOn, inEuros, toCents } from 'work/amounts';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import css from './design/WorkSummary.css?inline';
import template from './template/WorkSummary.html?raw';

interface WorkSummaryEvents {
  /** The inspector wants to change the discount. */
  'commercialDiscount-update': [record: VisitIF];
  /** The record's discount has been set to 0, and is to be saved. */
  'commercialDiscount-reset': [record: VisitIF];
}

/** What the tenant owes for the repairs on some elements, which it follows, and the discount of the visit. */
export default class WorkSummary extends AbstractWidget<WorkSummaryEvents> {
  override templateString = template;
  override css = css;
  i_total!: HTMLElement;
  i_tenantAmount!: HTMLElement;
  i_discount!: HTMLButtonElement;
  i_commercialDiscount!: HTMLElement;

  /**
   * Holds the listeners on collections and works, so that `clear` can let go of them at once.
   */
  readonly #followed = new Connected();
  readonly #repairs = new Set<VisitWork>();
  #ofRecord: Handle | undefined;
  #record: VisitIF | null = null;
  #tenantAmount = 0;
  #commercialDiscount = 0;

  protected override _initDefault(): void {
    this.clear();
  }

  protected override init(): void {
    this.connect(this.i_discount, 'click', () => {
      if (this.#record) this.emit('commercialDiscount-update', this.#record);
    });
  }

  /**
   * Leaves the former record before following the new one, and reads the discount again at each
   * update. Without a record, the discount is 0.
   */
  set visitIF(record: VisitIF | null) {
    const show = () => (this.commercialDiscount = Number(record?.get('commercialDiscount') ?? 0));
    this.#record = record;
    this.#ofRecord?.remove();
    this.#ofRecord = record?.on('update', show);
    show();
  }

  get tenantAmount(): number {
    return this.#tenantAmount;
  }

  /**
   * An amount set from outside lasts until the next work is counted, which replaces it by the sum.
   */
  set tenantAmount(amount: number) {
    this.#tenantAmount = amount;
    this.i_tenantAmount.textContent = toCents(amount) === 0 ? '0 €' : inEuros(amount);
    this.#showDiscount();
    this.#offerDiscount();
  }

  /** What it takes off the shown total. */
  get commercialDiscount(): number {
    return discountOn(this.tenantAmount, this.#commercialDiscount);
  }

  /**
   * Keeps the discount as it was asked for. The getter fits it to the current total, so it may
   * give back another amount.
   */
  set commercialDiscount(amount: number) {
    this.#commercialDiscount = amount;
    this.#showDiscount();
  }

  set commercialDiscountVisible(visible: boolean) {
    this.domNode.classList.toggle('half-block', visible);
    this.domNode.classList.toggle('full-block', !visible);
  }

  addVisitChildElement(element: VisitChildElement): void {
    const works = (element as Inspected).get('visitWorks');
    const add = (work: VisitWork) => {
      if (work.get('type') === VISIT_WORK_TYPE.TENANT) this.addTenantVisitWork(work);
    };
    // An element without works is not followed: it has to be added again once it has some.
    if (!works) return;
    this.#followed.connect(works, 'insert', (work) => add(work));
    for (const work of works) add(work);
  }

  /** One that has moved to another element counts once. */
  addTenantVisitWork(repair: VisitWork): void {
    // A second entry would also connect the listeners twice.
    if (this.#repairs.has(repair)) return;
    this.#repairs.add(repair);
    this.#count(repair);
    this.#followed.connect(repair, 'update', () => this.#count(repair));
    this.#followed.connect(repair, 'delete', () => {
      this.#repairs.delete(repair);
      // Summed again from the remaining works rather than subtracted, so that no rounding error
      // builds up.
      this.tenantAmount = Math.max(0, this.#sum());
    });
  }

  /** True, or the number of works whose price can't be trusted. */
  setWarning(isOn?: boolean | number): void {
    // The number itself is not shown: 2 turns the warning on, 0 turns it off.
    this.i_total.classList.toggle('warning', Boolean(isOn));
  }

  /** A discount greater than the total is withdrawn. */
  refreshCommercialDiscount(): void {
    // Compares with the discount as asked for, not as fitted to the total. With a discount of 5, a
    // total of 12 or of exactly 5 keeps it, and 1.20 withdraws it.
    if (!this.#record || this.tenantAmount >= this.#commercialDiscount) return;
    // The amount on screen follows at the record's next 'update'.
    this.emit('commercialDiscount-reset', this.#record.set('commercialDiscount', 0));
  }

  /**
   * Lets go of the record as well: whoever reuses the summary sets `visitIF` again, besides adding
   * the elements.
   */
  clear(): void {
    this.#followed.release();
    this.#repairs.clear();
    this.visitIF = null;
    this.tenantAmount = 0;
  }

  override uninitialize(): void {
    // Clearing still writes into the widget's nodes, so it comes before the parent's own teardown.
    this.clear();
    super.uninitialize();
  }

  protected override readOnly(state: unknown): void {
    this.domNode.classList.toggle('read-only', Boolean(state));
    // Reads `getReadOnly()` and not `state`, so the new state must already be stored when this is
    // called.
    this.#offerDiscount();
  }

  #count(repair: VisitWork): void {
    // Takes the saved amount as the one that counts. This runs on 'update', so it relies on `set`
    // not firing that event itself; otherwise it would call itself without end.
    repair.set('oldTenantAmount', repair.get('tenantAmount'));
    this.tenantAmount = this.#sum();
  }

  /** Of what was last counted: a panel changes its works before they are saved. */
  #sum(): number {
    // Rounds away what adding fractions leaves behind, as in 0.1 + 0.2.
    return toCents(
      [...this.#repairs].reduce((sum, repair) => sum + Number(repair.get('oldTenantAmount')), 0),
    );
  }

  #showDiscount(): void {
    this.i_commercialDiscount.textContent = inEuros(this.commercialDiscount);
  }

  /**
   * Called whenever the total or the read-only state changes, as either can disable the button.
   */
  #offerDiscount(): void {
    this.i_discount.disabled = Boolean(this.getReadOnly()) || this.tenantAmount <= 0;
  }
}
