/*
 * Puts the texts of the local storage into the dump, without the device's own keys.
 */
import { readStorage } from 'dump/adapter/storage';
import ExportAdapterInterface from './ExportAdapterInterface';

export default class LocalStorageExportAdapter extends ExportAdapterInterface {
  override execute() {
    return { localStorage: readStorage(localStorage) };
  }
}
