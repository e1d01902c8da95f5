/*
 * Draws one line of the works list, with the repair and the order of an article side by side. The
 * list that owns the line changes `visitWorks` and must then call `draw`, as nothing here watches
 * the array. Clicks go out as `modify` and `delete`, to which the list adds the works concerned.
 */
import { kindOf, pathTo, type VisitChildElement } from 'visit/estate/elements';
import { inEuros } from 'work/amounts';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import AbstractWorkItem from 'work/widget/list/AbstractWorkItem';
import scheduleName from 'work/widget/list/scheduleName';

type Schedule = PriceSchedule | null | undefined;

/** The line of one article on one element. */
export default class VisitWorkListItem extends AbstractWorkItem<{ modify: []; delete: [] }> {
  /** One tenant repair, one works order, or both. */
  readonly visitWorks: VisitWork[] = [];

  protected override init(): void {
    this.connect(this.i_modify, 'click', 'modify');
    this.connect(this.i_delete, 'click', 'delete');
  }

  /**
   * The list sets this when it makes the line; `draw` leaves the place untouched.
   */
  set element(element: VisitChildElement | null) {
    // What the catalogue has lost has no name: its room says where it is.
    this.showPlace((element ? pathTo(element) : []).flatMap((each) => kindOf(each).label || []));
  }

  /** The article's. */
  get code(): string {
    // The works of a line share their article, so the first can speak for all; a line without
    // works gives an empty code.
    return this.visitWorks[0]?.get('priceScheduleLine.article.code') ?? '';
  }

  draw(wrong: ReadonlySet<VisitWork>, forReports: Schedule): void {
    // A type that the line lacks gives undefined, and its half is then blanked.
    const [repair, order] = [VISIT_WORK_TYPE.TENANT, VISIT_WORK_TYPE.WORK].map((type) =>
      this.visitWorks.findLast((work) => work.get('type') === type),
    );
    // Label, quantity and comments come from the work added last, whatever its type: after a
    // repair and then an order, those of the order are shown.
    const last = this.visitWorks.at(-1);
    this.i_code.textContent = this.code;
    this.i_label.textContent = last ? labelOf(last) : '';
    this.comments = last?.get('comments');
    this.i_tenantSchedule.textContent = scheduleName(
      repair?.get('priceScheduleLine.priceSchedule'),
      forReports,
    );
    this.i_workSchedule.textContent = scheduleName(order?.get('priceScheduleLine.priceSchedule'), forReports);
    this.#drawRepair(repair, wrong);
    this.#drawOrder(order, wrong);
  }

  /**
   * Runs without a repair too, because a line outlives one of its two works and must lose the
   * amounts drawn before.
   */
  #drawRepair(repair: VisitWork | undefined, wrong: ReadonlySet<VisitWork>): void {
    this.domNode.classList.toggle('tenant', Boolean(repair));
    this.domNode.classList.toggle('warning', Boolean(repair && wrong.has(repair)));
    this.i_totalAmount.textContent = repair ? inEuros(repair.get('totalAmount')) : '';
    this.i_tenantAmount.textContent = repair ? inEuros(repair.get('tenantAmount')) : '';
    this.i_tenantPart.textContent = repair ? `(${repair.get('tenantPart') || 0}%)` : '';
  }

  #drawOrder(order: VisitWork | undefined, wrong: ReadonlySet<VisitWork>): void {
    // An order is also wrong when no schedule can be reached through its line; a repair is marked
    // only if it is in the set.
    const isWrong = order && (wrong.has(order) || !order.get('priceScheduleLine.priceSchedule'));
    this.domNode.classList.toggle('work', Boolean(order));
    this.withdrawalOrder = order?.get('withdrawalOrder') ?? 0;
    this.i_schedule.classList.toggle('priceschedule-error', Boolean(isWrong));
    // Tells whether there is a works order at all, not whether it is a withdrawal.
    this.i_ordered.textContent = order ? 'OUI' : 'NON';
  }
}

function labelOf(work: VisitWork): string {
  const line = work.get('priceScheduleLine');
  if (!line?.get('article')) return 'Tarif introuvable';
  // A short label 'Peinture' with quantity 31 and unit 'M²' gives 'Peinture (31M²)'. Missing parts
  // are left blank, but the brackets stay.
  const [label, unit] = [line.get('article.shortLabel'), line.get('measurementUnit.code')];
  return `${label ?? ''} (${work.get('quantity') ?? ''}${unit ?? ''})`;
}
