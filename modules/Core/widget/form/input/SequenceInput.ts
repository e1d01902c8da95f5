import SequenceSelection from '../../selection/SequenceSelection';
import AbstractInput from './AbstractInput';
import template from './template/SequenceInput.html?raw';

/** What `start` of the selection takes: the title, the steps, their owner, and what their functions receive. */
export type SequenceArguments = Parameters<SequenceSelection['start']>;

interface SequenceOptions {
  visible?: boolean;
  /** Title, steps, their owner, and what else their functions receive. */
  steps?: SequenceArguments | undefined;
  lastOnly?: boolean;
  showSelected?: boolean;
  multiselection?: boolean;
  pictogramSmall?: boolean;
  standardFilter?: { readonly name: string; readonly label: string };
  searchBox?: boolean;
}

declare module 'core/form/InputTypes' {
  interface InputTypes {
    SEQUENCE: SequenceOptions;
  }
}

/** A choice made step by step among pictograms. The value is the latest result. */
export default class SequenceInput extends AbstractInput {
  override templateString = template;
  override widgets = { SequenceSelection };
  m_selection!: SequenceSelection;
  #arguments: SequenceArguments | undefined;

  protected override init(): void {
    this.i_field = this.m_selection.domNode;
    super.init();
    this.connect(this.m_selection, 'result-changed', () => this.chosen());
    // Going back in the trail drops results too.
    this.connect(this.m_selection, 'step-changed', () => this.edited());
  }

  get value(): unknown {
    return this.m_selection.getLastResult() ?? null;
  }

  /** Begins the selection again with the value as the first of what the functions of the steps receive. */
  set value(value: unknown) {
    if (!value || !this.#arguments) return;
    const [title, steps, owner, , ...others] = this.#arguments;
    this.steps = [title, steps, owner, value, ...others];
  }

  set steps(steps: SequenceArguments | null | undefined) {
    if (!steps) return;
    this.#arguments = steps;
    this.m_selection.start(...steps);
  }

  /** Whether only a choice in the last step counts. */
  set lastOnly(lastOnly: boolean) {
    this.m_selection.setLastOnly(lastOnly);
  }

  /** Whether the trail marks the latest choice. */
  set showSelected(showSelected: boolean) {
    this.m_selection.setShowSelected(showSelected);
  }

  set multiselection(multiselection: boolean) {
    this.m_selection.setMultiselection(multiselection);
  }

  set pictogramSmall(small: boolean) {
    this.m_selection.setPictogramSmall(small);
  }

  set standardFilter({ name, label }: { name: string; label: string }) {
    this.m_selection.addStandardFilter(name, label);
  }

  set searchBox(searchBox: boolean) {
    if (searchBox) this.m_selection.addSearchBoxFilter('keywords');
  }

  /** Takes back the latest choice and lists its step anew. */
  refreshStep(): void {
    this.m_selection.refreshStep();
  }

  override clear(): void {
    if (this.#arguments && !this.destroyed) this.m_selection.clear();
    super.clear();
  }
}
