/*
 * Records the forms that a synchronisation sends through `XMLHttpRequest` and compares them with
 * the fields expected for a server of a given version. Each test opens its own inspection into the
 * shared `tablet`, directly or through `requestsOfRun`, then spies on the prototype and starts
 * what it wants to observe. The forms go on to the test office, so the exchange runs its course
 * while it is recorded. The hook after each test takes the spies off and closes the inspection.
 */
import { afterEach, expect, test, vi } from 'vitest';
import findsServer from 'config/service/findsServer';
import Config from 'orvane/Config';
import { inspect, openInspection, PASSWORD, type Inspection } from 'synchro/testing/openInspection';

let tablet: Inspection;

// The spies sit on the prototype that all requests share: left in place, they would go on
// recording in the next test. Closing needs `tablet`, so a test has to open one.
afterEach(async () => {
  vi.restoreAllMocks();
  await tablet.close();
});

/** What servers out there read: they can't be changed. */
const ENVELOPE = {
  device: { os: 'browser', uuid: 'browser' },
  auth: { username: 'claire', password: PASSWORD },
};

/** The forms that are sent from now on. Each is read as it leaves: the next one is written over it. */
function watchForms(): URLSearchParams[] {
  const forms: URLSearchParams[] = [];
  // Fetched before the spy takes its place, or the mock would call itself without end. It is
  // unbound, hence `send.call(this, form)` and a `function` rather than an arrow, which would have
  // no request as `this`.
  const send = Reflect.get(XMLHttpRequest.prototype, 'send') as (form: unknown) => void;
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest, form) {
    forms.push(new URLSearchParams(new TextDecoder().decode(form as Uint8Array<ArrayBuffer>)));
    send.call(this, form);
  });
  return forms;
}

