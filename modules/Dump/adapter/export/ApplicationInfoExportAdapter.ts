import ExportAdapterInterface from './ExportAdapterInterface';

/** How large the application is shown, for whoever looks into a dump. No dump holds it by itself. */
export default class ApplicationInfoExportAdapter extends ExportAdapterInterface {
  override execute() {
    return { application: { resolution: { width: innerWidth, height: innerHeight } } };
  }
}
