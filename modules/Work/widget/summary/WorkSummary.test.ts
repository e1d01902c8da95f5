/*
 * Checks the total and the discount of the summary against sample works that are added, changed
 * and deleted.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import VisitIF from 'visit/invOfFix/entity/VisitIF';
import { sampleWorks } from 'visit/work/widget/sampleWorks';
import WorkSummary from './WorkSummary';

function open() {
  const { lines, visitRoom, works, work } = sampleWorks();
  const record = new VisitIF().set('commercialDiscount', 5);
  const summary = WorkSummary.create({ visitIF: record });
  onTestFinished(() => summary.destroy());
  // The room comes first, so the works pushed later are noticed through the 'insert' event of its
  // collection.
  summary.addVisitChildElement(visitRoom);
  const add = (type: 'T' | 'W', tenantPart: number) => {
    const added = work(type, { priceScheduleLine: lines.reports, quantity: 1, tenantPart });
    works.push(added);
    return added;
  };
  return { summary, record, add, total: () => summary.i_tenantAmount.textContent };
}

test('counts what is saved of the repairs, each once, until it is cleared', () => {
  const { summary, add, total } = open();
  // 12 € for the whole share and 6 € for half of it make 18 €; the 'W' work is not the tenant's.
  const [first, second] = [add('T', 100), add('T', 50), add('W', 100)];
  summary.addTenantVisitWork(first);
  expect(total()).toBe('18.00 €');
  // Changed but not refreshed, so it still counts for 12 €: with the 1.20 € of the second, the
  // total is 13.20 €.
  first.set('quantity', 10);
  second.set('tenantPart', 10).refresh();
  expect(total()).toBe('13.20 €');
  first._notifyDelete();
  expect(total()).toBe('1.20 €');
  summary.clear();
  second.refresh();
  add('T', 100);
  expect(total()).toBe('0 €');
});

test('offers the discount only off something, and withdraws one that exceeds the total', () => {
  const { summary, record, add } = open();
  const [asked, reset] = [vi.fn(), vi.fn()];
  summary.on('commercialDiscount-update', asked);
  summary.on('commercialDiscount-reset', reset);
  // The total is still 0 and the button disabled: this click tells nothing.
  summary.i_discount.click();
  const repair = add('T', 100);
  summary.i_discount.click();
  // 12 € cover the discount of 5, which stays.
  summary.refreshCommercialDiscount();
  expect([asked.mock.calls, reset.mock.calls]).toEqual([[[record]], []]);
  // 1.20 € no longer do, so the record's discount goes to 0.
  repair.set('tenantPart', 10).refresh();
  summary.refreshCommercialDiscount();
  expect([record.get('commercialDiscount'), reset.mock.calls.length]).toEqual([0, 1]);
});
