/*
 * Runs the database in a real browser, with its files in the storage of the page. Each test starts
 * with a new database that holds one empty table, and `afterEach` drops whatever `database` then
 * refers to. A test that closes the database must therefore put an open one back. Beyond plain
 * queries, the tests cover the order of transactions, bulk inserts, digests, a second page, a full
 * device and damaged files.
 */
import { md5 } from 'hash-wasm';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import Database from './Database';
import { signedText } from './sign';
import { openStorage } from './storage';
import { openPage } from './testing/openPage';

let database: Database;
beforeEach(async () => {
  database = await Database.open('test');
  // The UNIQUE column gives the tests an easy way to have a row refused.
  await database.run('CREATE TABLE A (ID INTEGER PRIMARY KEY AUTOINCREMENT, V TEXT UNIQUE)');
});
afterEach(() => database.drop());

const add = 'INSERT INTO A (V) VALUES (?)';
const values = async () => (await database.run('SELECT V FROM A ORDER BY ID')).rows.map((row) => row['V']);

test('values come back as they were', async () => {
  // Each could be altered on the way: a leading byte order mark, a zero character, an empty text
  // next to null, whole numbers beyond 32 bits, a long text.
  const written = ['é’🏠"', '\ufeffa\0b', '', null, 12, -1.5, 1e21, 1_722_000_000_000, 'x'.repeat(1_000_000)];
  const { rows } = await database.run(`VALUES ${written.map(() => '(?)').join(', ')}`, written);
  expect(rows.map((row) => row['column1'])).toEqual(written);
  // The column turns numbers into text. Passed on as a floating-point number, this one would come
  // back with '.0' at its end.
  await database.run(add, [1_722_000_000_000]);
  expect(await values()).toEqual(['1722000000000']);
});

test('a query follows the changes of its table', async () => {
  const read = async () => (await database.run('SELECT * FROM A')).rows;
  await database.run(add, ['a']);
  expect(await read()).toEqual([{ ID: 1, V: 'a' }]);
  // The text of the query stays the same while the table changes, so nothing remembered about its
  // columns may outlive the change.
  await database.run('ALTER TABLE A ADD W DEFAULT 2');
  expect(await read()).toEqual([{ ID: 1, V: 'a', W: 2 }]);
  await database.run('DROP TABLE A');
  await database.run('CREATE TABLE A (V TEXT, X TEXT)');
  await database.run(add, ['b']);
  expect(await read()).toEqual([{ V: 'b', X: null }]);
});

test('a transaction stands whole or not at all, and others wait for its end', async () => {
  // The four are started without waiting for one another, and have to take effect in this order.
  const failed = database.transaction(async (transaction) => {
    await transaction.run(add, ['lost']);
    throw new Error('given up');
  });
  const kept = database.transaction(async (transaction) => {
    const { insertId } = await transaction.run(add, ['one']);
    // A refused statement does not undo its transaction as long as the error is caught: 'one'
    // stays.
    await expect(transaction.run(add, ['one'])).rejects.toThrow('UNIQUE');
    return insertId;
  });
  // 'one' is there by now, so the refusal fails the whole transaction.
  const doomed = database.transaction(async (transaction) => transaction.write(add, ['one']));
  const later = database.run(add, ['two']);
  await expect(failed).rejects.toThrow('given up');
  // The row that was given up has also given back its number, so the first one kept gets 1.
  expect(await kept).toBe(1);
  await expect(doomed).rejects.toThrow('UNIQUE');
  expect(await later).toMatchObject({ insertId: 2, rowsAffected: 1 });
  expect(await values()).toEqual(['one', 'two']);
});

test('a read sees what was written before it, and can ask for nothing once its turn is over', async () => {
  // Asked for all at once: the read counts 'before' but not 'after', hence 1.
  const [, { rows }] = await Promise.all([
    database.run(add, ['before']),
    database.read((reading) => reading.run('SELECT COUNT(*) AS COUNT FROM A')),
    database.run(add, ['after']),
  ]);
  expect(rows).toEqual([{ COUNT: 1 }]);
  const late = database.read(async (reading) => {
    await reading.run('SELECT 1');
    // After waiting for the first answer, the turn of the read is over. What a read needs has to
    // be asked for before it waits.
    await reading.run('SELECT 2');
  });
  await expect(late).rejects.toThrow('The transaction has ended');
});

test('a bulk insert leaves out the rows that the table refuses', async () => {
  // Two values a row make four rows. Row 1 has a text for its integer key and row 2 repeats 'a';
  // `index` counts rows, not values.
  const refused = await database.transaction((transaction) =>
    transaction.insertMany('INSERT INTO A VALUES (?, ?)', 2, [1, 'a', 'no number', 'b', 2, 'a', 3, 'c']),
  );
  expect(refused.map(({ index }) => index)).toEqual([1, 2]);
  expect(await values()).toEqual(['a', 'c']);
});

