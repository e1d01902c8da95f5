/*
 * Turns each key row of a visit into a line with its quantities and, where wanted, its prices.
 * Whether the visit is an ingoing one is settled once for all lines; a visit without a record
 * counts as outgoing.
 */
import template from 'edition/EDL/preview/template/VisitKeyItem.html?raw';
import type Visit from 'visit/base/entity/Visit';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import { amount, draw } from './draw';

/** Draws a line for each kind of key of a visit. */
export default class VisitKeyListHelper {
  async process(visit: Visit, displayKeyPrices: boolean): Promise<HTMLElement[]> {
    const keys = visit.get('visitEstate.visitKeys') ?? [];
    const isOutgoing = !visit.get('visitIF')?.isIngoing;
    return Array.from(keys, (key) => keyLine(key, isOutgoing, displayKeyPrices));
  }
}

function keyLine(key: VisitKey, isOutgoing: boolean, isPriced: boolean): HTMLElement {
  const [given, returned] = [key.get('givenQuantity') || 0, key.get('returnedQuantity') || 0];
  // Prices need both the caller's flag and a stored total: a null total hides them, a total of 0
  // does not.
  const hasPrice = isPriced && key.get('totalPrice') !== null;
  const line = draw(template, {
    label: key.get('key.label'),
    givenQuantity: given,
    givenQuantityPlural: plural(given),
    outgoingVisitKeyInfo: isOutgoing,
    returnedQuantity: returned,
    returnedQuantityPlural: plural(returned),
    missingQuantity: key.missingQuantity,
    missingQuantityPlural: plural(key.missingQuantity),
    unitPriceNode: hasPrice,
    unitPrice: amount(key.get('key.price')),
    priceNode: hasPrice,
    price: amount(key.missingPrice),
  });
  // The line of an ingoing visit gets neither class.
  if (isOutgoing) line.classList.add(key.missingQuantity ? 'missing' : 'returned');
  return line;
}

function plural(quantity: number): string {
  // The fraction is cut off first, so 1.5 stays singular and 2 gets the 'S'.
  return Math.trunc(quantity) > 1 ? 'S' : '';
}
