import type { Content } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Breadcrumb from '../breadcrumb/Breadcrumb';
import BreadcrumbStep from '../breadcrumb/BreadcrumbStep';
import FilterList, { type FilterValues } from '../list/FilterList';
import type { PictogramRecord } from '../PictogramList';
import PictogramDefinition from '../popup/PictogramDefinition';
import type Step from '../popup/Step';
import StepJump from '../popup/StepJump';
import css from './design/SequenceSelection.css?inline';
import PictogramStrip from './PictogramStrip';
import template from './template/SequenceSelection.html?raw';

interface SequenceSelectionEvents {
  /** A step is about to be shown; its candidates have not been asked for yet. */
  'step-changed': [filters: FilterValues, step: Step];
  /** Follows every choice, before anything else is shown. */
  'result-changed': [result: unknown];
  /** A candidate of the last step was chosen. */
  'last-step': [result: unknown];
  'last-step-unselected': [];
}

/** The look of candidates whose step does not say how to draw them. */
const UNNAMED = new PictogramDefinition('No label', null, '#C4BEBA');

/**
 * A choice made step by step among pictograms, such as a room, one of its trades, one of its components. The trail
 * leads back, the filters narrow the candidates of the step in sight.
 *
 *     this.connect(this.m_selection, 'last-step', (meterType) => this.#add(meterType));
 *     this.m_selection.start('Ajouter un compteur', [new Step(list, display)], this);
 *
 * The result of each choice is what the next step's functions receive as the previous result.
 */
