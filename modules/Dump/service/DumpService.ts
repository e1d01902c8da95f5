import ExportAdapterInterface from 'dump/adapter/export/ExportAdapterInterface';
import ImportAdapterInterface from 'dump/adapter/import/ImportAdapterInterface';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import { replaceData } from 'orvane/db/generation';
import type AuthSession from 'orvane/security/AuthSession';
import type { Dump } from './Dump';

/** Copies all that the device holds, and puts such a copy in its place. */
export default class DumpService {
  #exportAdapters: readonly ExportAdapterInterface[] = [];
  #importAdapters: readonly ImportAdapterInterface[] = [];
  readonly #session: AuthSession;
  readonly #tableInfo: TableInfoAdapter;

  constructor(
    exportAdapters: readonly ExportAdapterInterface[],
    importAdapters: readonly ImportAdapterInterface[],
    session: AuthSession,
    tableInfo: TableInfoAdapter,
  ) {
    this.setExportAdapters(exportAdapters);
    this.setImportAdapters(importAdapters);
    this.#session = session;
    this.#tableInfo = tableInfo;
  }

  /** They run in this order; whatever is no such adapter is left out. */
  setExportAdapters(adapters: readonly ExportAdapterInterface[]): void {
    this.#exportAdapters = adapters.filter((each) => each instanceof ExportAdapterInterface);
  }

  setImportAdapters(adapters: readonly ImportAdapterInterface[]): void {
    this.#importAdapters = adapters.filter((each) => each instanceof ImportAdapterInterface);
  }

  async export(): Promise<Dump> {
    const dump: Dump = {};
    for (const adapter of this.#exportAdapters) Object.assign(dump, await adapter.execute());
    return dump;
  }

  /** The device is left as the dump's was, its signed-in inspector included. */
  async import(dump: Dump): Promise<void> {
    await replaceData(async () => {
      for (const adapter of this.#importAdapters) await adapter.prepare(dump);
      for (const adapter of this.#importAdapters) await adapter.execute(dump);
    });
    this.#session.forget();
    this.#session.load();
    this.#tableInfo.load();
  }
}
