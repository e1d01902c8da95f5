import type { IconName } from 'assets/icons/names';

/** The drawing that stands for each icon value of the buttons and the head bar. */
const drawings: Readonly<Record<string, IconName>> = {
  iconCheck: 'check',
  iconCross: 'close',
  iconLook: 'eye',
  iconPlus: 'plus',
  iconMinus: 'minus',
  iconTrash: 'trash',
  iconModify: 'pencil',
  iconRightArrow: 'chevron-right',
  iconDownArrow: 'chevron-down',
  'orvane-icon-homeWhite': 'home',
  iconWrench: 'wrench',
  iconBubble: 'comment',
  iconSort: 'sort',
  iconNotebook: 'notebook',
  iconHistory: 'history',
  iconWrap: 'chevron-up',
  iconUnwrap: 'chevron-down',
  iconPhoto: 'camera',
  iconCopy: 'copy',
  iconMenu: 'menu',
};

/** Shows an icon value on a node of the class `ov-icon`; an unknown value shows nothing. */
export function draw(node: HTMLElement, icon: string | undefined): void {
  const drawing = icon && Object.hasOwn(drawings, icon) ? drawings[icon] : undefined;
  if (drawing) node.dataset['icon'] = drawing;
  else delete node.dataset['icon'];
}
