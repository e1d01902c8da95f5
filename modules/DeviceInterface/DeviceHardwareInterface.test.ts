import { afterEach, expect, test, vi } from 'vitest';
import Config from 'orvane/Config';
import DeviceHardwareInterface from './DeviceHardwareInterface';

const device = new DeviceHardwareInterface(new Config());

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  delete window.orvane;
});

test('a printed document is named by its time, shown when asked for, and counts even when it cannot be shown', async () => {
  vi.useFakeTimers({ now: new Date(2024, 1, 3, 9, 5, 7), toFake: ['Date'] });
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const open = vi.spyOn(window, 'open').mockReturnValue(window);
  const print = vi.fn((_name, _xml, _xsl, done: (result: unknown) => void) => done('printed'));
  const load = vi.fn((_name, _relative, done: (file: { data: string }) => void) =>
    done({ data: 'JVBERg==' }),
  );
  window.orvane = { plugin: { pdf: { print, load } } };
  const name = '20240203090507_Sud-Est-CS.pdf';
  expect(await device.print('Sud/Est\\CS.pdf', 'xsl', 'xml')).toEqual({ filename: name, result: 'printed' });
  expect(print.mock.lastCall?.slice(0, 3)).toEqual([name, 'xml', 'xsl']);
  expect(open).not.toHaveBeenCalled();
  await device.showDocument(name);
  const shown = await fetch(String(open.mock.lastCall?.[0]));
  expect([shown.headers.get('content-type'), await shown.text()]).toEqual(['application/pdf', '%PDF']);
  load.mockImplementation(() => {
    throw new Error('gone');
  });
  expect((await device.print('', 'xsl', 'xml')).filename).toBe('20240203090507_noname');
  await device.showDocument('20240203090507_noname');
  expect([open.mock.calls.length, error.mock.calls.length]).toEqual([1, 1]);
});

test('a plain browser says that it has no plugin', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await expect(device.print('CS.pdf', 'xsl', 'xml')).rejects.toBe('NO_PLUGIN_ERROR');
  await expect(device.loadFile('CS.pdf')).rejects.toBe('NO_PLUGIN_ERROR');
});

test('an archive comes back as it was written', async () => {
  const archives = new Map<string, { name: string; data: unknown }[]>();
  window.orvane = {
    plugin: {
      dump: {
        export: (path, { files = [] }, done) => {
          archives.set(path, files as { name: string; data: unknown }[]);
          done(undefined);
        },
        import: (path, done) =>
          done({
            files: archives.get(path)?.map(({ name, data }) => ({ name, data: JSON.stringify(data) })),
          }),
      },
    },
  };
  const dump = { 'dump.json': { localStorage: { host: 'é' } } };
  await device.saveJson('2024-Sud/Est-dump.zip', dump);
  expect([...archives.keys()]).toEqual(['dump/2024-Sud-Est-dump.zip']);
  expect(await device.loadJson('2024-Sud/Est-dump.zip')).toEqual(dump);
  expect(await device.loadJson('dump.zip')).toEqual({});
});
