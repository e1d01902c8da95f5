/*
 * Drives the screen that exports and imports dumps. An export goes from the dump service to the
 * view in a browser, and to an archive elsewhere. An import takes the opposite way: the value is
 * read and checked, the user confirms it, and only then does the dump service touch the device.
 * Failures end as messages in the view.
 */
import { formatDate } from 'platform/toolkit/date';
import { readDump, type Dump } from 'dump/service/Dump';
import describeDump from 'dump/service/describeDump';
import type DumpView from 'dump/view/DumpView';
import { OvertakenError } from 'orvane/base/OvertakenError';
import type { PlainRoute } from 'orvane/manager/routes';
import AbstractController from 'orvane/mvc/AbstractController';
import plainReason from 'orvane/tool/plainReason';
import SyncManager from 'synchro/manager/SyncManager';

/**
 * The second sentence holds because only #read shows this text, and it runs before the dump
 * service is called.
 */
const UNREADABLE = 'Ce dump est illisible. Rien n’a été changé sur le périphérique.';

/** Copies all that the device holds to a dump, and back. A dump is an archive; in a browser, a text. */
export default class DumpController extends AbstractController {
  override async init(): Promise<void> {
    const view = await this.display(() => import('dump/view/DumpView'));
    this.connect(view, 'view-back', () => this.#leave());
    this.connect(view, 'dump-export', () => this.#export(view));
    this.connect(view, 'dump-import', () => this.#import(view));
    // The flag also decides where #export puts a dump and where #read takes it from.
    view.dumpVisible = await this.get('hardware/hardware-status', (status) => status.isBrowser());
  }

  async #leave(): Promise<void> {
    const config = await this.get('dump/config');
    this.redirect(config.get<PlainRoute>('back') ?? 'config');
  }

  async #export(view: DumpView): Promise<void> {
    try {
      await this.showProgressIndicator(async () => {
        const dump = await this.get('dump/dump-service', (service) => service.export());
        view.apply({ type: 'Export', ...describeDump(dump) });
        if (view.dumpVisible) view.dump = dump;
        else await this.#save(dump);
      });
    } catch (error) {
      view.showError(`L’export n’a pas abouti. ${plainReason(error) ?? 'Réessayez.'}`);
    }
  }

  async #import(view: DumpView): Promise<void> {
    const dump = await this.#read(view);
    // Without a dump there is nothing more to say: #read has already shown its message, or was
    // overtaken.
    if (!dump || !(await view.confirmImport(describeDump(dump)))) return;
    try {
      await this.showProgressIndicator(async () => {
        // Asked after the confirmation, since a synchronisation may have started while the
        // question stood open. It would write to the same database as the import. The manager
        // asked is the application's, not the dump's own.
        const isRunning = await this.get('sync-manager', (manager) => manager.isStarted());
        if (isRunning) return view.showError(SyncManager.UNDER_WAY);
        await this.get('dump/dump-service', (service) => service.import(dump));
        view.apply({ type: 'Import', ...describeDump(dump), dump: null });
      });
    } catch (error) {
      const advice = 'Recommencez-le, ou lancez une synchronisation complète.';
      view.showError(`L’import n’a pas abouti. ${plainReason(error) ?? advice}`);
    }
  }

  async #read(view: DumpView): Promise<Dump | undefined> {
    try {
      return readDump(view.dumpVisible ? view.dump : await this.showProgressIndicator(() => this.#load()));
    } catch (error) {
      // An overtaken load passes in silence; other failures, of the loading as of the check, share
      // one message.
      if (!(error instanceof OvertakenError)) view.showError(UNREADABLE);
      return undefined;
    }
  }

  async #save(dump: Dump): Promise<void> {
    const [config, device] = await this.get(['dump/config', 'hardware-interface']);
    const moment = formatDate(new Date(), 'yyyyMMdd-HHmmss');
    // The moment comes first and runs from year to second, so the archives sort by time.
    const name = `${moment}-${describeDump(dump).username}-${config.get<string>('zipname')}`;
    await device.saveJson(name, { [config.get<string>('filename') ?? '']: dump });
  }

  async #load(): Promise<unknown> {
    const [config, device] = await this.get(['dump/config', 'hardware-interface']);
    const files = await device.loadJson(config.get<string>('zipname') ?? '');
    // An archive without the expected file gives undefined here, which readDump refuses.
    return files[config.get<string>('filename') ?? ''];
  }
}
