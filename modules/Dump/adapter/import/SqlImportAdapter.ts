import { setState } from 'platform/database/deviceState';
import type ConfigManagementService from 'config/service/ConfigManagementService';
import type DumpSyncProvider from 'dump/provider/DumpSyncProvider';
import type { Dump } from 'dump/service/Dump';
import { type default as SyncManager, UNFINISHED } from 'synchro/manager/SyncManager';
import ImportAdapterInterface from './ImportAdapterInterface';

/** Empties the database, and fills it as a synchronisation does: with the rows of the dump. */
export default class SqlImportAdapter extends ImportAdapterInterface {
  readonly #configuration: ConfigManagementService;
  readonly #sync: SyncManager;
  readonly #provider: DumpSyncProvider;

  constructor(configuration: ConfigManagementService, sync: SyncManager, provider: DumpSyncProvider) {
    super();
    this.#configuration = configuration;
    this.#sync = sync;
    this.#provider = provider;
  }

  /** The old rows go before the dump's texts come: a device that died in between would send them in another's name. */
  override prepare(): Promise<void> {
    return this.#configuration.deleteDatabase();
  }

  override async execute({ database }: Dump): Promise<void> {
    // Until the import takes this back, nobody signs in to a device that was cut off with half its rows.
    if (database) setState(UNFINISHED, '1');
    await this.#configuration.deleteDatabase(true);
    if (!database) return;
    this.#provider.setDatabase(database);
    try {
      await this.#sync.importData();
    } finally {
      this.#provider.setDatabase();
    }
  }
}
