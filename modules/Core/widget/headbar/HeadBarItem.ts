import type { IconName } from 'assets/icons/names';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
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

  protected override init(): void {
    this.connect(this.domNode, 'click', 'click');
  }

  set label(label: Content) {
    this.setLabel(label);
  }

  setLabel(label?: Content): void {
    setContent(this.i_middleContainer, label);
  }

  set leftIcon(icon: IconName | '') {
    this.setLeftIcon(icon);
  }

  setLeftIcon(icon?: IconName | ''): void {
    this.i_leftContainer.dataset['icon'] = icon ?? '';
  }

  set rightIcon(icon: IconName | '') {
    this.setRightIcon(icon);
  }

  setRightIcon(icon?: IconName | ''): void {
    this.i_rightContainer.dataset['icon'] = icon ?? '';
  }
}
