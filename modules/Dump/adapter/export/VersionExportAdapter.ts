/*
 * Gives the dump its header, which holds the version configuration of the application that makes
 * it; readDump doesn't check this member.
 */
import type ApplicationVersion from 'synchro/ApplicationVersion';
import ExportAdapterInterface from './ExportAdapterInterface';

export default class VersionExportAdapter extends ExportAdapterInterface {
  readonly #version: ApplicationVersion;

  constructor(version: ApplicationVersion) {
    super();
    this.#version = version;
  }

  override execute() {
    return { _header: { version: this.#version.getConfig() } };
  }
}
