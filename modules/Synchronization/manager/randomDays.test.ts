import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { commands } from 'vitest/browser';
import Database from 'platform/database/Database';
import XhrSyncProvider from 'synchro/manager/provider/XhrSyncProvider';
import RunError, { ERROR } from 'synchro/manager/RunError';
import {
  COMMENTS,
  FILES,
  inspect,
  observe,
  openInspection,
  PASSWORD,
  ROOMS,
  type Inspection,
} from 'synchro/testing/openInspection';
import { openTablet, type Tablet } from 'synchro/testing/openTablet';

interface KeptTablet extends Tablet {
  /** What the page's storage holds for it while it is in use. */
  storage: Record<string, string>;
  /** The office may know its new rows by other numbers already: it has executed an upload, and the import is to come. */
  isInDoubt: boolean;
}

/** By comment: the room that it was written in, and its photo. */
type Findings = Map<string, { room: string; photo: string | null }>;

/** Gives a whole number below the one that it is given. */
type Chance = (below: number) => number;

const DAYS = 12;
/** Journal lines that travel together: a day fills several windows. */
const WINDOW = 3;
/** The office may not know them yet. */
const LATEST = 'ORDER BY ID DESC LIMIT 3';
/** More than a run asks for: some days nothing goes wrong. And about as many as it takes to send a day. */
const [REQUESTS, SENDING] = [32, 6];
const FAULTS = ['drop', 'lose-answer', 'garbage', 'error-page'] as const;

let inspection: Inspection;
let second: string;

const { CHUNK_SIZE } = XhrSyncProvider;

beforeEach(() => void Object.assign(XhrSyncProvider, { CHUNK_SIZE: WINDOW }));

afterEach(async () => {
  Object.assign(XhrSyncProvider, { CHUNK_SIZE });
  vi.restoreAllMocks();
  await (await Database.open(second)).drop();
  await inspection.close();
});

test.each([
  [3, true],
  [2, true],
  [1, true],
  [3, false],
  [2, false],
  [1, false],
] as const)(
  'two tablets that are cut off anywhere end with the same rows as the office (version %d, strict: %s)',
  async (version, strict) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    inspection = await openInspection(version, strict, WINDOW);
    const { office } = inspection;
    const tablets = [keep(inspection), await openSecond(office)];
    const chance = chanceOf(100 + 10 * version + Number(strict));
    const findings: Findings = new Map();
    for (let day = 0; day < DAYS; day++) {
      const tablet = tablets[chance(2)] as KeptTablet;
      await use(tablet, async () => {
        if (!tablet.sync.isErrorOnImportData()) await work(tablet, `pièce ${day}`, findings, chance);
        if (isStoring() && chance(2)) await tidyAway(office, tablet);
        const mend = await (chance(4) ? interrupt(office, chance) : openVisit(tablet, chance(SENDING)));
        const failure = await tablet.sync.start().then(
          () => undefined,
          (error: unknown) => error,
        );
        tablet.isInDoubt = failure ? tablet.isInDoubt || awaitsNumbers(failure) : false;
        await mend();
      });
    }
    // The first has yet to hear of what the second sends last.
    for (const tablet of [...tablets, ...tablets]) await use(tablet, () => tablet.sync.start());

    expect(await findingsIn(office)).toEqual(findings);
    for (const table of [ROOMS, COMMENTS, FILES]) {
      const ofClaire = table === ROOMS ? 'WHERE ID_VISIT_ESTATE = 1' : '';
      const select = `SELECT * FROM ${table} ${ofClaire} ORDER BY ID`;
      const expected = await commands.queryOffice(office, select);
      for (const { rows } of tablets) expect(await rows(select)).toEqual(expected);
    }
  },
);

