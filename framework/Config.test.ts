/*
 * Checks how `Config` finds its way along a path, and that writing changes the given record but no
 * prototype.
 */
import { expect, test } from 'vitest';
import Config from './Config';

/**
 * A new record for each call, because `set` writes into the one it is given.
 */
const record = () => ({ authKey: 'k', photo: { quality: 0, album: null, name: '' }, 'a.b': 1 });

// Only a dash before a small letter is folded, so 'auth-Key' finds nothing. Null reads as
// undefined, and inherited members such as `constructor` do not count.
test.each([
  ['auth-key', '/', 'k'],
  ['auth-Key', '/', undefined],
  ['photo/quality', '/', 0],
  ['photo.name', '.', ''],
  ['photo/album', '/', undefined],
  ['photo/quality/deeper', '/', undefined],
  ['a.b', '/', 1],
  ['constructor/name', '/', undefined],
])('reads %s', (path, splitter, value) => {
  expect(new Config(record()).get(path, splitter)).toBe(value);
});

test('writes into the record that it shares, and into no other object', () => {
  const shared = record();
  // `album` is null and `authKey` a text: both give way to new records.
  new Config(shared).set('photo/album/size', 3).set('authKey/x', 4).set('__proto__/polluted', true);
  expect(shared).toMatchObject({ authKey: { x: 4 }, photo: { album: { size: 3 } } });
  expect('polluted' in {}).toBe(false);
  expect(() => new Config('text')).toThrow(new TypeError('config is not an object'));
  expect(() => new Config().get(3 as never)).toThrow(new TypeError('key is not a valid string'));
  expect(() => new Config().set('a', 1, 3 as never)).toThrow(new TypeError('splitter is not a valid string'));
});
