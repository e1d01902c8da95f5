import { keepDraft } from 'platform/database/drafts';
import type { Dump } from 'dump/service/Dump';
import ImportAdapterInterface from './ImportAdapterInterface';

/** Comes after the rows: to empty the database drops the drafts that were on the device. */
export default class DraftsImportAdapter extends ImportAdapterInterface {
  override execute({ drafts = {} }: Dump): void {
    for (const [name, draft] of Object.entries(drafts)) keepDraft(name, draft);
  }
}
