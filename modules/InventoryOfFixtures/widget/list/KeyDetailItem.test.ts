/*
 * Checks on one card how a changed count reaches the price and its event, and what read-only mode
 * blocks.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import KeyDetailItem from './KeyDetailItem';

test('tells by how much the price has changed, and only for a quantity that may be edited', async () => {
  const item = KeyDetailItem.create({
    given: 1200,
    returned: 997,
    returnedKeyEditMode: true,
    unitPrice: 15.2,
  });
  onTestFinished(() => item.destroy());
  document.body.replaceChildren(item.domNode);
  const variations: string[] = [];
  item.on('keyDetailItem-priceChanged', (variation) => variations.push(variation.toFixed(2)));
  // The given count isn't editable, so it stays at 999, to which 1200 was cut.
  item.m_given.m_setter.value = 5;
  await page.getByRole('button', { name: 'Quantité rendue : une de moins' }).click();
  // From 2 missing keys at 30.40 to 3 at 45.60, hence one variation of 15.20.
  expect([item.given, item.i_price.textContent, variations]).toEqual([999, '45.60', ['15.20']]);
  item.readOnly = true;
  expect([item.m_delete.enabled, item.m_returned.m_setter.i_quantity.readOnly]).toEqual([false, true]);
});
