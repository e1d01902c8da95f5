import type Choice from 'core/filter/Choice';
import type Linker from 'observer/Linker';
import LinkerAware from 'observer/LinkerAware';
import ObservableList from 'observer/ObservableList';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/ChoiceList.css?inline';
import item from './template/Choice.html?raw';
import template from './template/ChoiceList.html?raw';

interface ChoiceListEvents<V> {
  /** A choice was touched or set: the value selected now, or the list of them. */
  changed: [selected: V | readonly V[] | undefined];
}

interface ChoiceItem {
  i_element: HTMLElement;
  i_label: HTMLButtonElement;
}

/** Choices side by side, of which one or several can be selected. */
export default class ChoiceList<V = unknown> extends AbstractWidget<ChoiceListEvents<V>> {
  override templateString = template;
  override css = css;
  readonly #linkers = LinkerAware.of(this);
  #linker: Linker<Choice<V>, ChoiceItem> | undefined;
  #choices!: ObservableList<Choice<V>>;
  #selected: Choice<V>[] = [];
  #multipleChoices = false;

  protected override init(): void {
    this.setChoices();
  }

  setMultipleChoices(multiple: boolean): this {
    this.#multipleChoices = multiple;
    return this;
  }

  /** Shows another list of choices, an empty one when none is given; the selection stays. */
  setChoices(choices = this.addUninitializer(new ObservableList<Choice<V>>())): this {
    if (this.#linker) this.#linkers.removeLinker(this.#linker);
    this.#choices = choices;
    this.#linker = this.#linkers.addLinker<Choice<V>, ChoiceItem>(choices, this.domNode, draw, item, {
      onSelected: (choice) => this.onSelected(choice),
    });
    return this;
  }

  clear(): void {
    this.setChoices();
    this.#selected = [];
  }

  addChoice(...choices: Choice<V>[]): this {
    for (const choice of choices) {
      this.#choices.push(choice);
      if (choice.selected) this.onSelected(choice);
    }
    return this;
  }

  /** What a touch does: selects a choice or, among several, takes it back. */
  onSelected(choice: Choice<V>): this {
    if (!choice.enabled) return this;
    const before = this.#selected;
    const chosen = before.includes(choice);
    if (!this.#multipleChoices) this.#selected = [choice];
    else this.#selected = chosen ? before.filter((each) => each !== choice) : [...before, choice];
    for (const each of new Set([...before, choice])) {
      const selected = this.#selected.includes(each);
      if (each.selected !== selected) each.setSelected(selected);
    }
    this.emit('changed', this.selected());
    return this;
  }

  setSelected(choice: Choice<V>): this {
    return this.onSelected(choice);
  }

  /** The selected value, nothing without one; with multiple choices, the values in the order of their selection. */
  selected(): V | readonly V[] | undefined {
    const values = this.#selected.map(({ value }) => value);
    return this.#multipleChoices ? values : values[0];
  }
}

function draw<V>(choice: Choice<V>, { i_element, i_label }: ChoiceItem): void {
  const selected = choice.enabled && choice.selected;
  i_label.textContent = choice.label;
  i_label.disabled = !choice.enabled;
  i_label.setAttribute('aria-pressed', String(selected));
  i_element.classList.toggle('selected', selected);
  i_element.classList.toggle('disabled', !choice.enabled);
}
