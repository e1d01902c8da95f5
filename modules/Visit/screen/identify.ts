import HeadBar from 'core/widget/HeadBar';
import { markup } from 'platform/toolkit/markup';
import type { Identification } from './identification';

/** Appends the three names to the centre of a head bar; gives their nodes, each after the separator before it. */
export default function identify(bar: HeadBar, { visit, housing, tenant }: Identification): HTMLElement[] {
  const { CENTER } = HeadBar.DIRECTION;
  const nodes = [bar.addLabel(markup`<b>${visit}</b>`, CENTER)];
  for (const name of tenant ? [housing, tenant] : [housing]) {
    nodes.push(bar.addLabelSeparator('|', CENTER), bar.addLabel(markup`<b>${name}</b>`, CENTER));
  }
  return nodes;
}
