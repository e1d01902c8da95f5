/*
 * Checks the SQL store and its entities against a local database that is opened anew for each
 * test. Tests create entities through a store, save or delete them, then compare the rows, the
 * journal lines or the error code with what is expected. `data` and `keys` are shared by all tests
 * and replaced before each one, so numbers and reference counters start again at 1. The console is
 * muted, which also lets a test count its warnings.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import plainReason from 'orvane/tool/plainReason';
import AbstractSqlStore from './AbstractSqlStore';
import AbstractValidator from './AbstractValidator';
import { entity, number, text } from './entity';
import { replaceData } from './generation';
import { openLocalData, type LocalData } from './testing/openLocalData';
import { VISIT_KEYS } from './testing/tables';

class VisitKey extends entity({
  id: number,
  idKey: number,
  name: text,
  index: number,
  order: number,
  reference: text,
}) {}
class VisitKeyStore extends AbstractSqlStore<VisitKey> {
  override readonly _table = 'QN_VISIT_KEYS';
  /**
   * Only `name` departs from the naming rule; `idKey`, for instance, becomes `ID_KEY`. A mapped
   * column is also written on insert when its attribute was never assigned.
   */
  override readonly _map = { name: 'LABEL' };
}

class Note extends entity({ id: number, text }) {}
class NoteStore extends AbstractSqlStore<Note> {
  override readonly _table: string;
  constructor(table: string) {
    // Reads `data` at the moment of the call, so a `NoteStore` can only be made inside a test,
    // once `beforeEach` has opened the database.
    super(data.db, new Note());
    this._table = table;
  }
}

let data: LocalData;
let keys: VisitKeyStore;
beforeEach(async () => {
  for (const method of ['warn', 'error', 'log'] as const)
    vi.spyOn(console, method).mockImplementation(() => {});
  data = await openLocalData({ ...VISIT_KEYS, QN_NOTES: { ID: 'INTEGER', TEXT: 'TEXT' } });
  keys = new VisitKeyStore(data.db, new VisitKey());
  // Loads the counter that ends each reference. Saving adds one before use, so the first reference
  // of a new table ends in `|1`.
  await keys._deferred();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await data.drop();
});

const add = (values: Parameters<VisitKey['fromArray']>[0]) => keys.create().fromArray(values).save();

test('a new entity gets its number and its reference, and is updated from then on', async () => {
  const key = keys.create().set('name', 'Cave').set('index', 12.5).set('order', 2);
  await key.save();
  expect(key.get('id')).toBe(1);
  expect(key.get('reference')).toMatch(/^EDL\|M\|visitKeys\|\d{13}\|1$/);
  // This entity was never read from the database; its id alone makes the save an update. Only
  // `order` is written, from 2 to 3, and the row keeps its name and index.
  await keys.create().fromArray({ id: 1, order: 3 }).save();
  const read = await keys.get({ id: 1 });
  expect(read?.toArray()).toEqual({ ...key.toArray(), idKey: null, order: 3 });
  const [, update] = await data.journal();
  expect(update).toMatchObject({
    REQUETE: 'UPDATE QN_VISIT_KEYS SET ORDER = ? WHERE ID = "1"',
    REFERENCE: key.get('reference'),
  });
  expect(await key.delete()).toBe(true);
  expect(await keys.listAll()).toEqual([]);
});

test('a row may be inserted under a number and a reference of its own', async () => {
  const key = keys.create().fromArray({ id: 7, reference: 'R' });
  // With id 7 the entity already has an identity, so a plain save would try an update and fail
  // with `ROW_MISSING`.
  await key.save({ forceInsert: true });
  expect(await keys.listAll('id')).toHaveProperty('7');
  expect((await keys.get({ id: 7 }))?.get('reference')).toBe('R');
});

const natures = async () => (await data.journal()).map((line) => line['NATURE']);

test('overlapping saves of a new entity make one row, each with the values that it was asked to save', async () => {
  const key = keys.create().fromArray({ id: null, reference: null, order: 1 });
  // Each save takes its values when it is called: 1 for the first, 2 for the second, while the 3
  // assigned afterwards reaches no row. The second waits for the insert and then picks up id 1,
  // which turns it into an update.
  const saves = [key.save(), key.set('order', 2).save()];
  key.set('order', 3);
  await Promise.all(saves);
  const rows = (await keys.listAll()).map((row) => row.toArray());
  expect(rows).toMatchObject([{ id: 1, order: 2, reference: expect.stringMatching(/\|1$/) }]);
  expect(await natures()).toEqual(['INSERT', 'UPDATE']);
});

