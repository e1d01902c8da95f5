import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Settings } from 'platform/toolkit/Widget';
import Button from './Button';
import css from './design/BottomButtonBar.css?inline';
import template from './template/BottomButtonBar.html?raw';

const POSITION = { LEFT: 'position-left', RIGHT: 'position-right', CENTER: undefined } as const;

/**
 * The dark strip at the bottom of a screen, with what finishes it.
 *
 *     this.m_bar.addButton({ label: 'Valider', color: Button.COLOR.GREEN }, BottomButtonBar.POSITION.RIGHT);
 */
export default class BottomButtonBar extends AbstractWidget {
  static readonly POSITION = POSITION;

  override templateString = template;
  override css = css;

  /** Of two buttons at the right, the first stands outermost, and comes last for the keyboard too. */
  addButton(
    options: Settings<Button> = {},
    position?: (typeof POSITION)[keyof typeof POSITION] | null,
  ): Button {
    const bar = this.containerNode;
    const next = position === POSITION.LEFT ? bar.firstChild : bar.querySelector(`.${POSITION.RIGHT}`);
    const button = this.place(Button.create(options), bar, next);
    button.domNode.classList.add('bottom-button');
    if (position) button.domNode.classList.add(position);
    return button;
  }
}