/** Adds a room, and first changes what stands there from the days before. */
async function work(tablet: KeptTablet, name: string, findings: Findings, chance: Chance): Promise<void> {
  const { db, rows } = tablet;
  if (!tablet.isInDoubt) {
    const rooms = await rows(`SELECT ID, REFERENCE FROM ${ROOMS} ${LATEST}`);
    const { ID: room, REFERENCE: label } = rooms[chance(rooms.length)] ?? {};
    const comment = `vu avant ${name}`;
    await observe(tablet, Number(room), comment);
    findings.set(comment, { room: String(label), photo: `photo de ${comment}` });
    await db.updateData(ROOMS, { FINISHED: 1 }, { ID: room });
    const photos = await rows(`SELECT ID, DONNEES FROM ${FILES} ${LATEST}`);
    const photo = photos[chance(2 * photos.length)];
    if (photo) await db.deleteData(FILES, { ID: photo['ID'] });
    for (const finding of findings.values()) if (finding.photo === photo?.['DONNEES']) finding.photo = null;
  }
  await inspect(tablet, name);
  findings.set(`${name} "é"`, { room: name, photo: `photo de ${name}` });
}

/** Cuts the next run off anywhere, or while it sends. */
async function interrupt(office: string, chance: Chance): Promise<() => unknown> {
  const fault = FAULTS[chance(FAULTS.length)] ?? 'drop';
  const where = chance(2)
    ? { action: 'set-journal-sync', after: chance(SENDING) }
    : { after: chance(REQUESTS) };
  await commands.troubleOffice(office, { fault, ...where });
  return () => commands.troubleOffice(office, null);
}

/** As many requests later, while the next one is on its way. */
function openVisit({ sync }: Tablet, after: number): () => void {
  const send = Reflect.get(XMLHttpRequest.prototype, 'send') as (form: unknown) => void;
  let left = after;
  const sending = vi.spyOn(XMLHttpRequest.prototype, 'send');
  sending.mockImplementation(function (this: XMLHttpRequest, form) {
    send.call(this, form);
    if (left-- === 0) queueMicrotask(() => sync.giveWay());
  });
  return () => sending.mockRestore();
}

/** Whether a run that failed may have had an upload executed, whose new numbers only an import brings. */
function awaitsNumbers(failure: unknown): boolean {
  const { code } = failure as RunError;
  if (code === ERROR.EXPORT_JOURNAL)
    return /execute-journal-sync|synchro-finished/.test(localStorage.getItem('synchronization') ?? '');
  return code > ERROR.EXPORT_JOURNAL && code < ERROR.LOGOUT;
}

async function findingsIn(office: string): Promise<Findings> {
  const rows = await commands.queryOffice(
    office,
    `SELECT c.COMMENT, r.REFERENCE, f.DONNEES FROM ${COMMENTS} c JOIN ${ROOMS} r ON r.ID = c.ID_VISIT_ROOM
     LEFT JOIN ${FILES} f ON f.REFTABLE = '${COMMENTS}' AND f.REFID = c.ID`,
  );
  return new Map(
    rows.map(({ COMMENT: comment, REFERENCE: room, DONNEES: photo }) => [
      String(comment),
      { room: String(room), photo: photo as string | null },
    ]),
  );
}

async function openSecond(office: string): Promise<KeptTablet> {
  localStorage.clear();
  second = `test-${crypto.randomUUID()}`;
  const tablet = await openTablet(second);
  tablet.session.setHost(location.origin + office);
  await tablet.authentication.authenticate('claire', PASSWORD);
  await tablet.sync.start();
  return keep(tablet);
}

function keep(tablet: Tablet): KeptTablet {
  return { ...tablet, storage: readStorage(), isInDoubt: false };
}

function readStorage(): Record<string, string> {
  return Object.fromEntries(Object.entries<string>(localStorage));
}

/** Both live in one page, whose storage belongs to one of them at a time. */
async function use(tablet: KeptTablet, day: () => Promise<unknown>): Promise<void> {
  localStorage.clear();
  Object.assign(localStorage, tablet.storage);
  await day();
  tablet.storage = readStorage();
}

async function tidyAway(office: string, { session }: Tablet): Promise<void> {
  await commands.queryOffice(office, `DELETE FROM OFFICE_UPLOADS WHERE DEVICE = '${session.getMobileId()}'`);
}

/** Whether an upload was cut off of which nothing can have been executed. */
function isStoring(): boolean {
  return localStorage.getItem('synchronization')?.includes('"set-journal-sync"') ?? false;
}

/** The same numbers at every run of the test. */
function chanceOf(seed: number): Chance {
  let state = seed;
  return (below) => {
    state = (state * 48_271) % 2_147_483_647;
    return Math.floor((state / 2_147_483_647) * below);
  };
}
