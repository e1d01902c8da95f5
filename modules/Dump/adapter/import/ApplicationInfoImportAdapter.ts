import type { Dump } from 'dump/service/Dump';
import ImportAdapterInterface from './ImportAdapterInterface';

/** Shows a developer what the dump says of the application that made it. */
export default class ApplicationInfoImportAdapter extends ImportAdapterInterface {
  override execute({ application }: Dump): void {
    console.log(application);
  }
}
