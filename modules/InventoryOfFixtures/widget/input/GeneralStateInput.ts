import type State from 'core/entity/GeneralState';
import AbstractInput from 'core/widget/form/input/AbstractInput';
import type { MaybeState } from 'invOfFix/tools/generalState';
import GeneralState from '../list/GeneralState';
import template from './template/GeneralStateInput.html?raw';

let count = 0;

/** The id of a general state. A touch on the chosen one takes the choice back. */
export default class GeneralStateInput extends AbstractInput {
  override templateString = template;
  override widgets = { GeneralState };
  m_genStates!: GeneralState;
  #value: unknown = null;
  #selected: MaybeState;

  protected override init(): void {
    this.domNode.id = `invOfFix/widget/input/GeneralStateInput_${++count}`;
    this.i_field = this.m_genStates.domNode;
    this.i_field.id = `${this.domNode.id}_states`;
    super.init();
    this.connect(this.m_genStates, 'generalState-selected', (box) => this.#choose(box?.state));
  }

  set states(states: Iterable<State>) {
    this.m_genStates.states = states;
    this.m_genStates.presetGeneralStateById(this.#value);
  }

  get value(): unknown {
    return this.#value;
  }

  /** An id that is not offered checks nothing, and is kept. */
  set value(id: unknown) {
    this.#value = id ?? null;
    this.m_genStates.presetGeneralStateById(id);
  }

  override get readOnly(): boolean {
    return this.m_genStates.readOnly;
  }

  override set readOnly(readOnly: boolean) {
    super.readOnly = readOnly;
    this.m_genStates.readOnly = readOnly;
  }

  /** The state that was chosen last by a touch. */
  getSelectedState(): MaybeState {
    return this.#selected;
  }

  setSelectedState(state: MaybeState): void {
    this.#selected = state;
  }

  override getId(): string {
    return this.domNode.id;
  }

  /** The value outlasts its check, so a form that is shown again is given one, be it null. */
  override clear(): void {
    this.m_genStates.clear();
  }

  #choose(state: MaybeState): void {
    this.value = state?.get('id');
    this.#selected = state;
    this.m_genStates.showNewStateBox();
    this.chosen();
    this.emit('change');
  }
}
