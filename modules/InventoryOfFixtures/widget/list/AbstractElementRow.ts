import buttonCss from 'core/widget/design/Button.css?inline';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Events } from 'platform/toolkit/Evented';
import wearCss from '../button/design/WearButton.css?inline';
import type WearButton from '../button/WearButton';
import css from './design/AbstractElementRow.css?inline';
import lineCss from './design/elementLine.css?inline';

/** The line of an element whose owner says all that it shows. A whole room is drawn by `VisitRoomContentList`. */
export default abstract class AbstractElementRow<E extends Events> extends AbstractWidget<E> {
  override css = [buttonCss, wearCss, lineCss, css];
  i_wearButton!: HTMLElement;
  i_stateLabel!: HTMLElement;
  #wearButton: WearButton | undefined;

  set stateLabel(label: string | null) {
    this.i_stateLabel.textContent = label;
  }

  get wearButton(): WearButton | undefined {
    return this.#wearButton;
  }

  /** Takes the place of the one before; nothing leaves that one there. */
  set wearButton(button: WearButton | undefined) {
    if (!button || button === this.#wearButton) return;
    this.#wearButton?.destroy();
    this.#wearButton = this.place(button, this.i_wearButton);
  }
}
