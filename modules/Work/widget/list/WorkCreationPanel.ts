/*
 * Collects what is needed to create or change a work, and emits it as one submission. Answering
 * yes opens the panel; answering no, or validating, ends in `close`, which resets the fields and
 * emits `workCreationPanel-clickNo`. The host supplies the article, the measures and the price
 * lines through setters, in answer to the events. Values live mostly in the form nodes themselves
 * and are read from there on submission. The price lines have to be set before one of them is
 * preselected.
 */
import Button from 'core/widget/Button';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import QuestionBlock from '../detail/QuestionBlock';
import css from './design/WorkCreationPanel.css?inline';
import template from './template/WorkCreationPanel.html?raw';

export interface WorkChoice {
  readonly value: number | string;
  readonly label: string;
}

/** What `createVisitWork` of `work-service` takes: a share, be it 0, asks for a repair, and a line for an order. */
export interface WorkSubmission {
  id: number | null;
  idArticle: number | null;
  labelArticle: string | null;
  labelPriceScheduleLine: string | null;
  tenantPart: number | null;
  quantity: number | null;
  idPriceScheduleLine: number | null;
}

interface WorkCreationPanelEvents {
  'workCreationPanel-clickYes': [];
  'workCreationPanel-clickNo': [];
  /** The inspector wants to choose the type of work. */
  'workCreationPanel-workTypeClick': [];
  'workCreationPanel-submit': [submission: WorkSubmission];
}

/**
 * The value 0 marks a choice that is only a hint: as a measure it leaves the quantity alone, and
 * as a line it does not count as an order.
 */
const NO_MEASURE = { value: 0, label: 'Pas de métrés pour cette pièce' };
const CHOOSE_MEASURE = { value: 0, label: 'Veuillez sélectionner un métré' };
const NO_LINE = { value: 0, label: "Veuillez d'abord saisir un type de travaux" };

