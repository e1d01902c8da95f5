/*
 * Runs the screen in a real browser on small made-up tables and reads the outcome off the page.
 * The first test checks sorting, formatting and the choice of the home's own orders; the second
 * makes the table unreadable, then leaves by the button to see the stored room forgotten.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { clearCaches } from 'orvane/base/caches';
import { getRuntime } from 'orvane/runtime';
import { openScreens } from 'app/testing/openScreen';
import { MOVE_IN, MOVE_OUT, ROOM } from 'visit/testing/smallAgency';

const [ALCOVE, SECOND_HALL] = [4, 5];

const order = (ID: number, ID_ROOM: number | null, ISSUE_DATE: string | null, more = {}) => ({
  ID,
  ID_ROOM,
  ISSUE_DATE,
  NUMBER: String(ID),
  YEAR: '2014',
  ID_VISIT_ESTATE: MOVE_OUT,
  ID_ARTICLE: 1,
  ...more,
});

const rows = () =>
  [...document.querySelectorAll('tbody tr')].map((row) => [...row.children].map((cell) => cell.textContent));

test('the orders stand place by place in the order of the rooms, the latest first', async () => {
  const screens = await openScreens({
    QN_ROOMS: [
      { ID: ALCOVE, LABEL: 'alcôve', ORDER: ROOM.kitchen },
      { ID: SECOND_HALL, LABEL: 'Entrée', ORDER: 9 },
    ],
    QN_VISIT_HISTORIZED_WORKS: [
      order(1, ROOM.kitchen, null),
      order(2, ROOM.kitchen, '2014-05-02'),
      order(3, ROOM.kitchen, '2015-01-10'),
      order(4, ROOM.kitchen, '2014-05-02'),
      order(5, ALCOVE, '2010-01-01'),
      order(6, ROOM.hall, '2011-01-01'),
      order(7, SECOND_HALL, '2012-01-01'),
      order(8, null, '2014-03-07', { ID_ARTICLE: 99, START_DATE: '2014-03-01', END_DATE: '0000-00-00' }),
      order(9, null, '2014-03-07', { ID_VISIT_ESTATE: MOVE_IN }),
    ],
  });
  await screens.open('HistorizedWorks', { idVisit: MOVE_OUT });
  // Order 8 has no room, so it stands under the home itself; its article 99 finds no label and
  // leaves an empty cell, and an end date of zeros reads NC.
  await expect.poll(() => rows()[0]).toEqual(['LOGEMENT', '2014', '8', '', '07/03/2014', '01/03/2014', 'NC']);
  // Order 9 belongs to the other visit's home and is left out. The alcove shares the kitchen's
  // rank, yet its order 5 is not mixed with the kitchen's, which run 3 (2015), 2 and 4 (same day,
  // by ID), then 1, which has no date.
  expect(rows().map(([, , number]) => Number(number))).toEqual([8, 7, 6, 5, 3, 2, 4, 1]);
  expect(document.querySelector('.boxes h2')?.textContent).toBe('Travail n°2014 - 8');

  await screens.add({ QN_ARTICLES: [{ ID: 1, LABEL: 'Porte <neuve>' }] });
  // Without this the second screen could still be served from what was read before the article
  // existed.
  clearCaches();
  await screens.open('HistorizedWorks', { idVisit: MOVE_IN });
  await expect.poll(() => rows().map(([, , , label]) => label)).toEqual(['Porte <neuve>']);
});

test('a history that cannot be read is not shown as an empty one, and the way back forgets the room', async () => {
  const screens = await openScreens();
  await screens.hide('QN_VISIT_HISTORIZED_WORKS');
  sessionStorage.setItem('idVisitRoom', '1');
  await screens.open('HistorizedWorks', { idVisit: MOVE_OUT });
  await expect.element(page.getByText('Les données n’ont pas pu être lues.')).toBeVisible();
  await expect.element(page.getByText('Aucun travail')).not.toBeVisible();
  // Mocked, so the way back is recorded without another screen being opened.
  const redirect = vi.spyOn(getRuntime().routeManager, 'redirect').mockImplementation(() => {});
  onTestFinished(() => redirect.mockRestore());
  await page.getByRole('button', { name: 'Retour' }).click();
  await expect
    .poll(() => redirect.mock.lastCall?.[0])
    .toMatchObject({ route: 'MeetingDetail', params: { idVisit: MOVE_OUT } });
  expect(sessionStorage.getItem('idVisitRoom')).toBeNull();
});
