/*
 * Puts the texts of the session storage into the dump, without the device's own keys.
 */
import { readStorage } from 'dump/adapter/storage';
import ExportAdapterInterface from './ExportAdapterInterface';

export default class SessionStorageExportAdapter extends ExportAdapterInterface {
  override execute() {
    return { sessionStorage: readStorage(sessionStorage) };
  }
}
