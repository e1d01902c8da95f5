/*
 * Builds a small tree of widgets and checks what the template, the escaping of text and the
 * ownership of connections promise. One `Card.create` makes all three classes, since the template
 * of Card declares a Frame with a Label inside. The last test counts open handles before and
 * after, so each connection it makes has to end by `remove` or with `destroy`.
 */
import { expect, test, vi } from 'vitest';
import { openHandles } from './Handle';
import { markup, setContent, type Content } from './markup';
import Widget from './Widget';

class Label extends Widget<{ touched: [by: string] }> {
  override templateString = '<p class="label"></p>';
  size = 1;
  set text(text: Content) {
    setContent(this.domNode, text);
  }
}

/**
 * `found` keeps the text present when `postCreate` runs, which shows that declared content has
 * already moved into `containerNode`.
 */
class Frame extends Widget {
  override templateString = '<section><div data-ov-attach="containerNode"></div></section>';
  found = '';
  protected override postCreate() {
    this.found = this.containerNode.textContent;
  }
}

class Card extends Widget<{ opened: [name: string] }> {
  override templateString = `
    <article>
      <div data-ov-type="Frame" data-ov-attach="m_frame" class="wide" aria-label="Cadre">
        <i data-ov-type="Label" data-ov-attach="m_label" data-ov-settings='{ "text": "a < b", "size": 3 }'></i>
      </div>
    </article>`;
  override widgets = { Frame, Label };
  m_frame!: Frame;
  m_label!: Label;
}

test('widgets declared in a template stand ready, the innermost first', () => {
  const card = Card.create();
  expect(card.m_frame.found.trim()).toBe('a < b');
  expect(card.m_frame.domNode.outerHTML).toContain('<section class="wide" aria-label="Cadre">');
  // The setting 3 replaces the field's 1 because settings are applied after construction. Both
  // widgets are children of the card, whose template declares them, although the label's node
  // stands inside the frame.
  expect([card.m_label.size, card.getChildren()]).toEqual([3, [card.m_frame, card.m_label]]);
  expect(() => card.apply({ lable: 1 })).toThrow('Card has no attribute "lable"');
  // @ts-expect-error the compiler refuses it as well
  expect(() => Label.create({ txet: '' })).toThrow('txet');
});

test('text never becomes markup, not even inside markup', () => {
  const label = Label.create({ text: '<img src=x>' });
  expect(label.domNode.childElementCount).toBe(0);
  // In the list, the nested markup stays a tag, null writes nothing and 2 becomes text.
  label.text = markup`n° <b>${'<i>"1"</i>'}</b>${[markup`<br>`, null, 2]}`;
  expect(label.domNode.innerHTML).toBe('n° <b>&lt;i&gt;"1"&lt;/i&gt;</b><br>2');
});

test('a connection hands over what it was given, and ends with its owner', () => {
  const before = openHandles();
  const card = Card.create();
  const heard = vi.fn();
  card.on('opened', heard).remove();
  card.own(card.on('opened', heard));
  const order = vi.fn();
  card.connect(card.m_label, 'touched', order, 1, 'x');
  card.connect(card.m_label, 'touched', 'opened', 'again');
  card.connect(card.m_label.domNode, 'click', order, true);
  const twice = card.connect(card.m_label, ['touched', 'touched'], order);
  // @ts-expect-error a misspelt event name does not compile
  card.connect(card.m_label, 'tuoched', order).remove();
  // Both handles go before the event, so `order` hears it through the first connection alone.
  twice.forEach((handle) => handle.remove());
  card.m_label.emit('touched', 'finger');
  expect(order).toHaveBeenCalledExactlyOnceWith(1, 'x', 'finger', card.m_label);
  expect(heard).toHaveBeenCalledExactlyOnceWith('again');
  const { m_label: label, m_frame: frame } = card;
  card.destroy();
  // Work that was on its way brings more.
  card.connect(label, 'touched', order);
  // A destroyed card still adopts, but ends the newcomer at once.
  expect(card.place(Label.create()).destroyed).toBe(true);
  label.emit('touched', 'finger');
  label.domNode.click();
  expect(order).toHaveBeenCalledTimes(1);
  expect([label.destroyed, frame.destroyed, openHandles() - before]).toEqual([true, true, 0]);
});
