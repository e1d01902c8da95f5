/*
 * Checks the sign-in against a real session and a real provider whose `post` alone is a mock, so
 * the session's storage and the choice between device and back office are exercised together. A
 * test scripts the next answer or a lost network, calls `authenticate` or `isAdmin`, then reads
 * the session or the recorded requests. The session writes to the page's storages and the mock is
 * shared, so both are emptied after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import ApplicationInfo from 'orvane/application/ApplicationInfo';
import ApplicationConfig from 'orvane/application/Config';
import { OvertakenError } from 'orvane/base/OvertakenError';
import Config from 'orvane/Config';
import FlexXHRProvider, { type Answer } from 'orvane/request/FlexXHRProvider';
import Authentication from './Authentication';
import AuthSession from './AuthSession';

const post = vi.fn<FlexXHRProvider['post']>();
let session: AuthSession;
let authentication: Authentication;

beforeEach(() => {
  const appInfo = new ApplicationInfo(new Config());
  session = new AuthSession(new ApplicationConfig({ authKeyName: 'test' }), appInfo);
  // Without a host, `#ask` would throw before it reaches `post`.
  session.setHost('https://bureau.fr');
  const provider = new FlexXHRProvider(new Config(), session, appInfo);
  // The mock becomes a property of this one instance and hides the method of its class.
  authentication = new Authentication(session, Object.assign(provider, { post }));
});

afterEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  // This drops the scripted answer as well as the recorded calls, on which the call counts below
  // rely.
  post.mockReset();
});

function answer(values: Answer): void {
  post.mockResolvedValue(values);
}

test('signs in by the server once, and without network from then on', async () => {
  answer({ result: true, mobileid: 'M', items: [{ ID: 11, PRENOM: 'Zoé', EMAIL: '' }] });
  await authentication.authenticate(' zoé ', ' clé 🔑 ');
  expect(post).toHaveBeenCalledOnce();
  // Only the outer blanks go: the one inside the password belongs to it.
  expect(post.mock.lastCall?.[1]).toEqual({ user: 'zoé', pass: 'clé 🔑' });
  expect([session.getMobileId(), session.get('firstname'), session.get('email')]).toEqual(['M', 'Zoé', null]);

  // From here on a request can only fail, so a sign-in that succeeds was decided on the device.
  post.mockRejectedValue(new Error('No network'));
  session.start().load();
  await authentication.authenticate('zoé', 'clé 🔑 ');
  expect(session.isLogged()).toBe(true);
  // An unknown password still leads to the server, hence a connection error and not a refusal.
  await expect(authentication.authenticate('zoé', 'autre')).rejects.toMatchObject({
    code: 'CONNECTION_ERROR',
  });
});

test('lets the inspector whose rows the device holds back in without network, until an import has replaced them', async () => {
  const signIn = async (username: string, password = 'clé') => {
    // The first name repeats the username, so that it tells later whose row the session has
    // loaded.
    answer({ result: true, items: [{ PRENOM: username }] });
    await authentication.authenticate(username, password);
  };
  const entersAlone = async (username: string, password = 'clé') => {
    post.mockRejectedValue(new Error('No network'));
    // As after a reload.
    session.forget();
    session.start().load();
    // A refusal is an expected outcome here; the session's state gives the verdict.
    await authentication.authenticate(username, password).catch(() => undefined);
    return session.isLogged() && session.get('firstname') === username;
  };
  await signIn('claire');
  for (const colleague of ['karim', 'hugo']) await signIn(colleague);
  // The device knows two people: claire, whose rows it holds, and hugo, who came last. Karim was
  // neither once hugo had signed in. When claire returns she is also the last one, which shuts
  // hugo out.
  expect(await entersAlone('karim')).toBe(false);
  expect(await entersAlone('hugo')).toBe(true);
  expect(await entersAlone('claire', 'autre')).toBe(false);
  expect(await entersAlone('claire')).toBe(true);
  expect(await entersAlone('hugo')).toBe(false);

  await signIn('karim');
  await signIn('claire', 'nouveau');
  expect(await entersAlone('claire')).toBe(false);
  expect(await entersAlone('claire', 'nouveau')).toBe(true);

  await signIn('karim');
  // Claire loses her place with the rows, while karim stays known as the last to sign in.
  session.forgetOwner();
  expect(await entersAlone('claire', 'nouveau')).toBe(false);
  expect(await entersAlone('karim')).toBe(true);
  expect(Object.values(localStorage).join()).not.toMatch(/clé|nouveau/);
});

test('signs nobody in once they no longer wait for it: the next person may work there already', async () => {
  answer({ result: true, items: [{ PRENOM: 'Claire' }] });
  await authentication.authenticate('claire', 'clé');
  // The mock ignores the signal and answers all the same, so the refusal comes from the checks
  // after the answer. They throw the signal's own reason.
  const gone = AbortSignal.abort(new OvertakenError('The screen has been left'));
  await expect(authentication.authenticate('karim', 'clé', gone)).rejects.toThrow(OvertakenError);
  expect([session.getUsername(), session.get('firstname')]).toEqual(['claire', 'Claire']);
  // This ends the signed-in state, so that the last line can tell whether the abandoned attempt
  // set it again.
  session.start();
  await expect(authentication.authenticate('claire', 'clé', gone)).rejects.toThrow(OvertakenError);
  expect(session.isLogged()).toBe(false);
});

test.each([true, 'true', 1, '1'])('takes %j for a yes', async (result) => {
  answer({ result });
  await expect(authentication.isAdmin('a', 'b')).resolves.toEqual({ result });
});

// The number may come as text: '10' is converted before it is compared. The text 'false' would
// pass a mere test for truth, and an empty answer has no number, which leaves the general refusal.
test.each([
  [{ result: false, error_number: '10' }, 'NOT_MOBILE_USER_ERROR'],
  [{ result: 'false', error_number: 97 }, 'AUTHENTICATION_ERROR'],
  [{}, 'AUTHENTICATION_ERROR'],
])('takes %j for a refusal', async (refusal, code) => {
  answer(refusal);
  await expect(authentication.authenticate('a', 'b')).rejects.toMatchObject({ code });
  expect([session.isLogged(), session.getUsername()]).toEqual([false, null]);
});

// A blank password fails in `trimmed`, the two hosts in `#ask`, both ahead of any request.
test.each([
  ['https://bureau.fr', 'a', ' ', 'AUTHENTICATION_ERROR'],
  ['<host>', 'a', 'b', 'UNDEFINED_HOST_ERROR'],
  ['', 'a', 'b', 'UNDEFINED_HOST_ERROR'],
])('asks no server for what it can tell itself (%s, %j, %j)', async (host, username, password, code) => {
  session.setHost(host);
  await expect(authentication.authenticate(username, password)).rejects.toMatchObject({ code });
  expect(post).not.toHaveBeenCalled();
});

test.each([
  ['bureau.fr', ['https://bureau.fr/datasyncsvc/data/login']],
  ['https://bureau.fr/', ['https://bureau.fr/datasyncsvc/data/login']],
  [
    'http://bureau.fr/datasyncsvc/data/',
    ['https://bureau.fr/datasyncsvc/data/login', 'http://bureau.fr/datasyncsvc/data/login'],
  ],
])('sends credentials in the clear only where the address says so (%s)', async (host, addresses) => {
  // Each attempt has to fail, or the second address would not be tried.
  post.mockRejectedValue(new Error('No network'));
  session.setHost(host);
  await expect(authentication.authenticate('a', 'b')).rejects.toThrow('Erreur de connexion au serveur');
  // The order counts too: even an http address is tried over https first.
  expect(post.mock.calls.map(([address]) => address)).toEqual(addresses);
});
