import type { Dump } from 'dump/service/Dump';

/** Puts one part of a dump in the place of what the device holds. */
export default abstract class ImportAdapterInterface {
  abstract execute(dump: Dump): void | Promise<void>;
}
