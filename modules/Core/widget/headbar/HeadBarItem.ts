import type { IconName } from 'assets/icons/names';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import { meaningOf } from '../drawings';
import template from './template/HeadBarItem.html?raw';

interface HeadBarItemEvents {
  click: [];
}

/** A label with an icon on either side, to touch. */
export default class HeadBarItem extends AbstractWidget<HeadBarItemEvents> {
  override templateString = template;
  i_leftContainer!: HTMLElement;
  i_middleContainer!: HTMLElement;
  i_rightContainer!: HTMLElement;
  #description = '';

  protected override init(): void {
    this.connect(this.domNode, 'click', 'click');
  }

  get label(): Content {
    return this.i_middleContainer.textContent;
  }

  set label(label: Content) {
    this.setLabel(label);
  }

  setLabel(label?: Content): void {
    setContent(this.i_middleContainer, label);
    this.#nameItself();
  }

  /** What the item does, for those who can't see its icon. */
  set description(text: string) {
    this.#description = text;
    this.#nameItself();
  }

  get leftIcon(): IconName | '' {
    return iconIn(this.i_leftContainer);
  }

  set leftIcon(icon: IconName | '') {
    this.setLeftIcon(icon);
  }

  setLeftIcon(icon?: IconName | ''): void {
    this.i_leftContainer.dataset['icon'] = icon ?? '';
    this.#nameItself();
  }

  get rightIcon(): IconName | '' {
    return iconIn(this.i_rightContainer);
  }

  set rightIcon(icon: IconName | '') {
    this.setRightIcon(icon);
  }

  setRightIcon(icon?: IconName | ''): void {
    this.i_rightContainer.dataset['icon'] = icon ?? '';
    this.#nameItself();
  }

  /** An item without a label is named by what its icon means, unless it is told better. */
  #nameItself(): void {
    const icon = this.leftIcon || this.rightIcon;
    const meaning = this.label ? '' : meaningOf(icon);
    this.domNode.ariaLabel = this.#description || meaning || null;
  }
}

function iconIn(container: HTMLElement): IconName | '' {
  return (container.dataset['icon'] ?? '') as IconName | '';
}