test('a refused row among many takes none of its neighbours along', async () => {
  // Rows 70 and 160 repeat the text of row 0 and are refused. The characters take two, three and
  // four bytes, so lengths in characters and in bytes differ.
  const rows = Array.from({ length: 170 }, (_, row) => [row + 1, `é€😀${[70, 160].includes(row) ? 0 : row}`]);
  const refused = await database.transaction((transaction) =>
    transaction.insertMany('INSERT INTO A VALUES (?, ?)', 2, rows.flat()),
  );
  expect(refused.map(({ index }) => index)).toEqual([70, 160]);
  expect(await values()).toEqual(rows.filter((_, row) => row !== 70 && row !== 160).map(([, text]) => text));
});

test('a bulk insert keeps each value what it is', async () => {
  // A column without a type converts nothing, so '12' must stay a text and 0 a number.
  await database.run('CREATE TABLE B (V)');
  for (const given of [[''], [null, 0, -1.5, 2 ** 40, '', '12', 'é'.repeat(500), '\ufeff€']]) {
    await database.transaction((transaction) => transaction.insertMany('INSERT INTO B VALUES (?)', 1, given));
    // Reads the rows and empties the table for the next round in one go.
    const { rows } = await database.run('DELETE FROM B RETURNING V');
    expect(rows.map((row) => row['V'])).toEqual(given);
  }
});

test('a digest is that of the text of the values, however they are written', async () => {
  // Many are hard to round: 1.005 is stored as slightly less than it reads, -0.001 comes down to
  // zero, and 21,474,836.48 has 2 ** 31 hundredths.
  const numbers = [
    0,
    7,
    10,
    0.05,
    0.5,
    1.005,
    2.675,
    8.345,
    42.35,
    99.999,
    -3,
    -0.001,
    1e-7,
    21_474_836.48,
    2 ** 31,
    1e21,
  ];
  const texts = ['', 'é€😀', '\ufeffa', '12.5', 'x'.repeat(5000), 'é'.repeat(6_000_000)];
  // Texts of more than 5000 characters are tried once, without decimals; the others with each of
  // the four settings.
  const cases = [null, ...numbers, ...texts].flatMap((value) =>
    [undefined, 1, 2, 8]
      .slice(0, String(value).length > 5000 ? 1 : 4)
      .map((decimals) => ({ value, decimals })),
  );
  for (const { value, decimals } of cases) {
    // The first column is the key and the other three are digested, each with its own entry in the
    // list of decimals.
    const { keys, digests } = await database.read((transaction) =>
      transaction.sign("SELECT 'clé', ?1, 'a', ?1", [decimals, undefined, decimals], [value]),
    );
    const text = signedText(value, decimals);
    // The texts are joined with nothing in between. The message is cut short to keep a failure on
    // a long text readable.
    expect([keys, digests], text.slice(0, 30)).toEqual([['clé'], await md5(`${text}a${text}`)]);
  }
});

test('a second page says that the first one is open, and gets the database once that has ended', async () => {
  const open = () => openPage(new URL('./testing/holdDatabase.ts', import.meta.url), 'test');
  const second = await open();
  await expect.poll(second.title).toContain('déjà ouverte dans une autre fenêtre');
  second.close();
  await database.close();
  const third = await open();
  await expect.poll(third.title).toBe('open');
  // The third page still holds the database when `open` is called below, which has to wait for it
  // to close.
  setTimeout(() => third.close(), 200);
  database = await Database.open('test');
});

test('a full device refuses a write whole, and takes the next one once there is room', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const limit = (quotaSize?: number) =>
    cdp().send('Storage.overrideQuotaForOrigin', { origin: location.origin, quotaSize });
  await database.run(add, ['before']);
  const { usage = 0 } = await navigator.storage.estimate();
  // The quota covers all that the page's origin stores, so it is set from the present usage: about
  // 1 MB is left for a text of 3 MB.
  await limit(usage + 1_000_000);
  const photo = 'x'.repeat(3_000_000);
  await expect(database.run(add, [photo])).rejects.toMatchObject({ code: 'FULL' });
  // Without a size, the limit is lifted.
  await limit();
  await database.run(add, ['after']);
  expect(await values()).toEqual(['before', 'after']);
});

test('damaged files are not taken for an empty database', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Closed first, so that its files can be written to from here.
  await database.close();
  const root = await navigator.storage.getDirectory();
  const folder = await (await root.getDirectoryHandle('databases')).getDirectoryHandle('test');
  const files = await folder.getDirectoryHandle('.opaque');
  for await (const file of files.values()) {
    // Without `keepExistingData` the file would start out empty, and so be missing its content
    // rather than damaged.
    const writer = await (file as FileSystemFileHandle).createWritable({ keepExistingData: true });
    const { size } = await (file as FileSystemFileHandle).getFile();
    if (size > 4096) await writer.write({ type: 'write', position: 4096, data: 'x'.repeat(200) });
    await writer.close();
  }
  await expect(Database.open('test')).rejects.toMatchObject({ code: 'DAMAGED' });
  // The damaged folder has to go before a database of that name can be opened for `afterEach` to
  // drop.
  await (await root.getDirectoryHandle('databases')).removeEntry('test', { recursive: true });
  database = await Database.open('test');
});

test('a browser that keeps no files says so', async () => {
  vi.stubGlobal('navigator', { storage: {} });
  await expect(openStorage('test')).rejects.toMatchObject({ code: 'NO_STORAGE' });
  // Put back before `afterEach` drops the database.
  vi.unstubAllGlobals();
});
