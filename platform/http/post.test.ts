/*
 * Posts to a server that is started anew for each test, and checks the code that each fault ends
 * in and the scheme that a request goes out with.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { commands } from 'vitest/browser';
import post from './post';
import readJson from './readJson';

let office: string;

beforeEach(async () => {
  office = await commands.startOffice({ tables: [] });
});

afterEach(() => commands.stopOffice(office));

// Only silence is meant to outlast its patience; the others get ten seconds so that the timer
// doesn't answer first. An empty form adds no sending time to the 200 ms.
test.each([
  ['silence', 'SILENT', 200],
  ['drop', 'UNREACHABLE', 10_000],
  ['error-page', 'REFUSED', 10_000],
  ['garbage', 'UNREADABLE', 10_000],
] as const)('tells in French why there is no answer (%s)', async (fault, code, patience) => {
  await commands.troubleOffice(office, { action: 'login', fault });
  const answer = post(`${location.origin}${office}/datasyncsvc/data/login`, {}, { patience }).then(readJson);
  await expect(answer).rejects.toMatchObject({ code, message: expect.stringMatching(/serveur/) as string });
});

test('speaks to the page’s own server as the page did, and to no other', async () => {
  const address = `${location.host}${office}/datasyncsvc/data/login`;
  const answer = await readJson(await post(`https://${address}`, { header: '{}', name: 'é&=+ %' }));
  expect(answer).toMatchObject({ result: false });
  // The port counts as part of the host: this one isn't the page's, so `https` stays.
  await expect(post('https://localhost:1/', {})).rejects.toMatchObject({ code: 'UNREACHABLE' });
  await expect(post('https://<host>/', {})).rejects.toMatchObject({ code: 'UNREACHABLE' });
});
