import { readDrafts } from 'platform/database/drafts';
import ExportAdapterInterface from './ExportAdapterInterface';

/** What is half-written and belongs to no row yet. */
export default class DraftsExportAdapter extends ExportAdapterInterface {
  override async execute() {
    return { drafts: Object.fromEntries(await readDrafts()) };
  }
}
