import type { Delta } from 'synchro/manager/exchange';
import SyncProvider from './SyncProvider';

/** The other side of a synchronisation that has no other side. */
export default class DummySyncProvider extends SyncProvider {
  override list(): Promise<readonly string[]> {
    return Promise.resolve(['QN_PATRIMOINES', 'QN_COMPONENTS']);
  }

  override getData(_signatures: unknown, tablename: string): Promise<Delta> {
    return Promise.resolve({ items: [{ items: [] }, { tablename, items: [] }] });
  }
}
