/*
 * Checks the list through the nodes and classes of its rows. `open` makes a list that is destroyed
 * when the test ends, and gathers the sorts and modified rows it emits in `told`, in order of
 * arrival. The tests cover redrawing after an update, repairs that lack a line or a quantity, and
 * the events of the buttons and tabs.
 */
import { expect, onTestFinished, test } from 'vitest';
import { sampleWorks } from 'visit/work/widget/sampleWorks';
import type AbstractWorkItem from './AbstractWorkItem';
import WorkDetailList from './WorkDetailList';

function open() {
  const list = WorkDetailList.create();
  onTestFinished(() => list.destroy());
  const told: unknown[] = [];
  list.on('workDetailList-sort', (sort) => told.push(sort));
  list.on('workDetailList-modify', (row) => told.push(row));
  return { list, told, ...sampleWorks() };
}

/** The classes say which parts of the row are shown. */
const stateOf = ({ domNode }: AbstractWorkItem<object>) =>
  ['tenant', 'work', 'withdrawal', 'with-comments'].filter((name) => domNode.classList.contains(name));

const amountsOf = (row: AbstractWorkItem<object>) =>
  [row.i_totalAmount, row.i_tenantPart, row.i_tenantAmount].map((node) => node.textContent);

test('both rows show the repair and the order, and follow them', () => {
  const { list, lines, work } = open();
  const repair = work('T', { quantity: 3, tenantPart: 60, priceScheduleLine: lines.reports });
  const order = work('W', { quantity: 3, comments: 'Vite', priceScheduleLine: lines.reports });
  const { portrait, landscape } = list.addWorks({
    priceScheduleIF: lines.reports.get('priceSchedule'),
    location: { room: 'Cuisine', buildingTrade: 'Peinture' },
    tenantVisitWork: repair,
    workVisitWork: order,
  });
  expect([portrait.visitWorks, portrait.i_above.textContent, portrait.i_place.textContent]).toEqual([
    [repair, order],
    'Cuisine / ',
    'Peinture',
  ]);
  // Reads both rows afresh at every call, so the same function serves before and after the update.
  const seen = () =>
    [portrait, landscape].map((row) => [
      row.i_label.textContent,
      ...amountsOf(row),
      row.i_workSchedule.textContent,
      ...stateOf(row),
    ]);
  // The price is 12.00 € per m²: 3 m² cost 36.00 €, of which 60% is 21.60 €.
  const before = ['36.00 €', '(60%)', '21.60 €', 'DEMANDE TRAVAUX', 'tenant', 'work', 'with-comments'];
  expect(seen()).toEqual(Array(2).fill(['Peinture murs (3 m²)', ...before]));
  // The rows redraw on `refresh`. The order goes first and the repair after it, so the label ends
  // with the repair's 5 m².
  order.fromArray({ priceScheduleLine: lines.roux, withdrawalOrder: 1, comments: '' }).refresh();
  repair.set('quantity', 5).refresh();
  // 5 m² cost 60.00 €, of which 60% is 36.00 €. The order now has another schedule, whose own
  // label is shown.
  const after = ['60.00 €', '(60%)', '36.00 €', 'Peintures Roux', 'tenant', 'work', 'withdrawal'];
  expect(seen()).toEqual(Array(2).fill(['Peinture murs (5 m²)', ...after]));
});

test('a repair without a price line shows its comments alone, and one without quantity costs nothing', () => {
  const { list, lines, work } = open();
  const unpriced = list.addWorks({ tenantVisitWork: work('T', { comments: 'À chiffrer' }) }).portrait;
  const empty = list.addWorks({ tenantVisitWork: work('T', { priceScheduleLine: lines.reports }) }).portrait;
  // The class `tenant` comes with the amounts, and those are not drawn without a price line.
  expect([stateOf(unpriced), unpriced.i_code.textContent]).toEqual([['with-comments'], '']);
  expect([stateOf(empty), amountsOf(empty)]).toEqual([['tenant'], ['0.00 €', '(0%)', '0.00 €']]);
  list.clear();
  expect(list.domNode.querySelector('li')).toBeNull();
});

test('touches are told with their row, unless it is locked; so is a change of sort', () => {
  const { list, told, work } = open();
  const { portrait, landscape } = list.addWorks({ workVisitWork: work('W') });
  portrait.i_modify.click();
  landscape.i_modify.click();
  landscape.setReadOnly(true);
  // A disabled button ignores `click()`, so this third touch adds nothing to `told`.
  landscape.i_modify.click();
  // "date" has no tab and is not told; the two others reach the list's event by way of the
  // header's tabs.
  for (const sort of ['work', 'date', 'repair']) list.sortSelected = sort;
  expect(told).toEqual([portrait, landscape, 'work', 'repair']);
});
