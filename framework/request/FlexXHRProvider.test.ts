import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { commands } from 'vitest/browser';
import ApplicationInfo from 'orvane/application/ApplicationInfo';
import ApplicationConfig from 'orvane/application/Config';
import Config from 'orvane/Config';
import { setRuntime, type Runtime } from 'orvane/runtime';
import AuthSession from 'orvane/security/AuthSession';
import FlexXHRProvider from './FlexXHRProvider';

let office: string;
let provider: FlexXHRProvider;
let session: AuthSession;

beforeEach(async () => {
  office = await commands.startOffice();
  setRuntime({ environmentConfig: new Config() } as Runtime);
  const appInfo = new ApplicationInfo(new Config());
  session = new AuthSession(new ApplicationConfig({ authKeyName: 'test' }), appInfo);
  provider = new FlexXHRProvider(new Config(), session, appInfo);
});

afterEach(async () => {
  vi.restoreAllMocks();
  await commands.stopOffice(office);
});

test.each([
  ['error-page', 10_000, 3],
  ['silence', 200, 1],
] as const)(
  'a failed request is tried again, but a silent server is not asked twice (%s)',
  async (...row) => {
    const [fault, patience, tries] = row;
    await commands.troubleOffice(office, { action: 'login', fault });
    // Counted where they leave: a request that is given up may never reach a busy office.
    const sent = vi.spyOn(XMLHttpRequest.prototype, 'send');
    const answer = provider.post(`${location.origin}${office}/datasyncsvc/data/login`, {}, { patience });
    await expect(answer).rejects.toMatchObject({ code: 'FLEX_XHR_PROVIDER-UNKNOWN_ERROR' });
    expect(sent).toHaveBeenCalledTimes(tries);
  },
);

test('what one office has spoken is not asked of another', async () => {
  const spoken: (number | null)[] = [];
  for (const [host, version] of Object.entries({ 'test.example': 3, 'real.example': 2 })) {
    vi.spyOn(session, 'getHost').mockReturnValue(host);
    spoken.push(provider.getVersion());
    const read = () => Promise.resolve({ version });
    await provider.post(`${location.origin}/office/`, {}, { read });
    spoken.push(provider.getVersion());
  }
  expect(spoken).toEqual([null, 3, null, 2]);
});
