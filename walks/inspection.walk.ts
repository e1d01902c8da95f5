import { test } from 'vitest';
import { useDay } from './day.ts';
import { findVisit, popup, tap } from './gestures.ts';
import { look, lookOnce, turn } from './look.ts';

const day = useDay();

test('the home screen shows the day in every shape', async () => {
  const page = await day.newDevice();
  await look(page, 'home');
  await tap(/^Connecté/);
  await popup('Déconnexion').waitFor();
  await look(page, 'home, signing out');
  await page.keyboard.press('Escape');
  const [next] = day.rows('SELECT LABEL FROM QN_VISITS WHERE ID > ? ORDER BY ID LIMIT 1', day.idOf('5003'));
  await tap("Accéder à l'état des lieux", await findVisit(String(next?.['LABEL'])));
  await popup('Transfert').waitFor();
  await look(page, 'home, transfer');
  await page.reload();
  await turn(page, 'phone upright');
  await tap('Calendrier');
  await lookOnce(page, 'home, days of a phone');
});
