/*
 * Checks a tree of homes and rooms from reading to deletion. `plant` gives each test fresh tables
 * in memory and a generator over them. Rooms find their home by its label, through a shared index,
 * and the room above them by its id. The tests read, save or delete through the generator, then
 * compare the ties between the objects with the rows that the stores hold.
 */
import { expect, test, vi } from 'vitest';
import { clearCaches } from 'orvane/base/caches';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { EntityStore } from 'orvane/db/AbstractEntity';
import { entity, link, number, text } from 'orvane/db/entity';
import type ServiceManager from 'orvane/manager/ServiceManager';
import sortedObservableListFactory from 'cache/factory/sortedObservableListFactory';
import generateData from 'cache/tool/generateData';
import ObservableEntity from 'observer/AbstractEntity';
import type ObservableList from 'observer/ObservableList';
import TreeRuleConfig from './config/TreeRuleConfig';
import TreePackageConfig from './config/TreePackageConfig';
import TreeGenerator from './TreeGenerator';

/**
 * Sorted by label, so 'Cuisine' precedes 'Séjour' although its row comes second.
 */
const sortedRooms = sortedObservableListFactory<Room>('label');

class Home extends entity(
  { id: number, label: text, rooms: link<ObservableList<Room>>(), best: link<Room>() },
  ObservableEntity,
) {
  constructor() {
    super();
    // Each home needs a list of its own from the start: an attribute that holds none is taken for
    // the place of a single element.
    this.set('rooms', sortedRooms());
  }
}

class Room extends entity(
  {
    id: number,
    homeLabel: text,
    idRoomAbove: number,
    label: text,
    floor: text,
    above: link<Room>(),
    home: link<Home>(),
  },
  ObservableEntity,
) {}

/** Tables in memory; "undeletable" is one that the database refuses to delete. */
class MemoryStore implements EntityStore {
  readonly _table: string;
  readonly #type: new () => AbstractEntity;
  readonly rows: AbstractEntity[] = [];
  reads = 0;

  constructor(table: string, type: new () => AbstractEntity, rows: Record<string, unknown>[]) {
    this._table = table;
    this.#type = type;
    for (const row of rows) this.rows.push(this.create().fromArray(row));
  }

  create(): AbstractEntity {
    return new this.#type().setStore(this as EntityStore);
  }

  /**
   * Apart from `list`, so that a test can replace what one reading finds and still have it
   * counted.
   */
  read(): AbstractEntity[] {
    return this.rows;
  }

  async list(_where: null, key: string, each: (row: AbstractEntity) => void) {
    this.reads++;
    // The rows arrive after the call has returned, which leaves room for other requests to overlap
    // with it.
    await Promise.resolve();
    const rows = this.read();
    rows.forEach(each);
    return Object.fromEntries(rows.map((row) => [String(row.get(key)), row]));
  }

  save(row: AbstractEntity): Promise<true> {
    // A new row without an id is numbered from the size of the table: with four rooms, the next
    // one gets 104.
    if (!this.rows.includes(row)) this.rows.push(row.set('id', row.get('id') ?? 100 + this.rows.length));
    return Promise.resolve(true);
  }

  delete(row: AbstractEntity): Promise<boolean> {
    // A refusal is an answer of `false`, not an error, and the row stays.
    if (row.get('label') === 'undeletable') return Promise.resolve(false);
    this.rows.splice(this.rows.indexOf(row), 1);
    return Promise.resolve(true);
  }

  isValid(): boolean {
    return true;
  }

  hasIdentity(row: AbstractEntity): boolean {
    return row.get('id') !== null;
  }
}

function plant() {
  const stores = {
    homes: new MemoryStore('HOMES', Home, [
      { id: 1, label: 'T3' },
      { id: 2, label: 'T4' },
    ]),
    rooms: new MemoryStore('ROOMS', Room, [
      { id: 1, homeLabel: 'T3', label: 'Séjour' },
      { id: 2, homeLabel: 'T3', label: 'Cuisine', idRoomAbove: 1 },
      { id: 3, homeLabel: 'T9', label: 'Cave' },
      { id: 4, homeLabel: 'T4', label: 'Bureau' },
    ]),
  };
  // Homes are filed by label in `homeByLabel`: room 1, with `homeLabel` 'T3', finds home 1 there,
  // while room 3, with 'T9', finds none.
  const rules = new TreeRuleConfig<{ home: Home; room: Room }>({
    home: { store: 'homes' as never, sharedHashMaps: { homeByLabel: 'label' } },
    room: {
      store: 'rooms' as never,
      dependencies: [
        {
          name: 'home',
          key: 'homeLabel',
          sharedHashMap: 'homeByLabel',
          reverse: true,
          autoCreate: { label: 'homeLabel' },
        },
        {
          name: 'home',
          key: 'homeLabel',
          sharedHashMap: 'homeByLabel',
          reverse: 'best',
          reverseOnly: true,
          // Tested on the room's present label, so none of the planted rooms is `best` until one
          // is renamed.
          condition: (room) => room.get('label') === 'Salon',
        },
      ],
      link: { name: 'above', keys: ['idRoomAbove'] },
      init: { floor: 'RDC' },
    },
  });
  const services = { get: (name: keyof typeof stores) => Promise.resolve(stores[name]) };
  const packages = new TreePackageConfig({ everything: { entryPoint: 'home', dependencies: ['room'] } });
  const tree = new TreeGenerator<{ home: Home; room: Room; everything: Home; garden: Room }>(
    services as unknown as ServiceManager,
    rules,
    packages,
  );
  return { tree, stores };
}

