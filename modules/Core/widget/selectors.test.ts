/*
 * Tests the two selectors in a real browser, the quantity setter through page locators and typed
 * keys, the yes/no selector by direct clicks on its nodes.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import QuantitySetter from './QuantitySetter';
import YesNoSelector from './YesNoSelector';

function quantity(value: number | string) {
  const setter = QuantitySetter.create();
  setter.value = value;
  // Replacing the whole body leaves a single setter on the page, so the role and label locators
  // match one element.
  document.body.replaceChildren(setter.domNode);
  return { setter, box: page.getByRole('textbox'), plus: page.getByLabelText('Ajouter') };
}

test('a quantity is counted and typed, never below 0', async () => {
  const { setter, box, plus } = quantity('3');
  await Promise.resolve();
  const told = vi.fn();
  setter.on('quantitySetter-valueChanged', told);
  await plus.click();
  await userEvent.fill(box, '-1,');
  await page.getByLabelText('Retirer').click();
  await page.getByLabelText('Retirer').click();
  await userEvent.fill(box, '5');
  await plus.click();
  // The text '3' counts on as a number to 4, '-1,' is read as 1, and the second touch on "Retirer"
  // at 0 tells nothing.
  expect(told.mock.calls.flat()).toEqual([4, 1, 0, 5, 6]);
  setter.destroy();
});

test('what is typed after another touch takes the place of the quantity', async () => {
  const { setter, box } = quantity(2);
  await box.click();
  await box.click();
  await userEvent.keyboard('5');
  expect(setter.value).toBe(5);
  setter.destroy();
});

test('an owner may bound the quantity while it is typed', async () => {
  const { setter, box } = quantity(7);
  setter.on('quantitySetter-valueChanged', (value) => (setter.value = Math.min(value, 999)));
  await userEvent.clear(box);
  // The emptied box must stay empty rather than be refilled with a number, or the digits typed
  // next would join it.
  await expect.element(box).toHaveValue('');
  await userEvent.type(box, '1250');
  await expect.element(box).toHaveValue('999');
  setter.destroy();
});

test('a read-only quantity stays as it is', async () => {
  const { setter, box, plus } = quantity(2);
  setter.setReadOnly(true);
  await expect.element(plus).toBeDisabled();
  await expect.element(box).toHaveAttribute('readonly');
  setter.setReadOnly(false);
  await plus.click();
  expect(setter.value).toBe(3);
  setter.destroy();
});

test('an answer is given by touch, and told each time', () => {
  const selector = YesNoSelector.create();
  const told: string[] = [];
  for (const event of ['yes-selected', 'no-selected'] as const) selector.on(event, () => told.push(event));
  expect(selector.domNode.className).toBe('ov-yes-no-selector');
  selector.value = true;
  // A value that is no boolean is ignored, and the answer stays true.
  selector.value = 'non' as never;
  expect(selector.value).toBe(true);
  selector.i_no.click();
  selector.i_no.click();
  selector.disable = true;
  selector.i_yes.click();
  // Neither assignment is told, only the two touches on "no", the second although the answer was
  // already false. The touch after disabling changes nothing.
  expect([told, selector.value]).toEqual([['no-selected', 'no-selected'], false]);
});
