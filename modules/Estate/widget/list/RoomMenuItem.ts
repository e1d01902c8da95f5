import formatMeasure from 'core/tool/formatMeasure';
import { ignoreDoubleTap } from 'core/widget/pressed';
import AbstractWidget from 'read-only/AbstractWidget';
import css from './design/RoomMenuItem.css?inline';
import template from './template/RoomMenuItem.html?raw';

interface RoomMenuItemEvents {
  /** The tick was touched. It stays as it is until the screen sets `checked`. */
  'roomMenuItem-checked': [wasChecked: boolean];
  /** The tick was touched while it is locked. */
  'roomMenuItem-refused': [];
  'roomMenuItem-selected': [];
}

/** One room in the menu of a visit's rooms, with the tick that says it is finished. */
export default class RoomMenuItem extends AbstractWidget<RoomMenuItemEvents> {
  override templateString = template;
  override css = css;
  i_label!: HTMLElement;
  i_code!: HTMLElement;
  i_floorArea!: HTMLElement;
  i_checkArea!: HTMLElement;
  i_check!: HTMLButtonElement;

  protected override init(): void {
    this.connect(this.i_check, 'click', () => {
      if (this.getReadOnly()) return this.emit('roomMenuItem-refused');
      ignoreDoubleTap(this.i_check);
      this.emit('roomMenuItem-checked', this.checked);
    });
    // Not even a touch that the tick ignores selects the room.
    this.connect(this.i_checkArea, 'click', (event) => event.stopPropagation());
  }

  set label(label: string | null) {
    this.i_label.textContent = this.domNode.ariaLabel = label;
  }

  set code(code: string | null) {
    this.i_code.textContent = code ? `(${code})` : '';
  }

  set floorArea(area: number | null) {
    this.i_floorArea.textContent = formatMeasure(area, 'm²');
  }

  get checked(): boolean {
    return this.domNode.classList.contains('checked');
  }

  set checked(checked: boolean) {
    this.domNode.classList.toggle('checked', checked);
    this.i_check.ariaPressed = String(checked);
  }

  get selected(): boolean {
    return this.domNode.classList.contains('selected');
  }

  set selected(selected: boolean) {
    this.domNode.classList.toggle('selected', selected);
    if (selected) this.emit('roomMenuItem-selected');
  }

  protected override readOnly(state: unknown): void {
    this.i_check.ariaDisabled = String(Boolean(state));
    this.i_check.classList.toggle('disable', Boolean(state));
  }
}
