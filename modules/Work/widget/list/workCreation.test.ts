/*
 * Drives the panel for creating a work and the list of work cards on a real browser page, partly
 * through their buttons and fields and partly through their accessors. The panel's tests get it
 * from `openPanel`, opened with an article in it, and compare the events it emitted, in order,
 * with what was expected. The list's test reads which cards are unfolded after each step.
 */
import 'assets/style/application.css';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import type Widget from 'platform/toolkit/Widget';
import WorkCreationDetailItem from './WorkCreationDetailItem';
import WorkCreationList from './WorkCreationList';
import WorkCreationPanel, { type WorkSubmission } from './WorkCreationPanel';

/**
 * Has the widget destroyed when the test ends: the tests look up buttons and labels on the whole
 * page, where a leftover would match as well.
 */
function show<W extends Widget>(widget: W): W {
  document.body.append(widget.domNode);
  onTestFinished(() => widget.destroy());
  return widget;
}

const PAINT = { idArticle: 3, code: 'MUR01', label: 'Peinture' };

/**
 * The listeners share one array, so that a test checks the order of the events along with their
 * number.
 */
function openPanel() {
  const panel = show(WorkCreationPanel.create());
  const told: unknown[] = [];
  panel.on('workCreationPanel-submit', (submission) => told.push(submission));
  panel.on('workCreationPanel-workTypeClick', () => told.push('type'));
  panel.on('workCreationPanel-clickNo', () => told.push('closed'));
  panel.open();
  panel.apply(PAINT);
  return { panel, told };
}

/**
 * What saving sends when the article alone is known; a case below names just the fields that
 * differ.
 */
const NOTHING: WorkSubmission = {
  id: null,
  idArticle: 3,
  labelArticle: 'Peinture',
  labelPriceScheduleLine: null,
  tenantPart: null,
  quantity: 1,
  idPriceScheduleLine: null,
};
const LINES = [
  { value: 7, label: 'Bordereau EDL' },
  { value: 9, label: 'Roux' },
];

// Without a third element, nothing may be submitted: saving then tells 'closed' alone.
test.each<[string, (panel: WorkCreationPanel) => unknown, Partial<WorkSubmission>?]>([
  ['neither a share nor a line', () => {}],
  ['an empty share', (panel) => (panel.m_tenant.answer = true), { tenantPart: 0 }],
  ['a share that is none', (panel) => panel.apply({ tenantPart: 'moitié' })],
  [
    'a share of an unfolded question',
    (panel) => panel.apply({ tenantPart: 60, idWork: 5 }),
    { tenantPart: 60, id: 5 },
  ],
  [
    'a question answered "Non" again',
    (panel) => {
      // Going back to "Non" drops the 60, which leaves nothing worth submitting.
      panel.tenantPart = 60;
      panel.m_tenant.answer = false;
    },
  ],
  ['no quantity', (panel) => panel.apply({ tenantPart: 60, quantity: 0 })],
  [
    'half a quantity',
    (panel) => panel.apply({ tenantPart: 60, quantity: 2.5 }),
    { tenantPart: 60, quantity: 2 },
  ],
  ['no line to choose from', (panel) => (panel.m_priceSchedule.answer = true)],
  [
    'a line',
    (panel) => {
      // The submission takes its label from the chosen line: 9 gives 'Roux'.
      panel.priceScheduleLines = LINES;
      panel.preselectPriceScheduleLine(9);
    },
    { idPriceScheduleLine: 9, labelPriceScheduleLine: 'Roux' },
  ],
  ['no article', (panel) => panel.apply({ label: null, tenantPart: 60 })],
])('%s is submitted as it was meant, and the panel is empty afterwards', async (_, fill, submitted) => {
  const { panel, told } = openPanel();
  fill(panel);
  await page.getByRole('button', { name: 'Enregistrer' }).click();
  expect(told).toEqual([...(submitted ? [{ ...NOTHING, ...submitted }] : []), 'closed']);
  // Checked in the cases without a submission too: saving empties the panel either way.
  expect([panel.m_work.answer, panel.idArticle, panel.code, panel.tenantPart, panel.m_tenant.answer]).toEqual(
    [false, null, null, null, false],
  );
});

test('a measure gives the quantity, and a work that is being changed keeps its type', async () => {
  const { panel, told } = openPanel();
  const measures = page.getByLabelText('Métré :');
  panel.m_meter.answer = true;
  expect(measures.element().textContent).toBe('Veuillez sélectionner un métréPas de métrés pour cette pièce');
  panel.visitRoomMeters = [{ value: 31, label: 'Murs' }];
  await measures.selectOptions('Murs');
  expect(panel.quantity).toBe(31);
  // Going back to the prompt leaves the 31 in place; it does not reset the quantity.
  await measures.selectOptions('Veuillez sélectionner un métré');
  expect(panel.quantity).toBe(31);
  panel.i_workTypeOpen.click();
  // The first click has told 'type'; the one after this line must add nothing.
  panel.modify = true;
  panel.i_workTypeOpen.click();
  expect(told).toEqual(['type']);
});

test('one card at a time is unfolded, and its title bar folds it', async () => {
  const list = show(WorkCreationList.create());
  const cards = ['A', 'B', 'C'].map((code) => WorkCreationDetailItem.create({ code }));
  const unfolded = () => list.t_items.map((card) => card.visible);
  // Each card unfolds as it is added and folds the one before, so the last stands open.
  for (const card of cards) list.addWork(card);
  expect(unfolded()).toEqual([false, false, true]);
  await page.getByText('Travail A').click();
  expect(unfolded()).toEqual([true, false, false]);
  await page.getByText('Travail A').click();
  expect(unfolded()).toEqual([false, false, false]);
  const [first, second] = cards;
  // There are three cards; the condition is there for the types alone.
  if (first && second) {
    list.displayWork(second);
    list.deleteWork(first);
    // Deleting a card that is already gone changes nothing: B stays unfolded and C folded.
    list.deleteWork(first);
  }
  expect(unfolded()).toEqual([true, false]);
});
