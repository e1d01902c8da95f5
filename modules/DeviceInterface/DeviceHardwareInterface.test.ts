/*
 * Tests the device interface along its two routes: through a native plugin when `window.orvane`
 * offers one, and with the browser's own means otherwise. Most cases print first and then show the
 * file by the name that `print` returned, since that name is the key to the stored document. The
 * browser's ways out, namely a tab, a share sheet or a download, are replaced by mocks, so the
 * tests see which one was taken and with what.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import readPrinted from 'platform/testing/readPrinted';
import Config from 'orvane/Config';
import DeviceHardwareInterface from './DeviceHardwareInterface';

const device = new DeviceHardwareInterface(new Config());

// A spy is a function, and Vitest would call a function returned from here as a cleanup; `void`
// prevents that.
beforeEach(() => void vi.spyOn(navigator, 'pdfViewerEnabled', 'get').mockReturnValue(true));

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  // Left in place, the plugins of one test would be used by the next, which expects a plain
  // browser.
  delete window.orvane;
});

test('a printed document is named by its time, shown when asked for, and counts even when it cannot be shown', async () => {
  // Months count from 0, so this is 3 February 2024, 09:05:07. Only `Date` is faked; timers go on
  // running.
  vi.useFakeTimers({ now: new Date(2024, 1, 3, 9, 5, 7), toFake: ['Date'] });
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const open = vi.spyOn(window, 'open').mockReturnValue(window);
  const print = vi.fn((_name, _xml, _xsl, done: (result: unknown) => void) => done('printed'));
  const load = vi.fn((_name, _relative, done: (file: { data: string }) => void) =>
    done({ data: 'JVBERg==' }),
  );
  window.orvane = { plugin: { pdf: { print, load } } };
  // The time as fourteen digits, then the name asked for with both kinds of slash turned into
  // hyphens.
  const name = '20240203090507_Sud-Est-CS.pdf';
  expect(await device.print('Sud/Est\\CS.pdf', 'xsl', ['x', 'ml'])).toEqual({
    filename: name,
    result: 'printed',
  });
  // The XML may come in pieces, and reaches the plugin joined: "x" and "ml" give "xml".
  expect(print.mock.lastCall?.slice(0, 3)).toEqual([name, 'xml', 'xsl']);
  expect(open).not.toHaveBeenCalled();
  await device.showDocument(name);
  const shown = await fetch(String(open.mock.lastCall?.[0]));
  expect([shown.headers.get('content-type'), await shown.text()]).toEqual(['application/pdf', '%PDF']);
  // From here on reading fails. Printing still gives a name, and `showDocument` resolves but logs
  // the error, so both counts below end at 1.
  load.mockImplementation(() => {
    throw new Error('gone');
  });
  expect((await device.print('', 'xsl', 'xml')).filename).toBe('20240203090507_noname');
  await device.showDocument('20240203090507_noname');
  expect([open.mock.calls.length, error.mock.calls.length]).toEqual([1, 1]);
});

/**
 * A stylesheet in its short form: the `p` element is itself the template, filled with the text of
 * the whole document.
 */
const STYLESHEET = `<p xsl:version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform"><xsl:value-of select="."/></p>`;

test('a plain browser prints by itself, and asks for the touch that a blocked tab needs', async () => {
  const { filename } = await device.print('CS.pdf', STYLESHEET, '<edition>Constat</edition>');
  expect((await readPrinted(await device.loadFile(filename, true))).text).toContain('Constat');

  // The first null is what a browser returns for a blocked tab. `showDocument` doesn't wait for
  // the popup's answer, so the test can go on and click it.
  const open = vi.spyOn(window, 'open').mockReturnValueOnce(null).mockReturnValue(window);
  await device.showDocument(filename);
  await page.getByRole('button', { name: 'Ouvrir' }).click();
  await expect.poll(() => open.mock.calls.length).toBe(2);
  const shown = await (await fetch(String(open.mock.lastCall?.[0]))).arrayBuffer();
  expect((await readPrinted(new Uint8Array(shown))).text).toContain('Constat');
  // The popup is destroyed before the second attempt, so none is left once `open` has been called
  // twice.
  expect(document.querySelector('dialog')).toBeNull();
});

test('a browser without a viewer puts the document among the downloads, by its name', async () => {
  vi.spyOn(navigator, 'pdfViewerEnabled', 'get').mockReturnValue(false);
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {});
  const { filename } = await device.print('CS.pdf', STYLESHEET, '<edition/>');
  await device.showDocument(filename);
  // Nobody answers a popup here, so the download must start without one.
  expect(click.mock.contexts).toMatchObject([{ download: filename }]);
});

test('from an iPad’s home screen, what the device can share goes to its own sheet, once a touch has come', async () => {
  const share = vi.fn(async (_shared: { files: File[] }) => {});
  // The rejections are used up in order. The first, for want of a touch, brings up the popup; the
  // second, a sheet that the person closed, ends the matter without another popup or a tab. The
  // third call, for the archive, succeeds.
  share.mockRejectedValueOnce(new DOMException('', 'NotAllowedError'));
  share.mockRejectedValueOnce(new DOMException('', 'AbortError'));
  const canShare = vi.fn(() => true);
  for (const [name, value] of Object.entries({ standalone: true, canShare, share })) {
    // Restoring mocks doesn't undo these properties; they are configurable so that they can be
    // deleted afterwards.
    Object.defineProperty(navigator, name, { value, configurable: true });
    onTestFinished(() => void Reflect.deleteProperty(navigator, name));
  }
  const open = vi.spyOn(window, 'open').mockReturnValue(window);
  const { filename } = await device.print('CS.pdf', STYLESHEET, '<edition/>');
  await device.showDocument(filename);
  await page.getByRole('button', { name: 'Ouvrir' }).click();
  await expect.poll(() => share.mock.calls.length).toBe(2);
  await device.saveJson('dump.zip', {});
  const names = share.mock.calls.map(([{ files }]) => files[0]?.name);
  expect([names, open.mock.calls, document.querySelector('dialog')]).toEqual([
    [filename, filename, 'dump.zip'],
    [],
    null,
  ]);
  // A device that can't share the file gets it in a tab instead.
  canShare.mockReturnValue(false);
  await device.showDocument(filename);
  expect(open).toHaveBeenCalledOnce();
});

test('an archive comes back as it was written', async () => {
  const archives = new Map<string, { name: string; data: unknown }[]>();
  window.orvane = {
    plugin: {
      dump: {
        // The map stands for the device's folder: export files under the path, import gives back
        // each entry's data as JSON text.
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
  // An archive without files reads as an empty object, not as an error.
  expect(await device.loadJson('dump.zip')).toEqual({});
});

// Covers a line break inside base64, a second comma that belongs to the content, and escapes of
// two and four digits. In the second address "%63" becomes "c", while the "%" at the end, with no
// digits after it, stays as it is.
test.each([
  ['data:application/pdf;base64,JVBE\nRg==', 'application/pdf', '%PDF'],
  ['data:text/plain;charset=latin1,a%2C%u0062,%63%', 'text/plain', 'a,b,c%'],
  ['data:image/svg+xml,<svg/>', 'image/svg+xml', '<svg/>'],
])('the address %s is read to its end', async (address, type, content) => {
  const blob = device.dataURItoBlob(address);
  expect([blob.type, await blob.text()]).toEqual([type, content]);
});
