import { replaceStorage } from 'dump/adapter/storage';
import type { Dump } from 'dump/service/Dump';
import ImportAdapterInterface from './ImportAdapterInterface';

export default class SessionStorageImportAdapter extends ImportAdapterInterface {
  override execute(dump: Dump): void {
    replaceStorage(sessionStorage, dump.sessionStorage);
  }
}
