import { expect } from 'vitest';
import { page } from 'vitest/browser';
import type { DataRecord } from 'orvane/db/record';
import { CLAIRE, MOVE_OUT, type Tables } from 'visit/testing/smallAgency';
import { openScreens } from './openScreen';
import { withParameters } from './sections';
// Fetched before the first test, whose patience they would use up on a busy machine.
import 'app/controller/MeetingDetailController';
import 'app/view/MeetingDetailView';

/** How the move-out differs from that of the small agency. */
export interface Case {
  readonly status?: string;
  readonly record?: DataRecord;
  readonly parameters?: Readonly<Record<string, string>>;
  readonly tables?: Tables;
}

export const popup = (title: string) => page.getByRole('dialog', { name: title, exact: true });

export const seen = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible();

/** For tests: the sheet of the small agency's move-out. */
export async function openSheet({ status = 'E', record, parameters = {}, tables = {} }: Case = {}) {
  const visit = { ID: MOVE_OUT, TYPE: 'IF', ID_COWORKER: CLAIRE, VISIT_DATE: '2026-06-30', STATUS: status };
  const screens = await openScreens({
    ...tables,
    QN_VISITS: [{ ...visit, LABEL: '5002' }, ...(tables['QN_VISITS'] ?? [])],
    QN_VISITS_IF: [{ ID: MOVE_OUT, TYPE: 'O', ID_CONTRAT: 1, ...record }, ...(tables['QN_VISITS_IF'] ?? [])],
  });
  // This table has no key by which a row could take another's place.
  await screens.db.query('DELETE FROM QNM_APPLICATION_PARAMS');
  await screens.add(withParameters({ BORDEREAU_EDL: 'EDL', ...parameters }));
  await screens.open('MeetingDetail', { idVisit: MOVE_OUT });
  // The rooms' content comes after the sheet: a test that hides a table is not to race with it.
  const graph = await screens.services.get('visit/visit-info-service');
  await graph.getVisitContent(await graph.retrieveVisit(MOVE_OUT));
  const row = async (table: string, id = MOVE_OUT) =>
    (await screens.rows(`SELECT * FROM ${table} WHERE ID = ${id}`))[0];
  return {
    ...screens,
    graph,
    record: (id?: number) => row('QN_VISITS_IF', id),
    /** Waits until the card says so, and the row bears the letter. */
    async hasStatus(letter: string, text: string) {
      await expect.poll(() => document.querySelector('.HousingDetail .status')?.textContent).toBe(text);
      expect(await row('QN_VISITS')).toMatchObject({ STATUS: letter });
    },
  };
}
