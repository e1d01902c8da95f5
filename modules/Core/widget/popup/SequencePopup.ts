import type { Content } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type Button from '../Button';
import type { FilterValues } from '../list/FilterList';
import SequenceSelection from '../selection/SequenceSelection';
import Popup from './Popup';
import Slot from './Slot';
import type Step from './Step';
import template from './template/SequencePopup.html?raw';

/**
 * Asks for a choice made step by step:
 *
 *     m_meters!: SequencePopup<MeterType>;
 *     const meterType = await this.m_meters.show('Ajouter un compteur', [new Step(list, display)], this);
 *
 * A popup that is closed leaves its promise open: whoever awaits it goes on with a choice alone.
 */
export default class SequencePopup<R = unknown> extends AbstractWidget {
  override templateString = template;
  override widgets = { Popup, SequenceSelection };
  m_popup!: Popup<'control-button-click'>;
  m_sequenceSelection!: SequenceSelection;
  m_controlButton!: Button;
  #choice: Slot<unknown> | undefined;
  #extra: readonly never[] = [];
  #control: (() => void) | undefined;

  protected override init(): void {
    this.m_controlButton = this.m_popup.addActionButtonRight({ signal: 'control-button-click' });
    this.connect(this.m_popup, 'popup-shown', () => this.m_sequenceSelection.m_strip.scrollToStart());
    this.connect(this.m_popup, 'control-button-click', () => this.#control?.());
    this.connect(this.m_sequenceSelection, 'step-changed', (filters, step) =>
      this.#offerControl(filters, step),
    );
    this.connect(this.m_sequenceSelection, 'last-step', (result) => {
      this.hide();
      this.#choice?.resolve(result);
    });
  }

  /** Resolves with the result of the last step. The extra values reach the functions of the steps. */
  show(title: string, steps: readonly Step[], owner?: unknown, ...extra: unknown[]): Promise<R> {
    this.#extra = extra as never[];
    this.#choice = new Slot();
    this.m_popup.title = title;
    this.m_popup.disableActionBar(!steps.some(({ controlFunction }) => controlFunction));
    this.m_sequenceSelection.start(title, steps, owner, ...extra);
    this.m_popup.show();
    return this.#choice.promise as Promise<R>;
  }

  hide(): void {
    this.m_popup.hide();
  }

  setWidth(width: string): this {
    this.m_popup.width = width;
    return this;
  }

  setPictogramSmall(small: boolean): this {
    this.m_sequenceSelection.setPictogramSmall(small);
    return this;
  }

  addSearchBoxFilter(name: string, size?: string, directive?: string): void {
    this.m_sequenceSelection.addSearchBoxFilter(name, size, directive);
  }

  removeSearchBoxFilter(): void {
    this.m_sequenceSelection.removeSearchBoxFilter();
  }

  addStandardFilter(name: string, label: Content, color?: string | null, excluded?: readonly string[]): void {
    this.m_sequenceSelection.addStandardFilter(name, label, color, excluded);
  }

  /** Each step may offer a button beside its candidates. */
  #offerControl(filters: FilterValues, step: Step): void {
    const previous = this.m_sequenceSelection.getResult(step) as never;
    const control = step.controlFunction?.call(step.thisObject, filters, previous, ...this.#extra);
    const { label, callback } = control ?? {};
    this.#control = callback && (() => callback.call(step.thisObject, this));
    this.m_controlButton.label = label ?? '';
    // A step without a button keeps its room, so that nothing moves from one step to the next.
    this.m_controlButton.domNode.style.visibility = label ? '' : 'hidden';
  }
}
