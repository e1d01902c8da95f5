import type { Choice } from 'core/form/InputTypes';
import List from '../../List';
import AbstractInput, { type InputEvents } from './AbstractInput';
import ListInputItem from './ListInputItem';
import template from './template/ListInput.html?raw';

interface ListInputEvents extends InputEvents {
  valueChanged: [];
}

/** A list in sight, of which one entry is touched. The value is that of the entry, unchanged. */
export default class ListInput extends AbstractInput<ListInputEvents> {
  override templateString = template;
  override widgets = { List };
  m_list!: List<ListInputItem>;
  /** A first entry, with the value 0. Give it before `options`. */
  defaultLabel = '';
  #chosen: ListInputItem | undefined;

  protected override init(): void {
    this.i_field = this.m_list.domNode;
    super.init();
    this.connect(this.m_list, 'onClickItem', (item) => this.#choose(item));
  }

  get value(): unknown {
    return this.#chosen?.value ?? null;
  }

  /** Counts as a touch; a value that no entry has changes nothing. */
  set value(value: unknown) {
    const item = value === null ? undefined : this.m_list.getChildren().find((each) => each.value === value);
    if (item) this.m_list.selectItem(item);
  }

  /** Adds entries to those that are there; `clear` removes them. */
  set options(choices: readonly Choice[]) {
    const first = this.defaultLabel ? [{ label: this.defaultLabel, value: 0 }] : [];
    for (const { label, value = null } of [...first, ...choices]) {
      this.m_list.addItem(ListInputItem.create({ label, value }));
    }
  }

  /** A length of the style sheets, such as "150px". */
  set height(height: string) {
    this.i_field.style.height = height;
  }

  override clear(): void {
    this.#chosen = undefined;
    this.m_list.reset();
    this.m_list.clear();
    super.clear();
  }

  #choose(item: ListInputItem): void {
    this.#chosen = item;
    item.animate();
    this.chosen();
    this.emit('valueChanged');
  }
}
