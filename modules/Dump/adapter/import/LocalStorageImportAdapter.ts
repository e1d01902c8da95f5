/*
 * Puts the dump's texts in the place of the local storage's, after a trial in prepare that they
 * fit. A dump without such texts leaves only the device's own keys.
 */
import { replaceStorage, requireRoom } from 'dump/adapter/storage';
import type { Dump } from 'dump/service/Dump';
import ImportAdapterInterface from './ImportAdapterInterface';

export default class LocalStorageImportAdapter extends ImportAdapterInterface {
  override prepare(dump: Dump): void {
    requireRoom(localStorage, dump.localStorage);
  }

  override execute(dump: Dump): void {
    replaceStorage(localStorage, dump.localStorage);
  }
}
