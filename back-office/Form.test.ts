/*
 * Sends bodies of 200 megabytes to a running office to see that strangers can't fill its memory,
 * then gives small bodies straight to `Form.read` to check how fields are cut, decoded and read
 * again. All tests share one office and one folder, in which long fields wait.
 */
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { type IncomingMessage, request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { afterAll, beforeAll, expect, test } from 'vitest';
import Form from './Form.ts';
import { type BackOffice, startBackOffice } from './server.ts';
import { smallAgency } from './testing/agency.ts';

const MEGABYTE = 1024 * 1024;
const BODY_MEGABYTES = 200;

let folder: string;
let office: BackOffice;

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'back-office-'));
  // The first version is the one that looks at a journal before it knows who sends it.
  office = await startBackOffice({ agency: smallAgency, folder, version: 1 });
  // A small request comes first, so that what the first one costs once is already in the peak.
  await post('header={}', '', 0);
});

afterAll(async () => {
  await office.close();
  rmSync(folder, { recursive: true });
});

/** Sends the same megabyte again and again, so that the sender needs next to no memory itself. */
async function post(start: string, filling: string, megabytes: number): Promise<number | undefined> {
  const outgoing = request(`${office.url}/datasyncsvc/data/set-journal-sync`, { method: 'POST' });
  Readable.from([start, ...Array<Buffer>(megabytes).fill(Buffer.alloc(MEGABYTE, filling))]).pipe(outgoing);
  const [answer] = (await once(outgoing, 'response')) as [IncomingMessage];
  return answer.resume().statusCode;
}

function peakMegabytes(): number {
  // The peak never falls, so a difference shows only growth beyond all earlier cases.
  return process.resourceUsage().maxRSS / 1024;
}

// A long `data` is kept, and refused with 401 for want of an account; a long field of another
// name, or more than 32 fields, gives 413.
test.each([
  ['blanks', 'data=', '+', 401],
  ['a journal of empty records', 'data=[', '{},', 401],
  ['a header of empty records', 'header=[', '{},', 413],
  ['a name without end', '', '+', 413],
  ['empty fields', '', '&', 413],
])('a stranger’s body of %s takes next to no memory', async (_, start, filling, status) => {
  const before = peakMegabytes();
  const answer = await post(start, filling, BODY_MEGABYTES);
  expect(peakMegabytes() - before).toBeLessThan(BODY_MEGABYTES / 2);
  expect(answer).toBe(status);
});

test('reads the same fields wherever the network cuts them', async () => {
  const body = Buffer.from('user=cl%C3%A9+d%27or&pid=&data=a%26b=c&mobileid=7');
  for (let cut = 0; cut <= body.length; cut++) {
    const form = await Form.read(Readable.from([body.subarray(0, cut), body.subarray(cut)]), folder);
    const values = ['user', 'pid', 'data', 'mobileid', 'header'].map((name) => form?.get(name));
    expect(values).toEqual(["clé d'or", '', 'a&b=c', '7', undefined]);
  }
});

// The first four break off or hold a digit that is not hexadecimal; the last two are whole escapes
// whose bytes are not UTF-8.
test.each(['%', 'a%4', '%G1', '%1G', '%E9', '%ED%A0%BD'])('refuses to guess what %j means', async (value) => {
  const form = await Form.read(Readable.from([Buffer.from(`data=${value}`)]), folder);
  expect(() => form?.get('data')).toThrow(URIError);
});

// With 100,000, each filling has 200,000 bytes and goes to the file, while the last part stays in
// memory: `get` must join both.
test.each([0, 100_000])(
  'reads a field as often as it is asked for, and decodes it once (+%d)',
  async (length) => {
    const filling = 'é'.repeat(length);
    // `%2541` means `%41`; decoded twice it would become `A`.
    const parts = ['mobileid=7&data=%2541', filling, filling, '%2b%f0%9f%94%91&pid=3'];
    const form = await Form.read(Readable.from(parts.map((part) => Buffer.from(part))), folder);
    const text = `%41${filling}${filling}+🔑`;
    expect([form?.get('data') === text, form?.get('data') === text, form?.get('pid')]).toEqual([
      true,
      true,
      '3',
    ]);
    form?.close();
  },
);