export default class SequenceSelection extends AbstractWidget<SequenceSelectionEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Breadcrumb, FilterList, PictogramStrip };
  m_breadcrumb!: Breadcrumb;
  m_filters!: FilterList;
  m_strip!: PictogramStrip;

  #title = '';
  #steps: readonly Step[] = [];
  #extra: readonly never[] = [];
  /** The position of the step in sight. */
  #shown = 0;
  /** The position reached: that of the step in sight, or the end when a choice in the last step is held. */
  #reached = 0;
  /** At each position, the result of the choice that led to it. */
  #results: unknown[] = [];
  /** What is chosen in the last step: each candidate with its result. */
  readonly #chosen = new Map<unknown, unknown>();
  #searchBox: HTMLElement | undefined;
  #lastOnly = false;
  #showSelected = false;
  #multiselection = false;

  protected override init(): void {
    this.connect(this.m_filters, 'onFilter', () => this.#filter());
    this.connect(this.m_strip, 'onClickPictogram', ({ data }) => this._onPictogramClick(data));
  }

  /** Begins at the first step. The steps' functions run on the owner and receive the extra values last. */
  start(title: string, steps: readonly Step[] = [], owner: unknown = null, ...extra: unknown[]): void {
    this.#title = title;
    this.#steps = steps;
    this.#extra = extra as never[];
    for (const step of steps) step.setThisObject(owner);
    this.m_breadcrumb.visible = steps.length > 1;
    this.clear();
  }

  /** Begins again, with nothing chosen and no filter. */
  clear(): void {
    this.m_filters.clear();
    this.m_breadcrumb.clear().push(new BreadcrumbStep(this.#title, () => this.#goTo(0)));
    this.m_strip.clear();
    this.#goTo(0);
  }

  /** What a step receives as the previous result. */
  getResult(step: Step): unknown {
    return this.#results[this.#steps.indexOf(step)];
  }

  /** The result of the latest choice; with `lastOnly`, there is none before a choice in the last step. */
  getLastResult(): unknown {
    return this.#results[this.#lastOnly ? this.#steps.length : this.#reached];
  }

  setPictogramSmall(small: boolean): this {
    this.domNode.classList.toggle('ov-pictogram-small', small);
    return this;
  }

  /** Whether only a choice in the last step counts as a result. */
  setLastOnly(lastOnly: boolean): this {
    this.#lastOnly = lastOnly;
    return this;
  }

  /** Whether the trail marks the latest choice. */
  setShowSelected(showSelected: boolean): this {
    this.#showSelected = showSelected;
    const atLastStep = this.#reached === this.#steps.length - 1;
    if (showSelected && (!this.#lastOnly || atLastStep)) this.m_breadcrumb.setLastSelected();
    return this;
  }

  /** Whether several candidates of the last step can be chosen; the result is then a list. */
  setMultiselection(multiselection: boolean): void {
    this.#multiselection = multiselection;
  }

  /** Adds the search box once; later calls show it again. */
  addSearchBoxFilter(name: string, size?: string, directive?: string): void {
    this.#searchBox ??= this.m_filters.addSearchBoxFilter(name, size, directive);
    this.#searchBox.classList.remove('ov-hidden');
  }

  /** Hides the search box, and no filter narrows the candidates any more. */
  removeSearchBoxFilter(): void {
    if (!this.#searchBox) return;
    this.#searchBox.classList.add('ov-hidden');
    this.m_filters.clear();
  }

  addStandardFilter(name: string, label: Content, color?: string | null, excluded?: readonly string[]): void {
    this.m_filters.addStandardFilter(name, label, color, excluded);
  }

  /** Takes back the latest choice. The strip stays as it is. */
  unselectLastStep(): void {
    if (this.#chosen.size > 0) {
      this.#chosen.clear();
      this.#hold();
    } else if (this.#reached > 0) {
      this.#results.splice(this.#reached--);
    }
  }

  /** Takes back the latest choice and lists its step anew. */
  refreshStep(): void {
    this.unselectLastStep();
    this.#goTo(this.#reached);
  }

  /** Chooses a candidate of the step in sight, as a touch does. */
  _onPictogramClick(candidate: unknown): void {
    const step = this.#steps[this.#shown];
    if (!step) return;
    const given = step.resultFunction
      ? step.resultFunction.call(step.thisObject, this.m_filters.getFilters(), candidate)
      : candidate;
    const jump = given instanceof StepJump ? given : undefined;
    const result = jump ? jump.getResult() : given;
    const next = Math.max(this.#shown + 1, (jump?.getStepNumber() ?? 0) - 1);
    if (next < this.#steps.length) this.#goOn(this.#draw(step, candidate).label, result, next);
    else this.#choose(candidate, result);
  }

  #goOn(label: string, result: unknown, next: number): void {
    for (let position = this.#shown + 1; position <= next; position++) this.#results[position] = result;
    this.m_breadcrumb.push(new BreadcrumbStep(label, () => this.#goTo(next)));
    this.emit('result-changed', result);
    this.#goTo(next);
  }

  /** In the last step, a second touch takes a choice back. */
  #choose(candidate: unknown, result: unknown): void {
    const isNew = !this.#chosen.has(candidate);
    if (!this.#multiselection) this.#chosen.clear();
    if (isNew) this.#chosen.set(candidate, result);
    else this.#chosen.delete(candidate);
    this.#hold();
    this.emit('result-changed', this.#results[this.#steps.length]);
    if (isNew) this.emit('last-step', result);
    else this.emit('last-step-unselected');
  }

  /** Follows what is chosen in the last step. The strip keeps its place. */
  #hold(): void {
    const results = [...this.#chosen.values()];
    const isHeld = results.length > 0;
    this.#reached = isHeld ? this.#steps.length : this.#shown;
    this.#results.splice(this.#shown + 1);
    if (isHeld) this.#results[this.#reached] = this.#multiselection ? results : results[0];
    this.#mark();
  }

  /** Leads to a step, be it forward or back. */
  #goTo(position: number): void {
    this.#reached = position;
    this.#results.splice(position + 1);
    this.#chosen.clear();
    this.#mark();
    this.#show(position);
  }

  /** What is chosen stays chosen, in sight or not. */
  #filter(): void {
    // What was typed just before the inspector left is reported after it.
    if (!this.domNode.checkVisibility()) return;
    this.#show(Math.min(this.#shown, this.#reached));
  }

  #show(position: number): void {
    const step = this.#steps[position];
    if (!step) {
      console.error(`step ${position} is not defined in steps`, this.#steps);
      return;
    }
    this.#shown = position;
    this.emit('step-changed', this.m_filters.getFilters(), step);
    void this.m_strip.load(this.#list(step), position).then(() => this.#mark());
  }

  async #list(step: Step): Promise<PictogramRecord[]> {
    const [filters, previous] = [this.m_filters.getFilters(), this.getResult(step) as never];
    const candidates = await step.listFunction?.call(step.thisObject, filters, previous, ...this.#extra);
    return [...(candidates ?? [])].map((candidate) => {
      const { label, color, pictogram } = this.#draw(step, candidate);
      return { label, color, image: pictogram, data: candidate };
    });
  }

  #draw(step: Step, candidate: unknown): PictogramDefinition {
    return step.displayFunction?.call(this, candidate, ...this.#extra) ?? UNNAMED;
  }

  #mark(): void {
    this.m_strip.mark((candidate) => this.#chosen.has(candidate));
    if (this.#chosen.size > 0) this.m_breadcrumb.setSelected();
    else if (this.#showSelected && !this.#lastOnly) this.m_breadcrumb.setLastSelected();
  }
}
