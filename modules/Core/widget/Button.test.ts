/*
 * Checks buttons in a real document: the event a touch announces, what silences it, read-only
 * mode, the pressed look and the accessible name. Card supplies a button declared in a template;
 * the other tests create theirs in code.
 */
import { expect, test, vi } from 'vitest';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Button from './Button';

class Card extends AbstractWidget {
  override templateString = `
    <div>
      <div data-ov-type="Button" data-ov-attach="m_export" class="left"
           data-ov-settings='{ "color": "green", "signal": "export" }'>Exporter</div>
    </div>`;
  override widgets = { Button };
  m_export!: Button<'export'>;
}

test('a button declared in a template announces its own signal, unless it is disabled', () => {
  const { m_export: button } = Card.create();
  const [exported, clicked] = [vi.fn(), vi.fn()];
  button.on('export', exported);
  // The type of m_export knows only the 'export' event, so listening for the default one needs a
  // cast.
  (button as unknown as Button).on('clickButton', clicked);
  button.domNode.click();
  expect(exported).toHaveBeenCalledExactlyOnceWith(button);
  // 'left' comes from the template, 'green' from its settings and 'gradient' from the defaults of
  // the button.
  expect([...button.domNode.classList]).toEqual(expect.arrayContaining(['left', 'green', 'gradient']));
  expect(button.label).toBe('Exporter');
  button.enabled = false;
  // click() does nothing on a disabled button, hence an event dispatched by hand.
  button.domNode.dispatchEvent(new MouseEvent('click'));
  button.enabled = true;
  // Enabled again first, so that the empty style alone has to stop the next touch.
  button.clickingStyle = '';
  button.domNode.click();
  expect(exported).toHaveBeenCalledTimes(1);
  expect(clicked).not.toHaveBeenCalled();
});

test('read-only mode hides a button and shows it again', () => {
  const button = Button.create({ label: '<b>0</b>', icon: Button.ICON.PLUS });
  // A plain string is shown as written; parsed as markup, it would read just 0.
  expect(button.domNode.textContent.trim()).toBe('<b>0</b>');
  button.setReadOnly(true);
  expect(button.visible).toBe(false);
  button.setReadOnly(false);
  expect(button.visible).toBe(true);
});

test.each([
  { end: 'a scroll', event: 'pointercancel' },
  { end: 'the click', event: 'click' },
  { end: 'a finger that leaves without one', event: 'pointerup' },
])('a button looks pressed from the moment the finger touches it to $end', async ({ event }) => {
  const button = Button.create({ label: 'Valider' });
  document.body.replaceChildren(button.domNode);
  const pressed = () => button.domNode.classList.contains('pressed');
  button.containerNode.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  expect(pressed()).toBe(true);
  // The end of the touch arrives at the body, not at the button, as when the finger has moved
  // away. Polling then accepts a look that goes a little after the event.
  document.body.dispatchEvent(new PointerEvent(event, { bubbles: true }));
  await expect.poll(pressed).toBe(false);
});

test('the icon of a search is a magnifier, and is called so', () => {
  const button = Button.create({ label: false, icon: Button.ICON.LOOK });
  expect([button.i_icon?.dataset['icon'], button.domNode.ariaLabel]).toEqual(['search', 'Rechercher']);
});
