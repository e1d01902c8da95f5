import AbstractWidget from 'read-only/AbstractWidget';
import { kindOf, pathTo, type VisitChildElement } from 'visit/estate/elements';
import { inEuros } from 'work/amounts';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import template from './template/VisitWorkListItem.html?raw';

type Schedule = PriceSchedule | null | undefined;

/** One line of the list of works: a row of the table where that has room, a card elsewhere. */
export default class VisitWorkListItem extends AbstractWidget<{ modify: []; delete: [] }> {
  override templateString = template;
  i_above!: HTMLElement;
  i_place!: HTMLElement;
  i_code!: HTMLElement;
  i_label!: HTMLElement;
  i_totalAmount!: HTMLElement;
  i_tenantAmount!: HTMLElement;
  i_tenantPart!: HTMLElement;
  i_schedule!: HTMLElement;
  i_tenantSchedule!: HTMLElement;
  i_workSchedule!: HTMLElement;
  i_ordered!: HTMLElement;
  i_comments!: HTMLElement;
  i_modify!: HTMLButtonElement;
  i_delete!: HTMLButtonElement;

  /** One tenant repair, one works order, or both. */
  readonly visitWorks: VisitWork[] = [];

  protected override init(): void {
    this.connect(this.i_modify, 'click', 'modify');
    this.connect(this.i_delete, 'click', 'delete');
  }

  set element(element: VisitChildElement | null) {
    // What the catalogue has lost has no name: its room says where it is.
    const names = (element ? pathTo(element) : []).flatMap((each) => kindOf(each).label || []);
    this.i_place.textContent = names.pop() ?? '';
    this.i_above.textContent = names.map((name) => `${name} / `).join('');
  }

  /** The article's. */
  get code(): string {
    return this.visitWorks[0]?.get('priceScheduleLine.article.code') ?? '';
  }

  draw(wrong: ReadonlySet<VisitWork>, forReports: Schedule): void {
    const [repair, order] = [VISIT_WORK_TYPE.TENANT, VISIT_WORK_TYPE.WORK].map((type) =>
      this.visitWorks.findLast((work) => work.get('type') === type),
    );
    const last = this.visitWorks.at(-1);
    this.i_code.textContent = this.code;
    this.i_label.textContent = last ? labelOf(last) : '';
    this.i_comments.textContent = last?.get('comments') ?? '';
    this.domNode.classList.toggle('with-comments', Boolean(last?.get('comments')));
    this.i_tenantSchedule.textContent = scheduleOf(repair, forReports);
    this.i_workSchedule.textContent = scheduleOf(order, forReports);
    this.#drawRepair(repair, wrong);
    this.#drawOrder(order, wrong);
  }

  protected override readOnly(state: unknown): void {
    this.domNode.classList.toggle('read-only', Boolean(state));
    this.i_modify.disabled = this.i_delete.disabled = Boolean(state);
  }

  #drawRepair(repair: VisitWork | undefined, wrong: ReadonlySet<VisitWork>): void {
    this.domNode.classList.toggle('tenant', Boolean(repair));
    this.domNode.classList.toggle('warning', Boolean(repair && wrong.has(repair)));
    this.i_totalAmount.textContent = repair ? inEuros(repair.get('totalAmount')) : '';
    this.i_tenantAmount.textContent = repair ? inEuros(repair.get('tenantAmount')) : '';
    this.i_tenantPart.textContent = repair ? `(${repair.get('tenantPart') || 0}%)` : '';
  }

  #drawOrder(order: VisitWork | undefined, wrong: ReadonlySet<VisitWork>): void {
    const isWrong = order && (wrong.has(order) || !order.get('priceScheduleLine.priceSchedule'));
    this.domNode.classList.toggle('work', Boolean(order));
    this.domNode.classList.toggle('withdrawal', Boolean(Number(order?.get('withdrawalOrder'))));
    this.i_schedule.classList.toggle('priceschedule-error', Boolean(isWrong));
    this.i_ordered.textContent = order ? 'OUI' : 'NON';
  }
}

function labelOf(work: VisitWork): string {
  const line = work.get('priceScheduleLine');
  if (!line?.get('article')) return 'Tarif introuvable';
  const [label, unit] = [line.get('article.shortLabel'), line.get('measurementUnit.code')];
  return `${label ?? ''} (${work.get('quantity') ?? ''}${unit ?? ''})`;
}

function scheduleOf(work: VisitWork | undefined, forReports: Schedule): string {
  const schedule = work?.get('priceScheduleLine.priceSchedule');
  if (!schedule) return '';
  return schedule.get('id') === forReports?.get('id') ? 'DEMANDE TRAVAUX' : (schedule.get('label') ?? '');
}
