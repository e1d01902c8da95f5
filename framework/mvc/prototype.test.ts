import { expect, test } from 'vitest';
import AbstractWidget from './AbstractWidget';

class Label extends AbstractWidget {
  override templateString = '<b></b>';
}

class Rows extends AbstractWidget {
  override templateString = '<ul></ul>';
  override widgets = { Label };
}

interface Row {
  main: HTMLElement;
  label: Label;
  price: HTMLElement;
}

const ROW = `
  <li data-ov-node="main">
    <i data-ov-type="Label" data-ov-node="label"></i><span data-ov-node="price"></span>
  </li>`;

test('an item that stands on the page is read as the one that was made', () => {
  const rows = Rows.create();
  const { node, attachPoint: made } = rows.clonePrototype<Row>(ROW);
  rows.domNode.append(node);
  const { attachPoint: read } = rows.getPrototype<Row>(node);
  expect(read.label).toBeInstanceOf(Label);
  expect([read.main, read.label, read.price]).toEqual([node, made.label, made.price]);
});
