/*
 * Checks blocks, the docked information panel and the floating panel through their DOM: folding,
 * the order of title widgets, docking and placement. The tests read classes, inline styles and
 * child nodes, so they depend on the real layout as well as on the properties of the widgets.
 */
import { expect, test, vi } from 'vitest';
import Position from 'core/const/Position';
import InformationContentInterface from 'core/panel/information/InformationContentInterface';
import InformationPanel from 'core/panel/InformationPanel';
import Block from './Block';
import Button from './Button';
import FloatingPanel from './FloatingPanel';

test('a touch on its title bar folds a block that may be folded', () => {
  const block = Block.create({ initToggleShow: false });
  const folded = () => block.domNode.classList.contains('hide');
  block.initToggleShow = true;
  block.i_titleMain.click();
  // While toggle is unset the touch changes nothing: the block stays folded as created, although
  // initToggleShow was set since, and display has no value yet.
  expect([folded(), block.display]).toEqual([true, undefined]);
  block.toggle = true;
  block.i_titleMain.click();
  expect([folded(), block.display]).toEqual([false, true]);
  block.i_headBar.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  expect([folded(), block.display]).toEqual([true, false]);
});

test('a title takes one text, or widgets in the order asked for', () => {
  const block = Block.create({ title: 'Sols' });
  block.title = 'Murs';
  expect(block.i_titleMain.textContent).toBe('Murs');
  const [first, second, third] = ['1', '2', '3'].map((label) => Button.create({ label }));
  if (first && second && third) {
    // Starts the row with 2 alone; the assignment then adds 3 behind it, and index 0 puts 1 in
    // front, giving 123.
    block.setTitleRight(second, 'only');
    block.titleRight = third;
    block.setTitleRight(first, 0);
  }
  expect(block.i_titleRight.innerText.replace(/\s/g, '')).toBe('123');
  block.destroy();
  // The block owns the widgets in its title, so they are destroyed with it.
  expect(first?.destroyed).toBe(true);
});

class Facts extends InformationContentInterface {
  override templateString = '<p>58 m²</p>';
}

test('a panel docks where it is asked to for one time, with one content', () => {
  const panel = InformationPanel.create();
  const [housing, room] = [Facts.create(), Facts.create()];
  // Reads the second class of the node, so the position class must keep that place in the list.
  const place = () => [panel.domNode.classList[1], panel.domNode.style.width, panel.domNode.style.height];
  panel.show('Logement', housing, Position.TOP, '200px');
  expect(place()).toEqual(['ov-position-top', '100%', '200px']);
  panel.show('Pièce', room);
  // A call without position or size goes back to the left and 33%, not to the top and 200px of the
  // call before.
  expect(place()).toEqual(['ov-position-left', '33%', '100%']);
  expect([...panel.i_content.children]).toEqual([room.domNode]);

  const error = vi.spyOn(console, 'error').mockReturnValue();
  // A widget that is not information content is refused with one logged error, and the former
  // title and content stay.
  expect(panel.show('Bouton', Button.create() as never)).toBeUndefined();
  expect([panel.i_title.textContent, panel.visible, error.mock.calls.length]).toEqual(['Pièce', true, 1]);
  error.mockRestore();
  panel.i_close.click();
  // Closing takes the content out without destroying it, so its owner can show it again.
  expect([panel.visible, panel.i_content.childElementCount, room.destroyed]).toEqual([false, 0, false]);
});

test('words beside a node stand on the first side with room for them', () => {
  const panel = FloatingPanel.create();
  const node = document.createElement('b');
  // The node touches the top, so a panel 30px high has no room above; to the right it starts at
  // 200 + 50 = 250px.
  node.style.cssText = 'position: fixed; left: 200px; top: 0; width: 50px; height: 20px';
  // Margins, borders and padding are zeroed so that the expected position follows from the sizes
  // alone.
  panel.domNode.style.cssText = 'inset: auto; margin: 0; border: 0; padding: 0; width: 100px; height: 30px';
  document.body.replaceChildren(node, panel.domNode);
  panel.show(node, 'Ici', ['above', 'right']);
  expect([panel.domNode.style.left, panel.domNode.style.top]).toEqual(['250px', '0px']);
  panel.hide();
  panel.destroy();
});
