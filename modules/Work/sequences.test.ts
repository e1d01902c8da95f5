/*
 * Plays random but repeatable sequences of steps by an inspector and an office, and after each
 * step reads what the tenant owes for repairs, and the discount on it, in four ways: from an open
 * summary widget, the database rows, the final statement and the printed report. The expected
 * amount due comes from the sequence's reckoner, which follows the same steps by the rules alone.
 */
import { expect, onTestFailed, onTestFinished, test, vi } from 'vitest';
import { statementOf } from 'statement/balance';
import ACCOUNT_LABEL from 'statement/const/ACCOUNT_LABEL';
import { elementsFrom } from 'visit/estate/elements';
import { MOVE_OUT } from 'visit/testing/smallAgency';
import { cents } from './testing/Reckoner';
import Sequence from './testing/Sequence';
import WorkSummary from './widget/summary/WorkSummary';

const [SEEDS, STEPS] = [[8, 9, 10, 11, 12, 13, 14, 15], 14];
/**
 * A work hangs on a room, a component or a building trade, so its room is whichever of the three
 * is found first. With no repairs left, total() gives 0 where sum() would give null.
 */
const REPAIRS = `SELECT total(TENANT_AMOUNT) FROM QN_VISIT_WORKS w
  LEFT JOIN QN_VISIT_ROOM_COMPONENTS c ON c.ID = w.ID_VISIT_ROOM_COMPONENT
  LEFT JOIN QN_VISIT_ROOM_BUILDING_TRADES t ON t.ID = w.ID_VISIT_ROOM_BUILDING_TRADE
  JOIN QN_VISIT_ROOMS r ON r.ID = coalesce(w.ID_VISIT_ROOM, c.ID_VISIT_ROOM, t.ID_VISIT_ROOM)
  WHERE w.TYPE = 'T' AND r.ID_VISIT_ESTATE = ${MOVE_OUT}`;

/** What the tenant owes for repairs, and the discount on it. */
type Sums = readonly [due: number, discount: number];

/** All that tells a visit's sums. The screen stays open for as long as its home is the graph's. */
async function openViews(sequence: Sequence) {
  const { services, rows } = sequence.device;
  const [statements, report] = await services.get([
    'statement/final-statement-service',
    'edition/all-print-adaptater',
  ]);
  const summary = WorkSummary.create({});
  onTestFinished(() => summary.destroy());
  let shown: unknown;
  return {
    async screen(): Promise<Sums> {
      const visit = await sequence.visit();
      // While the visit is the same object, the widget gets nothing anew and must have followed
      // the changes by itself. Once another object replaces it, the old elements have to go first,
      // or their amounts would count twice.
      if (visit !== shown) {
        const home = await sequence.home();
        shown = visit;
        summary.clear();
        summary.visitIF = home.get('visit.visitIF');
        for (const element of elementsFrom(home)) summary.addVisitChildElement(element);
      }
      return [cents(summary.tenantAmount), cents(summary.commercialDiscount)];
    },
    async stored(): Promise<Sums> {
      const [row] = await rows(
        `SELECT (${REPAIRS}) AS DUE, COMMERCIAL_DISCOUNT FROM QN_VISITS_IF WHERE ID = ${MOVE_OUT}`,
      );
      // The discount is compared as it is stored, so a row holding fractions of a cent fails
      // against the rounded readings.
      return [cents(Number(row?.['DUE'])), Number(row?.['COMMERCIAL_DISCOUNT'])];
    },
    async statement(): Promise<Sums> {
      const visit = await statements.generateFinalStatement(await sequence.visit());
      const lines = statementOf(visit, false).visitTenantStatements;
      // A missing line gives NaN rather than 0, so it can't pass for a sum of nothing.
      const amountOf = (label: string) =>
        Number(lines.find((line) => line.get('label') === label)?.get('tenantAmount'));
      return [cents(amountOf(ACCOUNT_LABEL.REPAIRS)), cents(0 - amountOf(ACCOUNT_LABEL.DISCOUNT))];
    },
    async report(): Promise<Sums> {
      report.setParams({ idVisit: MOVE_OUT }, { tenantWorks: true });
      const { tenantAmount, totalTenantPart_works: owed } = (await report.generate()).json.allAmount;
      // The report gives no discount of its own here: 200 for repairs with 180 owed makes 20.
      return [tenantAmount, cents(tenantAmount - owed)];
    },
  };
}

test.each(SEEDS)(
  'screen, rows, statement and report agree with what the rules give, in sequence %i',
  async (seed) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    onTestFinished(() => warn.mockRestore());
    const sequence = await Sequence.open(seed);
    const { reckoner, steps } = sequence;
    onTestFailed(() => console.log(`Sequence ${seed}:`, steps));
    const views = await openViews(sequence);

    while (steps.length < STEPS) {
      const { isByOffice } = await sequence.play();
      reckoner.bringUpToDate();
      // What an import has changed is brought up to date once the visit is opened; all else, in the turn that changes it.
      if (isByOffice) await sequence.home();
      // The rows are read before the screen, the statement and the report fetch the visit again.
      const [stored, screen] = [await views.stored(), await views.screen()];
      const [statement, report] = [await views.statement(), await views.report()];
      const [, discount] = stored;
      // Each of several changes in one step rounds it.
      expect(Math.abs(discount - reckoner.discount)).toBeLessThan(0.02);
      // Carrying on from the stored discount keeps differences of a cent from adding up over the
      // steps.
      reckoner.discount = discount;
      const due: Sums = [reckoner.due, discount];
      expect({ screen, stored, statement, report }).toEqual({
        screen: due,
        stored: due,
        statement: due,
        report: due,
      });
      // Drawing up the statement and the report must leave both screen and rows as they were.
      expect([await views.screen(), await views.stored()]).toEqual([due, due]);
      const { found, expected } = await sequence.countWrong();
      expect(found).toBe(expected);
    }
  },
);