/** Where works on an element are entered, behind the question whether there are any. Whatever closes it empties it. */
export default class WorkCreationPanel extends AbstractWidget<WorkCreationPanelEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Button, QuestionBlock };
  m_work!: QuestionBlock;
  i_workTypeOpen!: HTMLButtonElement;
  i_workTypeLabel!: HTMLElement;
  m_meter!: QuestionBlock;
  i_visitRoomMetersSelector!: HTMLSelectElement;
  i_quantity!: HTMLInputElement;
  m_tenant!: QuestionBlock;
  i_tenantPart!: HTMLInputElement;
  m_priceSchedule!: QuestionBlock;
  i_priceScheduleLineSelector!: HTMLSelectElement;
  m_validationButton!: Button;

  /** Of the work that is being changed; nothing for a new one. */
  idWork: number | null = null;
  idArticle: number | null = null;
  /**
   * Holds the share as it was last set from code. What is typed afterwards is read from the input
   * on submission.
   */
  #tenantPart: number | null = null;

  protected override init(): void {
    const measures = this.i_visitRoomMetersSelector;
    this.connect(this.m_work.m_yesNoSelector, 'yes-selected', () => this.open());
    this.connect(this.m_work.m_yesNoSelector, 'no-selected', () => this.close());
    this.connect(this.i_workTypeOpen, 'click', 'workCreationPanel-workTypeClick');
    this.connect(measures, 'change', () => {
      // Copies the measure into the quantity, where it can still be changed by hand. A hint, with
      // value 0, leaves the quantity as it is.
      if (measures.value !== '0') this.i_quantity.value = measures.value;
    });
    this.connect(this.m_validationButton, 'clickButton', () => this.#submit());
    // Comes before `close`, whose reset selects the value 0 and needs an option that has it.
    this.visitRoomMeters = null;
    this.close();
  }

  get code(): string | null {
    return this.i_workTypeOpen.textContent || null;
  }

  set code(code: string | null) {
    this.i_workTypeOpen.textContent = code;
  }

  get label(): string | null {
    return this.i_workTypeLabel.textContent || null;
  }

  set label(label: string | null) {
    this.i_workTypeLabel.textContent = label;
  }

  get modify(): boolean {
    return this.i_workTypeOpen.disabled;
  }

  /** True keeps the type of a work that is being changed. */
  set modify(modify: boolean) {
    this.i_workTypeOpen.disabled = modify;
  }

  get metersSelectorDisplay(): boolean {
    return this.m_meter.visible;
  }

  set metersSelectorDisplay(display: boolean) {
    this.m_meter.visible = display;
  }

  set visitRoomMeters(measures: readonly WorkChoice[] | null) {
    // Null adds the hint that there are no measures; an empty array leaves just the invitation to
    // choose.
    offer(this.i_visitRoomMetersSelector, [CHOOSE_MEASURE, ...(measures ?? [NO_MEASURE])]);
  }

  set priceScheduleLines(lines: readonly WorkChoice[] | null) {
    offer(this.i_priceScheduleLineSelector, lines ?? [NO_LINE]);
  }

  get tenantPart(): number | null {
    return this.#tenantPart;
  }

  set tenantPart(share: number | null) {
    this.#tenantPart = share;
    this.i_tenantPart.value = String(share ?? '');
    // Null leaves the answer alone; `#reset` sets it to no by itself.
    if (share) this.m_tenant.answer = true;
  }

  get quantity(): number | null {
    return wholeNumber(this.i_quantity.value);
  }

  set quantity(quantity: number | null) {
    this.i_quantity.value = String(quantity ?? '');
  }

  open(): void {
    this.m_work.answer = true;
    this.emit('workCreationPanel-clickYes');
  }

  /**
   * Also runs after a submission, so `workCreationPanel-clickNo` follows
   * `workCreationPanel-submit`.
   */
  close(): void {
    this.#reset();
    this.m_work.answer = false;
    this.emit('workCreationPanel-clickNo');
  }

  /**
   * Call it after `priceScheduleLines`: a selector takes only the value of an option it has, and
   * new options put the selection back on the first. Without an id the question keeps its answer.
   */
  preselectPriceScheduleLine(id: number | null | undefined): void {
    if (!id) return;
    this.m_priceSchedule.answer = true;
    this.i_priceScheduleLineSelector.value = String(id);
  }

  #reset(): void {
    this.modify = false;
    this.idWork = this.idArticle = this.code = this.label = this.tenantPart = null;
    this.priceScheduleLines = null;
    this.i_visitRoomMetersSelector.value = '0';
    // A new work starts with a quantity of 1, so it can be submitted without a measure.
    this.quantity = 1;
    for (const question of [this.m_meter, this.m_tenant, this.m_priceSchedule]) question.answer = false;
  }

  #submit(): void {
    // With the answer no there is no line, and both its label and its id go out as null.
    const [line] = this.m_priceSchedule.answer ? this.i_priceScheduleLineSelector.selectedOptions : [];
    const submission: WorkSubmission = {
      id: this.idWork,
      idArticle: this.idArticle,
      labelArticle: this.label,
      labelPriceScheduleLine: line?.text ?? null,
      tenantPart: this.m_tenant.answer ? wholeNumber(this.i_tenantPart.value || '0') : null,
      quantity: this.quantity,
      idPriceScheduleLine: line ? wholeNumber(line.value) : null,
    };
    // The share is compared with null because 0 is a valid answer, and an empty field counts as 0
    // when the answer is yes. A line id of 0 is a hint and asks for nothing.
    const isAsked = submission.idPriceScheduleLine || submission.tenantPart !== null;
    if (submission.labelArticle && submission.quantity && isAsked)
      this.emit('workCreationPanel-submit', submission);
    // Comes after the event, so that a listener still finds the panel filled. It also runs when
    // nothing was submitted.
    this.close();
  }
}

/** The first stands selected. */
function offer(selector: HTMLSelectElement, choices: readonly WorkChoice[]): void {
  selector.replaceChildren(...choices.map(({ value, label }) => new Option(label, String(value))));
}

/** By the leading digits. */
function wholeNumber(text: string): number | null {
  // "12.5" gives 12, and an empty text gives null.
  const number = Number.parseInt(text, 10);
  return Number.isNaN(number) ? null : number;
}
