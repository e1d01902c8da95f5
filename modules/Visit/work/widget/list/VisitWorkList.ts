import { Connected } from 'platform/toolkit/Connected';
import AbstractWidget from 'read-only/AbstractWidget';
import { elementOf, levelOf, pathTo, type Inspected, type VisitChildElement } from 'visit/estate/elements';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import columns from 'work/widget/list/design/columns.css?inline';
import css from 'work/widget/list/design/AbstractWorkItem.css?inline';
import template from './template/VisitWorkList.html?raw';
import VisitWorkListItem from './VisitWorkListItem';

interface VisitWorkListEvents {
  /** With the works of one line, as they come and go. */
  onModifyVisitWork: [works: VisitWork[]];
  /** With those that it has now: no other is asked about. */
  onDeleteVisitWork: [works: VisitWork[], articleCode: string];
  /** A listed work has been saved. */
  visitWorkUpdated: [work: VisitWork];
}

/**
 * The works of some elements, which it follows. The tenant repair and the works order of one article on one element
 * share a line, and a line stays where it came.
 */
export default class VisitWorkList extends AbstractWidget<VisitWorkListEvents> {
  override templateString = template;
  override css = [columns, css];
  i_lines!: HTMLElement;
  i_empty!: HTMLElement;
  i_emptyText!: HTMLElement;

  /** The company's schedule for condition reports, which is not called by its own name. */
  priceScheduleIF: PriceSchedule | null | undefined;
  readonly #lines = new Map<string, VisitWorkListItem>();
  /** By the key that each had when it came: a save may give it another element. */
  readonly #listed = new Map<VisitWork, { key: string; listener: Connected }>();
  readonly #ofElements = new Connected();
  #wrong: ReadonlySet<VisitWork> = new Set();
  #type: string = VISIT_WORK_TYPE.TENANT;

  protected override init(): void {
    this.refresh();
  }

  /** Shows the lines that have a work of this type. */
  set typeDisplay(type: string) {
    this.#type = type;
    this.refresh();
  }

  addVisitChildElement(element: VisitChildElement): void {
    const works = (element as Inspected).get('visitWorks');
    if (!works) return;
    this.#ofElements.connect(works, 'insert', (work) => this.addVisitWork(work));
    for (const work of works) this.addVisitWork(work);
  }

  addVisitWork(work: VisitWork): void {
    this.#remove(work);
    const [key, listener] = [this.#keyFor(work), new Connected()];
    listener.connect(work, 'update', () => this.emit('visitWorkUpdated', work));
    listener.connect(work, 'delete', () => this.#remove(work));
    this.#listed.set(work, { key, listener });
    const line = this.#lines.get(key) ?? this.#addLine(key, work);
    line.visitWorks.push(work);
    this.#draw(line);
    this.#sayIfEmpty();
  }

  refreshVisitWork(work: VisitWork): void {
    const line = this.#lineOf(work);
    if (line) this.#draw(line);
  }

  setWrongVisitWorks(works: readonly VisitWork[]): void {
    const concerned = [...this.#wrong, ...works];
    this.#wrong = new Set(works);
    for (const work of concerned) this.refreshVisitWork(work);
  }

  refresh(): void {
    const showsOrders = this.#type === VISIT_WORK_TYPE.WORK;
    this.domNode.classList.toggle('workList_work', showsOrders);
    this.domNode.classList.toggle('workList_tenant', !showsOrders);
    this.i_emptyText.textContent = showsOrders ? 'Aucune demande de travaux' : 'Aucune réparation locative';
    for (const line of this.#lines.values()) this.#filter(line);
    this.#sayIfEmpty();
  }

  displayLocation(shown: boolean): void {
    this.domNode.classList.toggle('no-location', !shown);
  }

  /** Locks the lines whose element is finished, or stands under one that is. */
  lockFinishedElements(): Promise<void> {
    return this.helper('visit-read-only', (isLocked) => {
      for (const work of this.#listed.keys()) {
        const element = elementOf(work);
        if (element) this.#lineOf(work)?.setReadOnly(isLocked(element));
      }
    });
  }

  clear(): void {
    this.#ofElements.release();
    for (const { listener } of this.#listed.values()) listener.release();
    for (const line of this.#lines.values()) line.destroy();
    this.#listed.clear();
    this.#lines.clear();
    this.#sayIfEmpty();
  }

  override uninitialize(): void {
    this.clear();
    super.uninitialize();
  }

  protected override readOnly(state: unknown): void {
    for (const line of this.#lines.values()) line.setReadOnly(state);
  }

  /** A line shows one work of each type: a twin, which counts like any other, must not hide behind it. */
  #keyFor(work: VisitWork): string {
    const key = keyOf(work);
    const isTwin = this.#lines.get(key)?.visitWorks.some((other) => other.get('type') === work.get('type'));
    return isTwin ? `${key}-work${work.get('id')}` : key;
  }

  #addLine(key: string, first: VisitWork): VisitWorkListItem {
    const line = this.place(VisitWorkListItem.create({ element: elementOf(first) }), this.i_lines);
    line.domNode.setAttribute('data-ov-visitWorkKey', key);
    line.setParent(this);
    line.setReadOnly(this.getReadOnly());
    line.connect(line, 'modify', () => this.emit('onModifyVisitWork', line.visitWorks));
    line.connect(line, 'delete', () => this.emit('onDeleteVisitWork', [...line.visitWorks], line.code));
    this.#lines.set(key, line);
    return line;
  }

  #remove(work: VisitWork): void {
    const [listed, line] = [this.#listed.get(work), this.#lineOf(work)];
    if (!listed || !line) return;
    listed.listener.release();
    this.#listed.delete(work);
    line.visitWorks.splice(line.visitWorks.indexOf(work), 1);
    if (line.visitWorks.length > 0) this.#draw(line);
    else {
      line.destroy();
      this.#lines.delete(listed.key);
    }
    this.#sayIfEmpty();
  }

  #lineOf(work: VisitWork): VisitWorkListItem | undefined {
    return this.#lines.get(this.#listed.get(work)?.key ?? '');
  }

  #draw(line: VisitWorkListItem): void {
    line.draw(this.#wrong, this.priceScheduleIF);
    this.#filter(line);
  }

  #filter(line: VisitWorkListItem): void {
    line.visible = line.visitWorks.some((work) => work.get('type') === this.#type);
  }

  #sayIfEmpty(): void {
    const isAnyShown = [...this.#lines.values()].some((line) => line.visible);
    this.i_empty.classList.toggle('ov-hidden', isAnyShown);
  }
}

/** "article12-idVisitRoom34". Works whose line is gone have no article in common: each has a line of its own. */
function keyOf(work: VisitWork): string {
  const article = work.get('priceScheduleLine.idArticle');
  const element = elementOf(work);
  const shown = element && pathTo(element).at(-1);
  if (!article || !shown) return `work${work.get('id')}`;
  return `article${article}-${levelOf(shown).id}${(shown as Inspected).get('id')}`;
}
