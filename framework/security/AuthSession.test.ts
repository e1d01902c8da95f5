import { afterEach, expect, test, vi } from 'vitest';
import { encipher } from 'platform/cipher/blowfish';
import ApplicationInfo from 'orvane/application/ApplicationInfo';
import ApplicationConfig from 'orvane/application/Config';
import Config from 'orvane/Config';
import AuthSession from './AuthSession';

const KEYS = { authKeyName: 'test_USER', authKey: 'abcdefghijkl', authValueKey: 'abcdefghijklmnopqrstu' };

function open(keys: object = KEYS): AuthSession {
  return new AuthSession(new ApplicationConfig(keys), new ApplicationInfo(new Config()));
}

afterEach(() => localStorage.clear());

test('reads the credentials that an earlier version has stored', () => {
  const name = encipher(KEYS.authKeyName, KEYS.authKey);
  const entry = JSON.stringify({ ident: { username: 'claire', password: 'clé' } });
  localStorage.setItem(name, encipher(entry, KEYS.authValueKey));
  const session = open();
  expect([session.getUsername(), session.getPassword()]).toEqual(['claire', 'clé']);
});

test('knows its inspector and its device after a reload, whichever screen comes first', () => {
  const before = open();
  before.setCredentials('claire', 'secret', 'M');
  before.setUserInfo({ items: [{ ID: 11 }] });
  const session = open();
  expect([session.getUsername(), session.getMobileId(), session.get('id')]).toEqual(['claire', 'M', 11]);
});

test('counts unreadable credentials as absent, and does not log them', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  open().setCredentials('claire', 'secret', 'M');
  const session = open({ ...KEYS, authValueKey: 'another key' });
  expect([session.getUsername(), session.getMobileId()]).toEqual([null, 'M']);
  expect(JSON.stringify(warn.mock.calls)).not.toMatch(/secret|claire/);
  warn.mockRestore();
});

test('keeps nothing of an inspector that it forgets', () => {
  const session = open();
  session.setCredentials('claire', 'secret', 'M');
  session.setUserInfo({ items: [{ ID: 11 }] });
  session.resetCredentials();
  session.load();
  expect([session.getUsername(), session.getMobileId(), session.get('id')]).toEqual([null, null, null]);
  expect(localStorage).toHaveLength(0);
});