test('a delete during the insert takes the row away', async () => {
  const key = keys.create().set('name', 'Cave');
  // The delete looks for the identity only when its turn comes, after the insert has given the
  // entity its id.
  expect(await Promise.all([key.save(), key.delete()])).toEqual([true, true]);
  expect(await keys.listAll()).toEqual([]);
  expect(await natures()).toEqual(['INSERT', 'DELETE']);
});

test('a save that waited for a refused insert makes the row itself', async () => {
  await add({ name: 'Cave' });
  const key = keys.create().set('name', 'Cave');
  // The table refuses a second "Cave". The waiting save runs after a failure too and, as the
  // entity still has no id, inserts "Cellier".
  const outcomes = await Promise.allSettled([key.save(), key.set('name', 'Cellier').save()]);
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'fulfilled']);
  expect(await keys.listAll()).toHaveLength(2);
});

test.each([Number.NaN, Infinity, -Infinity])(
  '%d is an empty value, in the row as in the journal',
  async (index) => {
    const key = keys.create().fromArray({ index });
    // The first pass inserts and the second updates, each adding one journal line. The entity
    // still holds the odd number after the insert, so both paths meet it.
    for (const line of [0, 1]) {
      await key.save();
      expect((await keys.get({ id: 1 }))?.get('index')).toBeNull();
      expect(String((await data.journal())[line]?.['VALEURS'])).toMatch(/^\[null,/);
    }
  },
);

// The empty case assigns nothing but the id, so there is no column to update and the store has to
// look for the row itself.
test.each([{ order: 2 }, {}])('a save of %o succeeds only while the row is there', async (values) => {
  await add({ name: 'Cave' });
  const key = keys.create().fromArray({ id: 1, ...values });
  await key.save();
  await data.db.query('DELETE FROM QN_VISIT_KEYS');
  const error: unknown = await key.save().catch((failure: unknown) => failure);
  expect(error).toMatchObject({ code: 'ROW_MISSING' });
  expect(plainReason(error)).toContain('n’a pas été enregistrée');
});

test('rows that are saved within one transaction stay together or not at all', async () => {
  const saveBoth = (id: number) =>
    data.db.transaction(async (within) => {
      await keys.create().set('name', 'Cave').save({ within });
      await keys.create().fromArray({ id, order: 2 }).save({ within });
    });
  // "Cave" gets id 1 and the update of row 7 then fails, which takes back the insert and its
  // journal line. With id 1 the second save finds the row that the same transaction has just made.
  await expect(saveBoth(7)).rejects.toMatchObject({ code: 'ROW_MISSING' });
  expect([await keys.listAll(), await natures()]).toEqual([[], []]);
  await saveBoth(1);
  expect((await keys.listAll()).map((key) => [key.get('name'), key.get('order')])).toEqual([['Cave', 2]]);
  expect(await natures()).toEqual(['INSERT', 'UPDATE']);
});

test('no entity from before the data was replaced, or from meanwhile, writes afterwards', async () => {
  await add({ name: 'Cave' });
  const held = [...(await keys.listAll()), keys.create().set('name', 'Grenier')];
  // Entities count as outdated once the generation has changed since they were made. Those from
  // before are refused during the work, and those read meanwhile are refused after it, even though
  // the work fails.
  const replaced = replaceData(async () => {
    await expect(held[0]?.save()).rejects.toMatchObject({ code: 'DATA_REPLACED' });
    held.push(...(await keys.listAll()));
    await data.db.query("UPDATE QN_VISIT_KEYS SET LABEL = 'Garage'");
    throw new Error('Broken off');
  });
  await expect(replaced).rejects.toThrow('Broken off');
  for (const key of held) {
    await expect(key.save()).rejects.toMatchObject({ code: 'DATA_REPLACED' });
    // A delete meets the same error as a save, but logs it and answers false instead of rejecting.
    expect(await key.delete()).toBe(false);
  }
  const fresh = await keys.listAll();
  expect(fresh.map((key) => key.get('name'))).toEqual(['Garage']);
  await fresh[0]?.save();
  // The lines come from `add` and from the fresh entity's save; the raw UPDATE leaves none.
  expect(await natures()).toEqual(['INSERT', 'UPDATE']);
});

test('a store without a validator says so once', async () => {
  await add({ name: 'Cave' });
  await add({ name: 'Cellier' });
  expect(console.warn).toHaveBeenCalledExactlyOnceWith('No validator attached to the store');
});

test('criteria choose rows', async () => {
  await add({ name: 'Cave', idKey: 1 });
  await add({ name: 'Cellier', idKey: 2 });
  await add({ name: 'Boîte "10%"', idKey: null, order: 1 });
  const names = async (criteria: Parameters<VisitKeyStore['list']>[0]) =>
    (await keys.list(criteria)).map((key) => key.get('name')?.charAt(2));
  expect(await names({ name: 'c%' })).toEqual(['v', 'l']);
  expect(await names({ idKey: [2, null] })).toEqual(['l', 'î']);
  // An empty list sets no condition, so the name alone decides, whatever its case.
  expect(await names({ idKey: [], name: ['cave', 'x'] })).toEqual(['v']);
  expect(await names({ order: 1, name: '%"10%' })).toEqual(['î']);
  expect(await names({ id: keys.notIn('id', { name: 'Ce%' }) })).toEqual(['v', 'î']);
  // The inner query yields just 1, since empty values are left out. The row whose own `idKey` is
  // null doesn't match either, because SQL can't say that null is not in a list.
  expect(await names({ idKey: keys.notIn('idKey', { idKey: [1, null] }) })).toEqual(['l']);
  expect(await keys.get({ idKey: 9 })).toBeNull();
  await expect(keys.get({ name: 'C%' })).rejects.toThrow('return 2 results');
  expect((await keys.first({ name: 'C%' }))?.get('name')).toBe('Cave');
  expect(await keys.first({ name: 'D%' })).toBeNull();
});

test('an entity finds the rows that have what it has been given, and begins with what its template has', async () => {
  const template = new VisitKey().fromArray({ order: 2, name: 'Cave' });
  const ordered = new VisitKeyStore(data.db, template);
  await ordered.create().save();
  await ordered.create().set('name', 'Cellier').save();
  await add({ order: 2 });
  template.set('order', 3);
  const names = (await keys.list(keys.create().set('order', 2))).map((key) => key.get('name'));
  // An entity used as criteria stands for its assigned attributes alone, here `order`; its unset
  // name doesn't restrict the rows, so the nameless one is found too.
  expect(names).toEqual(['Cave', 'Cellier', null]);
  expect((await keys.get(keys.create().set('id', 1)))?.get('name')).toBe('Cave');
  expect([{ id: 1 }, { order: 2 }, keys.create()].map((row) => keys.hasIdentity(row))).toEqual([
    true,
    false,
    false,
  ]);
});

test('a validator keeps a wrong entity from being saved, and marks what is wrong', async () => {
  class NameValidator extends AbstractValidator {
    override isValid({ name }: Readonly<Record<string, unknown>>): boolean {
      if (!name) this._addError('name', 'Nommez la clé');
      return !this.hasErrors();
    }
  }
  const key = new VisitKeyStore(data.db, new VisitKey(), new NameValidator()).create();
  const field = document.createElement('label');
  key.setErrorMap({ name: field });
  await expect(key.save()).rejects.toThrow('object is not valid');
  expect([key.getErrors(), field.className]).toEqual([{ name: 'Nommez la clé' }, 'error']);
  // The validator's errors are cleared before each check, so the valid save also removes the mark
  // from the field.
  await key.set('name', 'Cave').save();
  expect([await keys.listAll(), field.className]).toEqual([[expect.any(VisitKey)], '']);
});

test('a table without key columns is only ever added to', async () => {
  const notes = new NoteStore('QN_NOTES');
  const note = notes.create().fromArray({ id: 1, text: 'a' });
  await note.save();
  // The id is no key column here, so the entity has no identity and the second save inserts
  // another row.
  await note.save();
  expect(note.hasIdentity()).toBe(false);
  expect(await note.delete()).toBe(false);
  expect(await notes.listAll()).toHaveLength(2);
});

test('a table that the back office has not listed is empty and refuses rows', async () => {
  const notes = new NoteStore('QN_UNKNOWN');
  expect(await notes.list()).toEqual([]);
  // `create` throws at once, whereas `save` is asynchronous and rejects its promise, hence the two
  // forms of expectation.
  expect(() => notes.create()).toThrow("Table 'QN_UNKNOWN' not found.");
  await expect(notes.save(new Note())).rejects.toThrow("Table 'QN_UNKNOWN' not found.");
});