/** The requests of a run after which one room, its comment and its photo have been sent. */
async function requestsOfRun(version: 1 | 2 | 3): Promise<(readonly [action: string, fields: object])[]> {
  // Opening already synchronises once. The spies come after that and after the new rows, so that
  // only the second run is recorded.
  tablet = await openInspection(version);
  await inspect(tablet, 'cuisine');
  const opened = vi.spyOn(XMLHttpRequest.prototype, 'open');
  const forms = watchForms();
  await tablet.sync.start();
  // The address is known to `open` and the form to `send`: they are paired by position, which
  // holds as long as requests are sent in the order in which they were opened.
  return forms.map((form, index) => {
    const fields = Object.fromEntries(form);
    // Parses a field only when it holds an object. The `data` of the logoff is the plain word
    // `synchronisation` and stays a string, where `JSON.parse` would throw.
    const read = (name: string) =>
      fields[name]?.startsWith('{') ? { [name]: JSON.parse(fields[name]) } : {};
    // Leaves what follows the service's path: an address that ends in `/datasyncsvc/data/login`
    // becomes `login`.
    const action = String(opened.mock.calls[index]?.[1]).replace(/.*\/datasyncsvc\/data\//, '');
    return [action, { ...fields, ...read('data'), ...read('header') }];
  });
}

/**
 * Matches a journal line by the columns that are given, and lets the others be. `PID` is null
 * unless `columns` says otherwise, since those are spread last.
 */
const line = (columns: object) =>
  expect.objectContaining({ HORODATAGE: expect.any(String), PID: null, ...columns }) as object;
/**
 * The values follow the order of the columns in the statement: estate 1 and room type 4 come from
 * `inspect`, then the reference, and last the `ID` 2 that the tablet gave the new row.
 */
const ROOM = line({
  JOURNALSYNCID: 1,
  NOMTABLE: 'QN_VISIT_ROOMS',
  NATURE: 'INSERT',
  REQUETE: 'INSERT INTO QN_VISIT_ROOMS (ID_VISIT_ESTATE, ID_ROOM, REFERENCE, ID) VALUES(?, ?, ?, ?)',
  VALEURS: '[1,4,"cuisine",2]',
  REFERENCE: 'cuisine',
});
const COMMENT = line({ NOMTABLE: 'QN_VISIT_COMMENTS' });
/**
 * `observe` gives a photo no `REFERENCE`, unlike a comment, so the journal has null there.
 */
const PHOTO = line({ NOMTABLE: 'QNR_FICHIERS', REFERENCE: null });

test('speaks to the letter what servers of the third version read', async () => {
  const requests = await requestsOfRun(3);
  const mobileid = tablet.session.getMobileId();
  const request = (synchronization: object, fields: object = {}) => ({
    header: { synchronization, ...ENVELOPE },
    mobileid,
    idapplication: 'IF',
    ...fields,
  });
  // `n` counts windows from 0 within a step. The photo has a window of its own here, although 1000
  // lines would fit into one, so both steps go through 0 and 1.
  const step = (action: string, n: number) => ({ action, pid: 1, n, windowSize: 1000 });
  const journal = (...items: object[]) => ({
    data: { tablename: 'JOURNALSYNC', items },
    tableName: 'JOURNALSYNC',
  });
  // The header keeps this last state of the upload after the export: the list of tables, the
  // signatures and the logoff all carry it.
  const last = step('execute-journal-sync', 1);
  // Only the first seven requests are compared in order. What follows is looked up by content,
  // wherever it stands, apart from the logoff, which must be the last.
  expect(requests.slice(0, 7)).toEqual([
    ['login', request({}, { user: 'claire', pass: PASSWORD })],
    ['set-journal-sync', request({ action: 'create-import-process' })],
    ['set-journal-sync', request(step('set-journal-sync', 0), journal(ROOM, COMMENT))],
    ['set-journal-sync', request(step('set-journal-sync', 1), journal(PHOTO))],
    ['set-journal-sync', request(step('execute-journal-sync', 0))],
    ['set-journal-sync', request(last)],
    ['get-liste-tables', request(last)],
  ]);
  const signatures = [{ KEYVAL: '1', HASHVAL: expect.stringMatching(/^[\da-f]{32}$/) as string }];
  expect(requests).toContainEqual([
    'set-table-hash',
    request(last, { data: { tablename: 'QNM_KEYS_HASH', items: signatures }, tableName: 'QN_KEYS' }),
  ]);
  expect(requests.at(-1)).toEqual([
    'logoff',
    request(last, { data: 'synchronisation', dureesynchro: expect.stringMatching(/^\d+$/) as string }),
  ]);
});

test('speaks to the letter what servers of the first version read', async () => {
  const requests = await requestsOfRun(1);
  // No `header` and no `idapplication` here: `toEqual` would report either as a surplus field.
  const chunk = (...items: object[]) => ({
    data: { tablename: 'JOURNALSYNC', items },
    tableName: 'JOURNALSYNC',
    mobileid: tablet.session.getMobileId(),
  });
  const header = { synchronization: { version: 1 }, ...ENVELOPE };
  // The three lines travel in one request, the only one of the two with a header, and a request
  // with an empty list follows it.
  expect(requests.filter(([action]) => action === 'set-journal-sync')).toEqual([
    ['set-journal-sync', { ...chunk(ROOM, COMMENT, PHOTO), header }],
    ['set-journal-sync', chunk()],
  ]);
  // The table's name differs from the third version: here `tableName` is that of the signatures,
  // there it is `QN_KEYS`.
  expect(requests).toContainEqual([
    'set-table-hash',
    expect.objectContaining({ tableName: 'QNM_KEYS_HASH', idapplication: 'IF' }),
  ]);
});

test('asks the office for one thing after another', async () => {
  tablet = await openInspection();
  const send = Reflect.get(XMLHttpRequest.prototype, 'send') as (form: unknown) => void;
  const [underWay, together] = [new Set<XMLHttpRequest>(), vi.fn<(requests: number) => void>()];
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest, form) {
    // `add` returns the set, so the size counts this request too: 1 when it is alone, 2 when an
    // earlier one has yet to load.
    together(underWay.add(this).size);
    this.addEventListener('load', () => underWay.delete(this));
    send.call(this, form);
  });
  await tablet.sync.start();
  // The set of all sizes must be exactly 1. A run that sent nothing would give an empty set and
  // fail as well.
  expect(new Set(together.mock.calls.flat())).toEqual(new Set([1]));
});

test('names nobody in the header by which it looks for a server', async () => {
  tablet = await openInspection();
  const forms = watchForms();
  expect(await findsServer(tablet.session, new Config({ framework: { version: '2' } }))).toBe(true);
  // Without a form or a header the empty string makes `JSON.parse` throw, so the test can't pass
  // for want of a request.
  const header = forms.at(-1)?.get('header') ?? '';
  // `toEqual` on the whole header is what proves the absence of `auth`: one more key would fail.
  expect(JSON.parse(header)).toEqual({ framework: { version: '2' }, device: ENVELOPE.device });
});
