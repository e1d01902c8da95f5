import LinkerAware from 'observer/LinkerAware';
import type Linker from 'observer/Linker';
import ObservableList from 'observer/ObservableList';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type BreadcrumbStep from './BreadcrumbStep';
import css from '../design/Breadcrumb.css?inline';
import template from './template/Breadcrumb.html?raw';
import item from './template/BreadcrumbStep.html?raw';

interface Crumb {
  i_label: HTMLElement;
}

/**
 * The trail of a choice made step by step. A touch on a crumb leads back to it.
 *
 *     this.m_breadcrumb.push(new BreadcrumbStep('Cuisine', () => this.#show(kitchen)));
 *     this.m_breadcrumb.setLastSelected();
 */
export default class Breadcrumb extends AbstractWidget {
  override templateString = template;
  override css = css;
  readonly #steps = new ObservableList<BreadcrumbStep>();
  #linker!: Linker<BreadcrumbStep, Crumb>;
  #marked: HTMLElement | undefined;

  protected override init(): void {
    this.#linker = LinkerAware.of(this).addLinker<BreadcrumbStep, Crumb>(
      this.#steps,
      this.domNode,
      ({ label }, { i_label }) => (i_label.textContent = label),
      item,
      { onStepClick: (step) => this.onStepClick(step) },
    );
  }

  push(step: BreadcrumbStep): this {
    this.#steps.push(step);
    return this;
  }

  clear(): this {
    this.#steps.clear();
    this.#marked = undefined;
    return this;
  }

  setLastSelected(): void {
    this.setSelected(this.#steps.at(-1));
  }

  /** Marks one crumb; without one, none is marked. */
  setSelected(step?: BreadcrumbStep): void {
    this.#marked?.classList.remove('done');
    this.#marked = step && this.#linker.getAttachPoint(step)?.i_label;
    this.#marked?.classList.add('done');
  }

  /** Leads back to a crumb: those after it leave the trail. */
  onStepClick<R>(step: BreadcrumbStep<R>): R {
    this.#steps.splice(this.#steps.indexOf(step) + 1);
    return step.callback();
  }
}
