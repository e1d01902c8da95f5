/*
 * Checks what a deletion removes from the device and what it must leave. Each test gets its own
 * local database with one room, a server address and a synchronisation date, then looks at the
 * journal, `localStorage` or the stored files after the service has run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { recoverState, setState, stateOnDisk } from 'platform/database/deviceState';
import { openLocalData, type LocalData } from 'orvane/db/testing/openLocalData';
import ConfigManagementService from './ConfigManagementService';

let device: LocalData;
let settings: ConfigManagementService;

beforeEach(async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  device = await openLocalData({ QN_ROOMS: { ID: 'INTEGER PRIMARY KEY AUTOINCREMENT', LABEL: 'TEXT' } });
  settings = new ConfigManagementService(device.db, device.db.getAuthSession(), device.tableInfo);
  // Also writes the one journal entry that a failed deletion must leave in place.
  await device.db.insertData('QN_ROOMS', { LABEL: 'Séjour' });
  device.db.getAuthSession().setHost('https://edl.example');
  localStorage.setItem('lastSynchronizationDate', String(new Date()));
});

afterEach(() => device.drop());

test('an emptied device keeps its server, counts from one again, and journals what comes next', async () => {
  const script = device.tableInfo.getScript('QN_ROOMS') ?? '';
  await settings.deleteDatabase(true);
  expect(localStorage.getItem('lastSynchronizationDate')).not.toBeNull();
  expect(await device.journal()).toEqual([]);
  await device.db.query(script);
  // "Séjour" had taken 1, so a counter that outlived its table would give 2 here.
  expect((await device.db.insertData('QN_ROOMS', { LABEL: 'Cave' })).insertId).toBe(1);
  expect(await device.journal()).toMatchObject([{ JOURNALSYNCID: 1, NOMTABLE: 'QN_ROOMS' }]);

  const upload = ['synchronization', 'pid', 'sentLine'];
  for (const name of upload) localStorage.setItem(name, '5');
  await settings.deleteDatabase();
  for (const name of ['lastSynchronizationDate', ...upload]) expect(localStorage.getItem(name)).toBeNull();
  expect(localStorage.getItem('host')).toBe('https://edl.example');
});

test('nothing of the deleted rows is left in the files of the device', async () => {
  const add = () => device.db.insertData('QN_ROOMS', { LABEL: 'Chambre de Mme Renaud' });
  await add();
  await device.db.query('PRAGMA wal_checkpoint');
  await add(); // one is in the database's file, the other in its log
  // Proves that the search can find the name, without which its absence below would mean nothing.
  expect(await textOfFiles()).toContain('Mme Renaud');
  await settings.deleteDatabase();
  expect(await textOfFiles()).not.toContain('Mme Renaud');
});

test('a device that dies while its tables go does not pass for a whole one', async () => {
  // With "0" already on disk, a "1" read back later can only come from the deletion.
  setState('errorOnImportData', '0');
  await stateOnDisk();
  let afterDeath: string | null = null;
  // Stands in for the death: memory is cleared and refilled from what had reached the disk before
  // the transaction. The work passed to it never runs.
  vi.spyOn(device.db, 'transaction').mockImplementationOnce(async () => {
    localStorage.clear();
    await recoverState();
    afterDeath = localStorage.getItem('errorOnImportData');
  });
  await settings.deleteDatabase();
  expect([afterDeath, localStorage.getItem('errorOnImportData')]).toEqual(['1', '0']);
});

test('a deletion that fails leaves the device as it was', async () => {
  // The spaces in this name make the deletion fail, and the error must quote it.
  await device.db.query('CREATE TABLE "no plain name" (ID INTEGER)');
  await expect(settings.deleteAll()).rejects.toThrow('no plain name');
  expect(await device.journal()).toHaveLength(1);
  expect(localStorage.getItem('host')).toBe('https://edl.example');
  expect(localStorage.getItem('lastSynchronizationDate')).not.toBeNull();
});

/** All that stands in the browser's private file system. */
async function textOfFiles(folder?: FileSystemDirectoryHandle): Promise<string> {
  let text = '';
  // Starts at the root when no folder is given, and descends into each subfolder.
  for await (const entry of (folder ?? (await navigator.storage.getDirectory())).values()) {
    if (entry instanceof FileSystemDirectoryHandle) text += await textOfFiles(entry);
    else text += await (await (entry as FileSystemFileHandle).getFile()).text();
  }
  return text;
}
