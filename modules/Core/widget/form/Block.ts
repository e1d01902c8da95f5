import type { DisplayBar } from 'core/form/AbstractFormContainer';
import { setContent } from 'platform/toolkit/markup';
import YesNoSelector from '../YesNoSelector';
import AbstractFormContainer from './AbstractFormContainer';
import template from './template/Block.html?raw';

interface BlockEvents {
  /** The inspector unfolded the block, or folded it. */
  'display-change': [displayed: boolean];
}

/** Elements that stand together. */
export default class Block extends AbstractFormContainer<BlockEvents> {
  override templateString = template;
  i_bar!: HTMLElement;
  i_question!: HTMLElement;
  #selector: YesNoSelector | undefined;

  /** Gives the block a question: "Oui" unfolds it, "Non" folds it. */
  set displayBar({ label, initDisplay }: DisplayBar) {
    setContent(this.i_question, label);
    this.i_bar.classList.remove('ov-hidden');
    const selector = (this.#selector = this.place(YesNoSelector.create(), this.i_bar));
    selector.domNode.setAttribute('aria-label', label);
    this.connect(selector, 'yes-selected', () => this.#chosen(true));
    this.connect(selector, 'no-selected', () => this.#chosen(false));
    this.wrap = !initDisplay;
  }

  /** The question, once there is one. */
  getDisplayBar(): HTMLElement | null {
    return this.#selector ? this.i_bar : null;
  }

  get wrap(): boolean {
    return this.domNode.classList.contains('wrap');
  }

  /** True folds the block. */
  set wrap(wrap: boolean) {
    this.domNode.classList.toggle('wrap', wrap);
    if (this.#selector) this.#selector.value = !wrap;
  }

  get disable(): boolean {
    return this.i_bar.classList.contains('ov-disabled');
  }

  /** True keeps the answer to the question as it is. */
  set disable(disable: boolean) {
    this.i_bar.classList.toggle('ov-disabled', disable);
    if (this.#selector) this.#selector.disable = disable;
  }

  #chosen(displayed: boolean): void {
    this.wrap = !displayed;
    this.emit('display-change', displayed);
  }
}