const labels = (rooms: Iterable<Room> | null | undefined) =>
  [...(rooms ?? [])].map((room) => room.get('label'));

test('rows become a tree, each table read once, whoever asks meanwhile', async () => {
  const { tree, stores } = plant();
  // Rooms need their homes and `everything` needs both types, so the two requests want the same
  // tables at the same time.
  const [rooms, homes] = await Promise.all([tree.listElements('room'), tree.listElements('everything')]);
  expect(homes.map((home) => labels(home.get('rooms')))).toEqual([['Cuisine', 'Séjour'], ['Bureau']]);
  // Room 3 is still listed, though no home has the label 'T9'; it merely has no parent.
  expect(rooms.map((room) => room.get('home.label'))).toEqual(['T3', 'T3', null, 'T4']);
  expect(rooms[1]?.get('above.label')).toBe('Séjour');
  expect([stores.homes.reads, stores.rooms.reads]).toEqual([1, 1]);
  expect(await tree.getElement('room', '4')).toBe(rooms[3]);
  // Only homes are asked for after the clearing, and they depend on nothing, so the rooms are not
  // read again.
  await tree.clearCache().listElements('home');
  expect([stores.homes.reads, stores.rooms.reads]).toEqual([2, 1]);
  // No rule names a store for `garden`. The text matters, because callers recognise the failure by
  // it.
  await expect(tree.listElements('garden')).rejects.toThrow('store is not defined for garden');
});

test('caches emptied while the tree loads: the answer is linked, and made of the rows as they are now', async () => {
  const { tree, stores } = plant();
  const room = () => stores.rooms.create().fromArray({ id: 3, homeLabel: 'T9' });
  // The first reading takes the one-time answer, although the general one is given before it.
  vi.spyOn(stores.rooms, 'read')
    .mockImplementation(() => [room()])
    .mockImplementationOnce(() => {
      // The homes have been read by now, without this one. Only another reading of both tables can
      // tie the room to it.
      stores.homes.rows.push(stores.homes.create().fromArray({ id: 9, label: 'T9' }));
      clearCaches();
      return [room()];
    });
  const [rooms, found] = await Promise.all([tree.listElements('room'), tree.getElement('room', 3)]);
  expect(rooms.map((each) => each.get('home.id'))).toEqual([9]);
  // The two callers must not end up with different copies of room 3.
  expect(found).toBe(rooms[0]);
});

test('a saved element takes its place, with the parent that it lacked', async () => {
  const { tree, stores } = plant();
  await tree.listElements('room');
  // Home 'T4' exists. No home is called 'T7', so `autoCreate` makes one and takes its label from
  // the room's `homeLabel`.
  const [bath, shed] = (await generateData(tree as unknown as TreeGenerator, 'room', [
    { homeLabel: 'T4', label: 'Bain', idRoomAbove: 4 },
    { homeLabel: 'T7', label: 'Abri' },
  ])) as [Room, Room];
  expect(labels((await tree.getElement('home', 2))?.get('rooms'))).toEqual(['Bain', 'Bureau']);
  expect([bath.get('above.label'), shed.get('floor'), labels(shed.get('home.rooms'))]).toEqual([
    'Bureau',
    'RDC',
    ['Abri'],
  ]);
  // The two planted homes and the new 'T7', which was saved as well.
  expect(stores.homes.rows).toHaveLength(3);
  await tree.saveElement('room', bath.set('label', 'Zen'));
  // Saving puts the renamed room back in order: 'Bain' stood before 'Bureau', 'Zen' comes after
  // it.
  expect(labels(bath.get('home.rooms'))).toEqual(['Bureau', 'Zen']);
});

test('a parent that holds a single element tells when it receives one, and keeps it when another goes', async () => {
  const { tree } = plant();
  const [living, kitchen] = (await tree.listElements('room')) as [Room, Room];
  const home = living.get('home') as Home;
  const updated = vi.fn();
  home.on('update', updated);
  // The new label meets the condition of the `best` tie, which the room did not meet when it was
  // read.
  await tree.saveElement('room', living.set('label', 'Salon'));
  expect([home.get('best'), updated.mock.calls.length]).toEqual([living, 1]);
  // The kitchen was never `best`, so its going must not empty that attribute, even though both
  // rooms share the home.
  await tree.deleteElement('room', kitchen);
  expect(home.get('best')).toBe(living);
  await tree.deleteElement('room', living);
  expect(home.get('best')).toBeNull();
});

test('a deletion takes the children along, and stops before what the database keeps', async () => {
  const { tree, stores } = plant();
  const [first, second] = (await tree.listElements('everything')) as [Home, Home];
  const gone = vi.fn();
  first.on('delete', gone);
  expect(await tree.deleteElement('home', first)).toBe(true);
  // Home 1 takes its two rooms along, which leaves two of four.
  expect([gone.mock.calls.length, stores.rooms.rows.length]).toEqual([1, 2]);
  expect(await tree.getElement('room', 1)).toBeUndefined();
  // From here on the store refuses to delete this room, the only child of home 2.
  second.get('rooms')?.[0]?.set('label', 'undeletable');
  expect(await tree.deleteElement('home', second)).toBe(false);
  // The home must outlive its room: its row is the one left, and it still holds the child that
  // could not go.
  expect([stores.homes.rows.length, labels(second.get('rooms'))]).toEqual([1, ['undeletable']]);
  expect(await tree.getElement('home', 2)).toBe(second);
});
